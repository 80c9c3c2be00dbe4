/*
 * Steps through what surrounds a game: the opening, the level in the top bar, and the experience,
 * competition and new level that follow the end. Most cases drive one celebration on a scene
 * without a game, comparing texts, transparency, sounds and haptics at chosen moments and often
 * cutting it short with a tap. The last two run a whole game screen, where the commands pass
 * through the game's own dispatcher.
 */
#include <gmock/gmock.h>

#include "engine/testing/engine_test.h"
#include "engine/texts/texts.h"
#include "meta/experience/level_up_popup.h"
#include "table/testing/celebration_scene.h"
#include "table/testing/game_scene.h"

namespace table {
namespace {

using ::testing::AllOf;
using testing::CelebrationScene;
using ::testing::ElementsAre;
using ::testing::Gt;
using ::testing::IsEmpty;
using ::testing::Lt;

// The scene is a member, so it is built before the constructor's body sets the texts; building it
// cannot count on them. They are the real ones, because some cases compare whole sentences.
class CelebrationsTest : public engine::testing::EngineTest {
 protected:
  CelebrationsTest() { GetContext().Set(std::make_shared<engine::Texts>("assets/texts")); }

  // Turned into an int so that it compares with plain literals without mixing signs.
  int CountOf(const std::vector<std::string>& all, std::string_view name) { return int(std::ranges::count(all, name)); }
  void TapOnTheDark() { Tap({540, 300}); }

