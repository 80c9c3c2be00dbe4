// The competition at the table.
#include "engine/testing/engine_test.h"
#include "engine/texts/texts.h"
#include "game/flow/game_state.h"
#include "leaderboards/screens/leaderboard_ftue_screen.h"
#include "leaderboards/screens/leaderboard_info_popup.h"
#include "meta/experience/level_up_popup.h"
#include "table/popups/bidding_popup.h"
#include "table/testing/game_scene.h"

namespace table {
namespace {

using leaderboards::LeaderboardFtueScreen;
using leaderboards::LeaderboardInfoPopup;
using testing::GameScene;
using State = enum leaderboards::ILeaderboards::State;

class LeaderboardAtTheTableTest : public engine::testing::EngineTest {
 protected:
  LeaderboardAtTheTableTest() { GetContext().Set(std::make_shared<engine::Texts>("assets/texts")); }

  // Acts for the player on whatever the game asks while no card is legal, such as a bid, and stops
  // at the first moment a card may be played. The condition does the acting, so a second question
  // gets its answer in a later step.
  void PlayUntilPlayersTurn() {
    StepUntil([&] {
      if (scene_.LegalCards().empty() && scene_.IsWaitingForPlayer()) scene_.Act();
      return !scene_.LegalCards().empty();
    });
  }
  const LeaderboardElements& Elements() const { return scene_.screen->Elements().leaderboard; }
  void TapOnButton() {
    TapOn(Elements().leaderboardButton->Object());
    StepFor(1.5);
  }

  GameScene scene_{GetEngine(), std::make_shared<GameScene::Texts>(), GameScene::Extras::All};
  // Refers into scene_, so it has to be declared after it: members are built in the order of their
  // declaration.
  leaderboards::testing::SampleRace& race_ = scene_.leaderboards;
};

TEST_F(LeaderboardAtTheTableTest, TheWayThereShinesOnceAndOpensWhenAllHaveBid) {
  race_.state = State::Active;
  race_.shouldHighlight = race_.shouldShowFtue = true;
  scene_.Start(7);
  StepFor(0.5);
  // Play has not reached the player's first card yet, so this tap must open nothing.
  TapOnButton();
  EXPECT_FALSE(scene_.Top<LeaderboardFtueScreen>());

  PlayUntilPlayersTurn();
  EXPECT_TRUE(Elements().leaderboardButtonController->IsPlayingHighlight());
  // Playing the highlight uses up the flag, which keeps it from shining again.
  EXPECT_FALSE(race_.shouldHighlight);
  TapOnButton();
  ASSERT_TRUE(scene_.Top<LeaderboardFtueScreen>());
  // Dismissing the tutorial leads on to the info popup without another tap. The tap further down
  // then has to reach the info popup directly.
  scene_.Top<LeaderboardFtueScreen>()->OnDismiss();
  StepFor(1);
  ASSERT_TRUE(scene_.Top<LeaderboardInfoPopup>());
  scene_.Top<LeaderboardInfoPopup>()->OnCloseClicked();
  StepFor(1);
  TapOnButton();
  EXPECT_TRUE(scene_.Top<LeaderboardInfoPopup>()) << "the tutorial comes once";
}

TEST_F(LeaderboardAtTheTableTest, TheLockedButtonTellsItsLevelAtAnyTime) {
  race_.state = State::Locked;
  scene_.Start(7);
  StepFor(0.5);
  const auto& tooltip = *Elements().leaderboardButtonController->tooltipController->tooltipRect;
  TapOnButton();
  EXPECT_TRUE(tooltip.IsActive());
  // The one entry is the table's own screen: a locked button explains itself in place and pushes
  // nothing.
  EXPECT_EQ(scene_.navigation->Stack().size(), 1u);

  StepUntil([&] { return scene_.Top<BiddingPopup>() != nullptr; });
  TapOnButton();
  EXPECT_TRUE(tooltip.IsActive());
  // The settings stay open while the test goes on, so their task is detached instead of awaited.
  Detach(scene_.Logic().ShowSettingsPopup());
  StepFor(0.5);
  EXPECT_FALSE(tooltip.IsActive()) << "it would lie in front of them";
}

// Hears what the player earns, as the tracking does.
struct Bookkeeper : game::ICommandHandler<game::XpReceivedCommand> {
  void OnCommand(const game::XpReceivedCommand& command) override { earned.push_back(command.change.earnedXp); }
  std::vector<std::int64_t> earned;
};

// The prize is paid on the tap on Continue, not when the popup appears: the state is still
// Finished before the tap and NoEvent after it.
TEST_F(LeaderboardAtTheTableTest, APrizeBringsExperienceAndALevel) {
  Bookkeeper bookkeeper;
  race_.state = State::Finished;
  race_.rank = 1;
  race_.payPrize = [&] { scene_.player.inventory.Receive("xp", 150); };
  // Open is used instead of Start, and the start command is given by hand below, so that the
  // bookkeeper is registered before the game begins.
  scene_.Open(7);
  scene_.game->Register(bookkeeper);
  scene_.Logic().OnCommand(game::StartOf(*scene_.game));
  StepFor(6);
  scene_.Logic().Scheduler().Schedule(leaderboards::LeaderboardFinishedCommand{true});
  StepFor(1);
  ASSERT_TRUE(scene_.Top<LeaderboardInfoPopup>());
  EXPECT_EQ(race_.state, State::Finished);
  scene_.Top<LeaderboardInfoPopup>()->OnContinueClicked();
  StepFor(1);
  EXPECT_EQ(race_.state, State::NoEvent);
  // Exactly one entry of 150 also shows that the prize was not paid twice.
  EXPECT_EQ(bookkeeper.earned, std::vector<std::int64_t>{150});
  EXPECT_EQ(scene_.screen->Elements().experience.xpCollectionAnimator->xpText->text, "+150 XP");
  // The wait is itself the check that 150 XP are enough to bring the level-up popup.
  StepUntil([&] { return scene_.Top<meta::LevelUpPopup>() != nullptr; });
}

}  // namespace
}  // namespace table
