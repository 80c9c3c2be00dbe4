/*
 * Builds the rows for one achievement, picked in a dropdown, and for games that lead to
 * achievements. The rows are made for the achievement that is current at that moment, so a new
 * choice stores its index and has the panel build them again. Which increment rows appear depends
 * on the class of the achievement. The index and the increment live in the object and outlast a
 * rebuild.
 */
#include "debug/tabs/achievements.h"

#include "base/number_format.h"
#include "debug/debug_panel.h"
#include "debug/rows.h"
#include "meta/achievements/achievement_manager.h"

namespace debug {

Elements Achievements::Rows(DebugPanel& panel) {
  const auto& context = panel.Context();
  auto& manager = context.achievementManager;
  const auto& all = manager.AchievementsList();
  std::vector<std::string> names;
  for (const auto& achievement : all) names.push_back(achievement->Name() + "(" + achievement->Id() + ")");
  // at throws if the index is past the end, as with an empty list. Buttons below keep this
  // reference, so the achievement must outlive the rows.
  auto& chosen = *all.at(std::size_t(activeAchievementNumber_));

  Elements rows{
      Button("Achievements menu", [&manager] { manager.Reporter().ShowAchievementsUI(); }),
      Button("Log In to google play games", [&manager] { manager.Reporter().AuthenticateManually(); }),
      Dropdown("Achievements", names, activeAchievementNumber_,
               [this, &panel](int index) {
                 activeAchievementNumber_ = index;
                 // Without it the buttons would go on acting on the achievement chosen before.
                 panel.Refresh();
               }),
      Button("Complete Achievement", [&chosen] { chosen.CompleteAchievement(); }),
  };
  // Both kinds of increment share this one number.
  const auto keepIncrement = [this](int value) { incrementValue_ = value; };
  if (auto* incremental = dynamic_cast<meta::IncrementalAchievement*>(&chosen)) {
    rows.push_back(Number("Increment Step Value", std::to_string(incrementValue_), keepIncrement));
    rows.push_back(
        Button("Increment Achievement", [this, incremental] { incremental->IncrementAchievement(incrementValue_); }));
  }
  if (auto* streak = dynamic_cast<meta::StreakAchievement*>(&chosen)) {
    rows.push_back(Text(base::FormatText("Streak: {0}/{1}", {streak->Value(), streak->Target()})));
    rows.push_back(Number("Increment streak Value", "0", keepIncrement));
    rows.push_back(Button("Increment Achievement", [this, streak, &panel] {
      streak->IncrementStreak(incrementValue_);
      // The streak is printed in a row above, so the rows are built anew to show its new value.
      panel.Refresh();
    }));
    rows.push_back(Button("Reset streak Achievement", [streak, &panel] {
      streak->ResetStreak();
      panel.Refresh();
    }));
  }

  using Games = game::DebugGameFactory;
  // This maker takes a bid, here 1, hence the lambda; the ones below are passed as member
  // pointers.
  rows.push_back(panel.Starts("Grand Slam, 13 spades in hand",
                              [](const Games& games) { return games.FromPartnerBidAndPlayerSpadesHand(1); }));
  rows.push_back(panel.Starts("Double Nil Victory", &Games::FromTwoNilsWin));
  rows.push_back(panel.Starts("Risk Manager, nil after 100 dif", &Games::FromNilWinAfter100Diff));
  rows.push_back(panel.Starts("Bag buster, opponent sandbag penalty", &Games::FromOpponentSandBagPenalty));
  rows.push_back(panel.Starts("Blind Luck, blind nil complete", &Games::FromBlindNilWin));
  return rows;
}

}  // namespace debug
