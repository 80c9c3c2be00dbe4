#pragma once
#include "engine/ui/picture.h"
#include "engine/ui/text.h"
#include "game/i_save.h"
#include "game/vocabulary.h"
#include "ui/screens/ui_screen.h"
#include "ui/widgets/toggle_switch.h"

namespace analytics {
class IAnalytics;
}

namespace meta {

class IStatistics;
struct TargetStatistics;

// A share of a whole: a number, and a ring that closes with it.
class PercentRing : public engine::Component {
 public:
  engine::Ref<engine::Text> label;
  engine::Ref<engine::Picture> ring;
  engine::Ref<engine::SceneObject> start;  // the rounded ends of the ring
  engine::Ref<engine::SceneObject> end;    // turned about the middle

  void Show(int percent);
};
BOOST_DESCRIBE_STRUCT(PercentRing, (engine::Component), (label, ring, start, end))

struct StatsPopupIntent {
  IStatistics& statistics;
  game::ScoreTarget scoreTabToShow;
  game::ISave& save;
  analytics::IAnalytics& analytics;
  bool hardModeEnabled;
};

// What the player has reached, for one target and one difficulty at a time.
class StatsPopup : public ui::UIScreen<StatsPopupIntent> {
 public:
  using Figure = engine::Ref<engine::Text>;

  engine::Ref<ui::ToggleController> scoreTabsToggle;  // left 250, right 500
  engine::Ref<ui::ToggleController> modeTabsToggle;   // left medium, right hard
  Figure gamesWon, gamesPlayed, gamesComplete, bestScore, roundsCompleted, averageScore, currentWinStreak,
      bestWinStreak;
  engine::Ref<PercentRing> playersNilSuccess, opponentsNilBusted, teamBidsMet;

  void OnScreenLoading() override;
  void OnAndroidBackPressed() override;

  void ChangeScoreTab(bool rightActive);
  void ChangeModeTab(bool rightActive);
  void ResetStatistics();
  void OnCloseClick();

 private:
  // Those that the popup was opened for.
  void ShowFirst();
  void ShowChosen();
  void Fill(const TargetStatistics& figures);
  base::Task<> ResetIfWanted();
};
BOOST_DESCRIBE_STRUCT(StatsPopup, (ui::UIScreen<StatsPopupIntent>),
                      (scoreTabsToggle, modeTabsToggle, gamesWon, gamesPlayed, gamesComplete, bestScore,
                       roundsCompleted, averageScore, currentWinStreak, bestWinStreak, playersNilSuccess,
                       opponentsNilBusted, teamBidsMet))

}  // namespace meta
