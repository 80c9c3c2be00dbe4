// A new player's first game, played by a finger.
#include "engine/testing/engine_test.h"
#include "meta/screens/welcome_popup.h"
#include "table/card_faces.h"
#include "table/popups/bidding_popup.h"
#include "table/testing/card_grip.h"
#include "table/testing/game_scene.h"
#include "ui/popups/onboarding_complete_popup.h"

namespace table {
namespace {

class TutorialTest : public engine::testing::EngineTest {
 protected:
  TutorialTest() { AddCardFaces(GetEngine().Graphics().Art(), "assets/art"); }
  engine::SceneObject& Part(const std::string& path) { return *scene_.tutorial->Object().FindChild(path); }
  // Null while there is no table yet, so callers have to check it.
  GameView* Table() { return scene_.tutorial->Logic().DefaultLogic().Game()->gameView.Get(); }

  void Welcome(bool watchesTutorial) {
    scene_.StartTutorial();
    StepUntil([&] { return scene_.Top<meta::WelcomeToVelmorPopup>() != nullptr; });
    StepFor(0.5);
    auto& popup = *scene_.Top<meta::WelcomeToVelmorPopup>();
    watchesTutorial ? popup.OnWatchTutorialClick() : popup.OnSkipTutorialClick();
    StepFor(0.5);
  }
  // The cards in hand 0 that may be dragged now. An empty list means that it is not the player's
  // turn or that the table is not there yet.
  std::vector<CardView*> Playable() {
    std::vector<CardView*> cards;
    if (Table())
      for (const auto& card : Table()->hands[0]->Cards())
        if (!card->CardDragLocked()) cards.push_back(&*card);
    return cards;
  }
  std::vector<CardView*> WaitForTurn() {
    StepUntil([&] { return !Playable().empty(); });
    StepFor(0.5);
    // Asked again after the pause, because the locks may have changed since the first card came
    // free.
    return Playable();
  }
  void Play(const CardView& card) { Tap(testing::GripOf(card)); }

  testing::GameScene scene_{GetEngine()};
};

TEST_F(TutorialTest, TeachesToFollowSuitAndThatSpadesAreTrump) {
  Welcome(true);
  const auto first = WaitForTurn();
  // In the first trick the tutorial leaves a single card free; in the second all seven that remain
  // may be played.
  EXPECT_EQ(first.size(), 1u);
  EXPECT_TRUE(Part("Tutorial/Safe/FollowSuit").IsActive());
  Play(*first[0]);
  const auto second = WaitForTurn();
  EXPECT_EQ(second.size(), 7u);
  EXPECT_FALSE(scene_.tutorial->elements.followSuit->IsShown());

  Play(*second.back());
  StepUntil([&] { return scene_.tutorial->elements.spades->IsShown(); });
  StepFor(5);
  EXPECT_TRUE(scene_.newGames.empty());  // it waits for a tap, also on the face that it points at
  TapOn(Part("PlayableArea/Safe/South/Icon"));
  StepUntil([&] { return scene_.Top<ui::OnboardingCompletePopup>() != nullptr; });
  // If this tap got through, the skip would add a new game of its own, and the list below would
  // hold more than the one entry.
  TapOn(Part("Tutorial/Safe/Skip"));  // still seen below the popup, and out of reach
  StepUntil([&] { return !scene_.newGames.empty(); });
  EXPECT_FALSE(Part("TopBar/Safe/Settings").IsActive());  // the table is as the next game begins
  EXPECT_TRUE(Part("TopBar/Safe/Target").IsActive());
  EXPECT_EQ(scene_.newGames, std::vector<std::string>{"Game_end_win"});
  EXPECT_TRUE(scene_.app.appData.TutorialCompleted());
  // Finishing this tutorial leaves the one about bidding still to come.
  EXPECT_FALSE(scene_.app.appData.BidTutorialCompleted());
}

TEST_F(TutorialTest, CanBeSkippedBeforeAndAfterItsStart) {
  Welcome(false);
  EXPECT_EQ(scene_.newGames, std::vector<std::string>{"skip_tutorial_on_popup"});
  // The second way of skipping needs a table that starts anew and a list without the first entry.
  scene_.Leave();
  scene_.newGames.clear();

  Welcome(true);
  WaitForTurn();
  TapOn(Part("Tutorial/Safe/Skip"));
  EXPECT_EQ(scene_.newGames, std::vector<std::string>{"skip_tutorial_after_start"});
  // Skipping after the start also counts the bidding tutorial as done, unlike playing to the end.
  EXPECT_TRUE(scene_.app.appData.BidTutorialCompleted());
}

TEST_F(TutorialTest, GoesOnAfterARestart) {
  Welcome(true);
  WaitForTurn();
  // Resumed before the first card is played, and once more below before the second. The seven
  // playable cards afterwards show that it goes on at the second trick and does not begin again.
  scene_.ResumeTutorial();
  Step();
  StepUntil([&] {
    // Stands inside the wait so that every step is checked: the bid panel must not appear even for
    // a moment.
    EXPECT_FALSE(Part("TopBar/Safe/OurBid").IsActive()) << "nobody bids here";
    return !Playable().empty();
  });
  Play(*WaitForTurn()[0]);
  WaitForTurn();
  scene_.ResumeTutorial();
  EXPECT_EQ(WaitForTurn().size(), 7u);
  EXPECT_TRUE(Part("Tutorial/Safe/Skip").IsActive());
}

TEST_F(TutorialTest, TheFirstBidIsProposedAndExplained) {
  // Bidding is taught only after the first tutorial, so that one is marked as completed.
  scene_.app.appData.SetTutorialCompleted(true);
  scene_.StartBidTutorial();
  StepUntil([&] { return scene_.Top<BiddingPopup>() != nullptr; });
  StepFor(1.5);
  // No bid is tapped before this: Play works at once only because one has been proposed.
  scene_.Top<BiddingPopup>()->OnPlayButtonPressed();
  const auto& tooltip = scene_.screen->Object().FindChild("Tooltips/Safe/Scoring")->Get<ui::Tooltip>();
  StepUntil([&] { return tooltip.IsShown(); });
  StepFor(0.5);
  // The tooltip waits for a tap, and only after it is the bidding tutorial marked as completed.
  Tap({540, 1300});
  StepUntil([&] { return scene_.app.appData.BidTutorialCompleted(); });
}

}  // namespace
}  // namespace table