  CelebrationScene scene_{GetEngine()};
};

// ---- The opening

TEST_F(CelebrationsTest, APlayerWindsUpBesideThePlaceWhereTheyMet) {
  auto& opening = *scene_.opening;
  const auto animation = opening.CreateAnimation(false);
  scene_.animations->PlayAnimation(animation);
  // The tail of the sequence, counted back from its end. Its length less this is where the first
  // icon begins to wind up, and adding flyChargeDuration gives the moment when it is drawn back
  // furthest.
  const double flight = opening.flyChargeDuration + opening.teamsChargeInterval + opening.iconFlyDuration +
                        opening.iconSizeBounceDuration + 0.02;
  StepFor(animation->Sequence().Length() - flight + opening.flyChargeDuration);
  const auto& icon = opening.icons[0]->Object();
  // Still in the container of the animation: it moves to the one at its seat later.
  EXPECT_EQ(icon.Parent(), &opening.animationIconsContainers[0]->Object());
  EXPECT_NEAR(icon.AnchoredPosition().x, -opening.flyChargeMoveAmount, 12);
  EXPECT_EQ(icon.AnchoredPosition().y, 0);
}

TEST_F(CelebrationsTest, EverybodyFliesToTheirSeat) {
  auto& opening = *scene_.opening;
  // The scale lies on the parent of the seat's container, so an icon that keeps its size on the
  // screen while it changes parents would end with a local scale other than 1.
  opening.gameIconsContainers[1]->Parent()->SetScale(0.8f);  // as on a small screen
  // The same opening runs twice, so the second pass also proves that it resets itself: the score
  // is transparent again although the first pass had ended.
  for (const bool avatarsEnabled : {false, true}) {
    scene_.sounds.played.clear();
    const auto animation = opening.CreateAnimation(avatarsEnabled);
    scene_.animations->PlayAnimation(animation);
    StepFor(0.1);
    EXPECT_TRUE(opening.Object().IsActive());
    EXPECT_EQ(opening.usScoreElement->canvasGroup->alpha, 0);
    StepUntil(animation->WaitForCompletion());
    EXPECT_FALSE(opening.Object().IsActive());
    EXPECT_EQ(opening.themScoreElement->Object().Scale(), engine::Vector3(1, 1, 1));
    for (const auto seat : game::Players::Seats) {
      const auto& icon = opening.icons[std::size_t(seat)]->Object();
      EXPECT_EQ(icon.Parent(), opening.gameIconsContainers[std::size_t(seat)].Get());
      EXPECT_EQ(icon.AnchoredPosition(), engine::Vector2());
      EXPECT_EQ(icon.Scale(), engine::Vector3(1, 1, 1));
    }
    EXPECT_EQ(CountOf(scene_.sounds.played, "game_start"), 1);
    EXPECT_EQ(CountOf(scene_.sounds.played, "icons_fly_in"), 4);
    EXPECT_EQ(CountOf(scene_.sounds.played, "avatar_stop"), avatarsEnabled ? 3 : 0);
  }
}

// A second request during the first must not restart or stop it. What it returns completes at once
// when played, so whoever waits for it goes on, and the first plays further.
TEST_F(CelebrationsTest, TheHintAboutFacesPlaysOnce) {
  auto& hint = *scene_.avatarHint;
  const auto first = hint.ShowTooltipAnimation();
  StepFor(0.5);
  const auto second = hint.ShowTooltipAnimation();
  second->Play();
  StepFor(0.1);
  EXPECT_TRUE(second->WaitForCompletion().IsCompleted());
  EXPECT_TRUE(first->IsPlaying());
  EXPECT_GT(hint.handCanvasGroup->alpha, 0);
  hint.KillAnimationIfPlaying();
  // One step after the kill the hand must still be visible; half a second later it is gone and the
  // tooltip closed.
  Step();
  EXPECT_GT(hint.handCanvasGroup->alpha, 0) << "it fades";
  StepFor(0.5);
  EXPECT_EQ(hint.handCanvasGroup->alpha, 0);
  EXPECT_FALSE(hint.tooltipController->IsTooltipOpen());
}

// ---- The level in the top bar

TEST_F(CelebrationsTest, ATapOnTheLevelTellsThePoints) {
  auto& button = *scene_.xpButton;
  auto& tooltip = *button.tooltipController;
  button.SetProgress(64, 100);
  EXPECT_EQ(tooltip.currentXp->text + tooltip.totalXp->text, "64/100XP");
  // With a total of 0 there is nothing to divide by: the points are shown as a gain and the bar is
  // full.
  button.SetProgress(30, 0);
  EXPECT_EQ(tooltip.currentXp->text + tooltip.totalXp->text, "+30XP");
  EXPECT_EQ(button.Progress(), 1);

  TapOn(button.Object());
  StepFor(0.5);
  EXPECT_EQ(tooltip.tooltipCanvasGroup->alpha, 1);
  // Closed early and opened again 0.1 seconds later. The time of the first opening must not close
  // the second, which still stands after 4.9 seconds and is gone at 5.3.
  tooltip.CloseXpTooltip();
  StepFor(0.1);
  TapOn(button.Object());
  StepFor(4.9);
  EXPECT_EQ(tooltip.tooltipCanvasGroup->alpha, 1);
  StepFor(0.4);
  EXPECT_FALSE(tooltip.tooltipRect->IsActive());
}

// ---- After the game

TEST_F(CelebrationsTest, WhatFollowsAGameComesInOneOrder) {
  std::vector<std::string> shown;
  Dispatcher dispatcher;
  // Takes a command by value just to learn its type, and gives that type a handler that notes the
  // name and completes at once.
  const auto note = [&]<class TCommand>(const char* name, TCommand) {
    dispatcher.SetHandler<TCommand>([&shown, name](const TCommand&, base::CancellationToken) {
      shown.emplace_back(name);
      return base::Task<>::FromResult();
    });
  };
  note("experience", game::XpReceivedCommand());
  note("points", leaderboards::LeaderboardScoreReceivedCommand());
  note("level", game::XpLevelUpCommand());
  note("competition", leaderboards::LeaderboardFinishedCommand());
  Scheduler scheduler(dispatcher);
  AfterGameQueue queue;
  // Added out of order on purpose. Both experiences come first, then points, level and
  // competition. Won(7, 8) brings the one new level; Won(8, 8) stays on its level and brings none.
  queue.Add(leaderboards::LeaderboardFinishedCommand{true});
  queue.AddExperience({CelebrationScene::Won(7, 8)});
  queue.Add(leaderboards::LeaderboardScoreReceivedCommand());
  queue.AddExperience({CelebrationScene::Won(8, 8)});
  queue.ScheduleAll(scheduler);
  EXPECT_TRUE(queue.IsEmpty());
  scheduler.Run(true);
  StepUntil(scheduler.AsyncWaitCompletion());
  EXPECT_THAT(shown, ElementsAre("experience", "experience", "points", "level", "competition"));
}

TEST_F(CelebrationsTest, ExperienceFlowsIntoTheLevel) {
  scene_.xpButton->SetLevel(7);
  scene_.xpButton->SetProgress(64, 100);
  const auto flow = scene_.experience->XpReceived({CelebrationScene::Won(7, 8)}, {});
  StepFor(0.5);
  EXPECT_EQ(scene_.collection->xpText->text, "+25 XP");
  EXPECT_TRUE(scene_.collection->xpIconCanvas->overridesSorting);
  // A second call while the first plays is complete at once and must leave the text as it was.
  EXPECT_TRUE(scene_.collection->PlayXpCollectAnimation("again").IsCompleted());
  EXPECT_EQ(scene_.collection->xpText->text, "+25 XP");
  const auto& level = scene_.xpButton->Object().Get<engine::CanvasGroup>();
  float lastInFront = 1;
  // Keeps the transparency of the last frame in which the icon was lifted. By then the level must
  // have faded below 0.4, so that its return to the normal order, where it is 1 again, makes no
  // visible jump.
  for (; scene_.collection->xpIconCanvas->overridesSorting; Step()) lastInFront = level.alpha;
  EXPECT_LT(lastInFront, 0.4f) << "or it goes out at a blow";
  EXPECT_EQ(level.alpha, 1);
  StepUntil(flow);
  EXPECT_EQ(scene_.xpButton->label->text, "8");
  EXPECT_FLOAT_EQ(scene_.xpButton->Progress(), 0.2f);
  EXPECT_GT(CountOf(scene_.haptics.felt, "xp_collection_animation"), 5);
  EXPECT_FALSE(scene_.collection->xpIconCanvas->overridesSorting);
  EXPECT_FALSE(scene_.collection->Object().IsActive());
}

TEST_F(CelebrationsTest, ATapEndsTheExperienceAtOnce) {
  scene_.xpButton->SetProgress(64, 100);
  const auto flow = scene_.experience->XpReceived({CelebrationScene::Won(7, 8)}, {});
  const auto& stars = *scene_.collection->particles;
  // Waits until several stars are flying, or the tap would have nothing to take away.
  StepUntil([&] { return stars.Particles().size() > 5; });
  TapOnTheDark();
  StepUntil([&] { return stars.Particles().empty(); });
  EXPECT_EQ(stars.Object().Get<engine::ParticleGraphic>().color.a, 0) << "they faded in flight";
  StepFor(0.2);
  // The flow ends soon after the tap, but the level in the top bar may arrive a little later;
  // hence the further 0.7 seconds before it is read.
  EXPECT_TRUE(flow.IsCompleted());
  StepFor(0.7);
  EXPECT_EQ(scene_.xpButton->label->text, "8") << "what was skipped has been earned all the same";
}

TEST_F(CelebrationsTest, ThePlayerClimbsInTheCompetitionAndGoesOn) {
  const auto flow = scene_.experience->LeaderboardScoreReceived(CelebrationScene::Climbed(12, 7), {});
  StepFor(1.1);
  // The former rank is still shown here, so it is the tap that brings the 7 and the full count of
  // points, not the time that has passed.
  EXPECT_EQ(scene_.race->widget->playerElement->rankLabel->text, "12");
  TapOnTheDark();
  StepFor(0.5);
  EXPECT_EQ(scene_.race->widget->playerElement->rankLabel->text, "7");
  EXPECT_EQ(scene_.race->trophyAnimation->counterText->text, "+ 20");
  TapOn(scene_.race->continueButton->Object());
  StepFor(0.1);
  EXPECT_THAT(scene_.race->content->alpha, AllOf(Gt(0), Lt(1))) << "it fades";
  StepUntil(flow);
  EXPECT_FALSE(scene_.race->Object().IsActive());
  // The whole list is compared, so the order counts: shown with both places, then the skip, then
  // the way on. Another tap that was reported would fail it.
  EXPECT_THAT(scene_.analytics.Texts(),
              ElementsAre("Screen_Shown {screen_name: Leaderboard_Widget, argument_type: event_id, argument_value: 0}"
                          " {position: 7, previous_position: 12}",
                          "Screen_Interaction {argument_type: screen_element, screen_name: Leaderboard_Widget,"
                          " argument_value: skip} {}",
                          "Screen_Interaction {argument_type: screen_element, screen_name: Leaderboard_Widget,"
                          " argument_value: continue} {}"));
}

TEST_F(CelebrationsTest, ANewLevelIsCelebratedUntilATap) {
  const auto push = [&] { return scene_.experience->XpLevelUp({CelebrationScene::Won(7, 8)}, {}); };
  // Looks up the top popup on each call, since every push opens a new one. The cast to a reference
  // throws if something else lies on top.
  const auto level = [&] { return dynamic_cast<meta::LevelUpPopup&>(*scene_.navigation->Top()).medalLevelText->text; };
  // From 8 to 8 there is no new level, so the task is complete at once and no popup opens.
  EXPECT_TRUE(scene_.experience->XpLevelUp({CelebrationScene::Won(8, 8)}, {}).IsCompleted());
  const auto whole = push();
  StepFor(0.3);
  EXPECT_EQ(level(), "7");
  StepFor(1);
  EXPECT_EQ(level(), "8");
  EXPECT_THAT(scene_.sounds.played, ElementsAre("level_up"));
  EXPECT_EQ(CountOf(scene_.haptics.felt, "level_up_finished_animation"), 1);
  StepUntil(whole);
  EXPECT_THAT(scene_.navigation->Stack(), IsEmpty());

  const auto skipped = push();
  // Late enough for the celebration to be running and its sound playing, but before the new level
  // is reported as finished.
  StepFor(0.7);
  const auto& title = scene_.navigation->Top()->Object().FindChild("Title")->Get<engine::Text>();
  scene_.sounds.stopped.clear();
  TapOnTheDark();
  // Cleared after the tap, so whatever is felt from here on would come from a celebration that
  // should have ended.
  scene_.haptics.felt.clear();
  StepFor(0.1);
  EXPECT_EQ(title.color.a, 0) << "not even for a moment";
  EXPECT_THAT(scene_.sounds.stopped, ElementsAre("level_up"));
  StepFor(0.5);
  EXPECT_TRUE(skipped.IsCompleted());
  EXPECT_THAT(scene_.haptics.felt, IsEmpty());
}

TEST_F(CelebrationsTest, SomeLevelsHaveWordsOfTheirOwn) {
  for (const auto& [level, words] :
       {std::pair(4, "The trophy race is open!"), {21, "The house raises a glass to you."}}) {
    // Not waited for: the tap below ends it. The second after that tap lets the popup close, so
    // that the next pass finds its own on top.
    Detach(scene_.experience->XpLevelUp({CelebrationScene::Won(level - 1, level)}, {}));
    StepFor(0.5);
    const auto& popup = dynamic_cast<meta::LevelUpPopup&>(*scene_.navigation->Top());
    EXPECT_EQ(popup.message->Object().Get<engine::Text>().text, words);
    TapOnTheDark();
    StepFor(1);
  }
}

// ---- With a game

class FirstAndLastTest : public engine::testing::EngineTest {
 protected:
  testing::GameScene scene_{GetEngine()};
};

TEST_F(FirstAndLastTest, AGameBeginsWithItsOpeningAndEndsWithWhatItEarned) {
  scene_.Start(7);
  const auto& elements = scene_.screen->Elements();
  // Read before the first step, so it is the state that the first frame would show.
  EXPECT_EQ(elements.gameStartAnimator->usScoreElement->canvasGroup->alpha, 0) << "or a game that begins with a tap";
  EXPECT_FALSE(elements.topPlayerIcon->Object().IsActive()) << "shows all this for a frame";
  StepFor(0.5);
  EXPECT_TRUE(elements.gameStartAnimator->Object().IsActive());
  EXPECT_FALSE(scene_.Logic().IsAlive()) << "nothing is dealt yet";
  StepUntil([&] { return scene_.Logic().IsAlive(); });
  // The opening hands its icons over to the table: the one at the top must end in the container of
  // seat 2.
  EXPECT_EQ(elements.topPlayerIcon->Object().Parent(), elements.gameStartAnimator->gameIconsContainers[2].Get());

  scene_.sounds.played.clear();
  // The experience is queued and the end of the game sent directly, with an empty result, so no
  // round has to be played. The queue must then run by itself until a new game is asked for.
  scene_.Logic().OnCommand(game::XpReceivedCommand{CelebrationScene::Won(7, 8)});
  Detach(scene_.Logic().Dispatcher().Dispatch(game::GameFinishedCommand{game::GameResult({})}, {}));
  StepFor(1);
  EXPECT_TRUE(elements.darkenerController->IsDarkenerActive());
  EXPECT_TRUE(elements.experience.xpCollectionAnimator->Object().IsActive());
  StepUntil([&] { return !scene_.newGames.empty(); });
  EXPECT_EQ(std::ranges::count(scene_.sounds.played, "level_up"), 1);
  EXPECT_FALSE(elements.darkenerController->IsDarkenerActive());
}

TEST_F(FirstAndLastTest, TheCompetitionHasItsPanelOverTheDarkTable) {
  scene_.Start(7);
  const auto& elements = scene_.screen->Elements();
  const auto& panel = *elements.experience.leaderboardWidget;
  // No game has ended here, so the dark is put up by hand and the command goes straight to the
  // dispatcher. The first tap skips to the new rank; the button then has to be reachable over the
  // dark for the flow to end.
  elements.darkenerController->ShowDarkener();
  const auto flow = scene_.Logic().Dispatcher().Dispatch(CelebrationScene::Climbed(3, 1), {});
  StepFor(2);
  Tap({540, 1000});
  StepFor(0.5);
  EXPECT_EQ(panel.widget->playerElement->rankLabel->text, "1");
  TapOn(panel.continueButton->Object());
  StepUntil(flow);
  EXPECT_FALSE(panel.Object().IsActive());
}

}  // namespace
}  // namespace table
