/*
 * Plays Spades games through the real game screen and checks what a player would see, hear and
 * feel. A GameScene supplies the app around the screen, and frames advance when a test steps them,
 * so waits are counted in simulated seconds. The first group lets the game run by itself and
 * answers for the player whenever the scene waits. The later group, on ToldTableTest, hands single
 * commands to the screen's logic, so a test can pick the exact trick, penalty or result to show.
 * Tests that resume a game pass stored texts from one scene to the next.
 */
#include "table/screen/game_screen.h"

#include "engine/testing/engine_test.h"
#include "engine/texts/texts.h"
#include "game/app/debug_game_factory.h"
#include "game/flow/game_state.h"
#include "game/rules/core_add_on.h"
#include "table/logic/round_result_intents.h"
#include "table/popups/bidding_popup.h"
#include "table/popups/game_result_popup.h"
#include "table/popups/round_complete_popup.h"
#include "table/popups/round_result_popup.h"
#include "table/testing/card_grip.h"
#include "table/testing/game_scene.h"
#include "table/testing/table_scene.h"
#include "ui/popups/are_you_sure_popup.h"

namespace table {
namespace {

using engine::SortingLayer;
using game::Card;
using testing::GameScene;

// Puts the texts into the context before a test builds its scene, because some tests compare whole
// sentences shown on the table.
class GameScreenTest : public engine::testing::EngineTest {
 protected:
  GameScreenTest() { GetContext().Set(std::make_shared<engine::Texts>("assets/texts")); }

  // Plays on, in coarse frames, until it is so.
  void PlayUntil(GameScene& scene, const std::function<bool()>& isSo) {
    // The limit of 20000 frames of 0.1 s is about 2000 simulated seconds, so a game that gets
    // stuck fails instead of hanging. The condition is asked before each frame and once more after
    // the loop, so it must bear being asked repeatedly.
    for (int frame = 0; frame < 20000 && !isSo(); ++frame) {
      if (scene.IsWaitingForPlayer()) scene.Act();
      Step(0.1);
    }
    // A failed ASSERT leaves this helper but not the test that called it, so the caller's next
    // lines still run.
    ASSERT_TRUE(isSo());
  }

  // Storage that outlives a single scene. Two scenes given the same pointer share it, which is how
  // a second one finds the game the first one left behind.
  std::shared_ptr<GameScene::Texts> saved_ = std::make_shared<GameScene::Texts>();
};

// Follows the end of a game in order: the result popup opens, it closes, and then a new game is
// asked for. At that point the logic has ended, yet the screen stays on top with its darkener on.
// Leaving and starting again on the same scene must then reach a turn with playable cards.
TEST_F(GameScreenTest, PlaysAWholeGameAndAsksForTheNext) {
  GameScene scene(GetEngine(), saved_);
  scene.Start(7);
  PlayUntil(scene, [&] { return scene.Top<GameResultPopup>() != nullptr; });
  PlayUntil(scene, [&] { return scene.Top<GameResultPopup>() == nullptr; });
  EXPECT_FALSE(scene.screen->Elements().topPlayerIcon->Object().IsActive()) << "or the old table would appear again";
  PlayUntil(scene, [&] { return !scene.newGames.empty(); });
  // Winner 0 is the player's own team, so the reason given for the new game has to agree with what
  // the rules say about this game.
  const bool hasWon = scene.game->rules.TryGetWinner()->Get<std::int32_t>("winner") == 0;
  EXPECT_EQ(scene.newGames, std::vector<std::string>{hasWon ? "Game_end_win" : "Game_end_lose"});
  EXPECT_FALSE(scene.Logic().IsAlive());
  EXPECT_EQ(scene.navigation->Top(), scene.screen.Get());
  EXPECT_TRUE(scene.screen->Elements().darkenerController->IsDarkenerActive()) << "the next game waits for no light";
  scene.Leave();
  scene.Start(8);
  PlayUntil(scene, [&] { return !scene.LegalCards().empty(); });
}

TEST_F(GameScreenTest, ShowsTheLevelFromTheFirstFrameOn) {
  GameScene scene(GetEngine(), saved_, GameScene::Extras::All);
  scene.Start(7);
  // One frame and no more: a longer wait would also pass if the level appeared late.
  Step();
  EXPECT_TRUE(scene.screen->Elements().experience.xpButtonController->HasStarted()) << "else it isn't drawn yet";
}

TEST_F(GameScreenTest, ATapOnTheLevelIsHeardOnce) {
  // Registered before the scene is built, so that whatever looks up the sound manager during
  // construction finds this recorder.
  const auto sounds = std::make_shared<device::testing::SilentSounds>();
  GetContext().Set(std::shared_ptr<device::ISoundManager>(sounds));
  GameScene scene(GetEngine(), saved_, GameScene::Extras::All);
  scene.Start(7);
  StepFor(0.5);
  // Forgets the sounds of the opening table, so the comparison below sees the tap alone. If the
  // tap were handled twice, the list would hold more than these two entries.
  sounds->played.clear();
  TapOn(scene.screen->Elements().experience.xpButtonController->Object());
  StepFor(0.1);
  EXPECT_EQ(sounds->played, (std::vector<std::string>{"button_click", "tooltip"}));
}

const game::ISpadesCoreAddOn& Core(const GameScene& scene) { return CoreOf(*scene.game); }

// Stops a game at the player's turn with two cards already in the trick, destroys it, and resumes
// from the same stored texts. The bid text, the legal cards and the half-finished trick must come
// back as they were, and the round must then play on to its result.
TEST_F(GameScreenTest, GoesOnInTheMiddleOfATrickAfterTheAppWasKilled) {
  std::vector<Card> legal;
  std::string ourBid;
  {
    // The block ends the first scene before the second exists. What has to be compared later is
    // copied into the variables outside, since the screen it came from will be gone.
    GameScene killed(GetEngine(), saved_);
    killed.Start(7);
    PlayUntil(killed,
              [&] { return !killed.LegalCards().empty() && Core(killed).GetCurrentTrick()->plays.size() == 2; });
    legal = Core(killed).AvailableCards(0);
    ourBid = killed.screen->Elements().leftTeamBid->defaultBidText->text;
    // Destroys the navigation directly instead of calling Leave, so the game gets no orderly
    // farewell. What the next scene can resume from is what had been stored during play.
    killed.navigation->Object().Destroy();
    Step();
  }
  GameScene scene(GetEngine(), saved_);
  scene.Resume();
  StepUntil([&] { return scene.Logic().IsAlive(); });
  const auto& bids = *scene.screen->Elements().leftTeamBid;
  // Stops in the first frame in which the bid is visible, so a wrong text that is corrected a
  // moment later would still be caught.
  StepUntil([&] { return bids.Object().IsActive(); });
  EXPECT_EQ(bids.defaultBidText->text, ourBid) << "as soon as one sees it";
  // StepUntil does not act for the player as PlayUntil does. The restored turn is therefore still
  // untouched when it is compared.
  StepUntil([&] { return !scene.LegalCards().empty(); });
  EXPECT_EQ(scene.LegalCards().size(), legal.size());
  EXPECT_EQ(Core(scene).AvailableCards(0), legal);
  EXPECT_EQ(Core(scene).GetCurrentTrick()->plays.size(), 2u);
  scene.Act();
  StepFor(0.3);
  // The player's card is the third of this trick, so the feedback for opening a trick would be
  // wrong here, even though it is the first card played since resuming.
  EXPECT_EQ(std::ranges::count(scene.haptics.felt, "first_card_played"), 0) << "others began the trick";
  PlayUntil(scene, [&] { return scene.Top<RoundResultPopup>() != nullptr; });
}

TEST_F(GameScreenTest, GoesOnAfterARoundWhoseLastCardThePlayerHadPlayedBeforeTheAppWasKilled) {
  GameScene killed(GetEngine(), saved_);
  killed.Start(7);
  // Waits for a narrow moment: the player's hand is empty while the last trick still lacks a card.
  // The trick is tested for null first, because there may be no current trick.
  PlayUntil(killed, [&] {
    const auto* trick = Core(killed).GetCurrentTrick();
    return trick && trick->plays.size() < 4 && game::HandsOf(*Core(killed).GetCurrentRound()).at(0).empty();
  });
  // Works on a copy taken before the first game is left, so nothing that leaving writes to the
  // shared texts can reach the resumed game.
  GameScene scene(GetEngine(), std::make_shared<GameScene::Texts>(*saved_));
  killed.Leave();
  scene.Resume();
  // The player had no card left, so a legal card can come only from a new round. Getting here
  // shows that the old round was finished and the next one dealt.
  PlayUntil(scene, [&] { return !scene.LegalCards().empty(); });
}

// Starts from prepared positions instead of playing up to them, and reuses one scene for both.
// Leave has to come between the two starts.
TEST_F(GameScreenTest, AGameThatGoesOnShowsItsNumbersAsBefore) {
  GameScene scene(GetEngine());
  const game::DebugGameFactory games(scene.app.Factory());
  scene.Start(games.FromScore(100));
  StepUntil([&] { return scene.Logic().IsAlive(); });
  // Checked as soon as the logic lives, without waiting for the deal, so the score may not start
  // from another number and be corrected later.
  EXPECT_EQ(scene.screen->Elements().leftTeamScore->scoreText->text, "100") << "before the cards lie";
  scene.Leave();

  scene.Start(games.FromTwoBustedNils());
  StepUntil([&] { return !scene.LegalCards().empty(); });
  const auto& tricks = *scene.screen->Elements().leftTeamBid->defaultBidText;
  EXPECT_EQ(tricks.text, "2/0");
  EXPECT_TRUE(tricks.Object().IsActive());
}

// Leaves the game after between 1 and 160 frames, that is 0.1 to 16 seconds, so the exit falls
// into different phases of bidding and play. Afterwards the logic must be dead and a single entry
// left on the navigation stack, whatever popups were open.
TEST_F(GameScreenTest, CanBeLeftAtAnyMoment) {
  GameScene scene(GetEngine(), saved_);
  scene.app.settings.SetBlindNilEnabled(true);
  // The number serves twice: it is passed to Start and it counts the frames until leaving, so the
  // games differ as well as the moments.
  for (const int moment : {1, 9, 23, 40, 52, 67, 85, 110, 160}) {
    scene.Start(moment);
    const auto& screen = scene.screen->Object().Get<engine::Canvas>();
    EXPECT_EQ(screen.ShownAt().layer, SortingLayer::BackgroundUi) << "or it would hide its cards and popups";
    for (int frame = 0; frame < moment; ++frame) {
      if (scene.IsWaitingForPlayer()) scene.Act();
      Step(0.1);
    }
    scene.Leave();
    EXPECT_FALSE(scene.Logic().IsAlive());
    EXPECT_EQ(scene.navigation->Stack().size(), 1u);
    // After odd moments a frame passes before the next start. After even ones, such as 40 or 52,
    // the next game starts in the same frame in which the old one was left.
    if (moment % 2) Step(0.1);
  }
  StepFor(1);
  // Leaving may cut off an animation that had switched touches off. After nine exits the input
  // must still be on.
  EXPECT_TRUE(scene.navigation->InputEnabled());
}

TEST_F(GameScreenTest, ExplainsACardThatMayNotBePlayed) {
  GameScene scene(GetEngine());
  scene.Start(7);
  // With a full hand of 13, fewer legal cards mean that at least one is locked. The search below
  // needs such a card, as its result is dereferenced at once.
  PlayUntil(scene, [&] { return !scene.LegalCards().empty() && scene.LegalCards().size() < 13; });
  // Gives the hand time to come to rest, so that the grips computed below still lie on their cards
  // when tapped.
  StepFor(1);
  const auto& tooltip = *scene.screen->Elements().followSuitTooltip;
  // A copy, so its size remains the count from before the taps.
  const auto hand = scene.Hand();
  scene.Tap(testing::GripOf(**std::ranges::find_if(hand, [](const auto& card) { return card->CardDragLocked(); })));
  EXPECT_TRUE(tooltip.IsShown());
  EXPECT_EQ(scene.Hand().size(), hand.size());
  scene.Tap(testing::GripOf(*scene.LegalCards().front()));
  EXPECT_FALSE(tooltip.IsShown());
  StepFor(0.5);
  EXPECT_EQ(scene.Hand().size(), hand.size() - 1);
}

// Lays a button over a playable card and taps the same spot three times. The first tap hits the
// button, which destroys itself. The second comes 0.15 s later and reaches the uncovered card, but
// must not play it. The third, 0.3 s after the first, counts as a fresh tap and brings the hand
// from 13 cards to 12.
TEST_F(GameScreenTest, WhoClosesAPopupWithADoubleTapPlaysNoCard) {
  GameScene scene(GetEngine());
  scene.Start(7);
  PlayUntil(scene, [&] { return !scene.LegalCards().empty(); });
  StepFor(1);
  const auto card = testing::GripOf(*scene.LegalCards().front());
  // The Overlay layer puts the button above the cards, which lie on the Scene layer during play.
  // Otherwise the first tap would reach the card.
  auto& button = Make(R"({"components": [{"type": "engine.Canvas", "sorting": {"layer": "Overlay"}},
    {"type": "engine.InputReceiver"}, {"type": "engine.Picture"}, {"type": "engine.Button"}]})");
  button.Get<engine::Button>().clicked.SubscribeForever([&] { button.Destroy(); });
  Step();
  for (const auto left : {13u, 13u, 12u}) {
    Tap(card);
    StepFor(left == 13 ? 0.15 : 0.3);
    EXPECT_EQ(scene.Hand().size(), left);
  }
}

// Taps as soon as a card is legal, without the pause other tests make, and expects the card to
// have left the hand one frame later. Reaching 11 cards then shows that the early tap did not
// stall the game.
TEST_F(GameScreenTest, ACardFliesAtOnceWhileTheHandStillSpreads) {
  GameScene scene(GetEngine());
  scene.Start(7);
  PlayUntil(scene, [&] { return !scene.LegalCards().empty(); });
  scene.Tap(testing::GripOf(*scene.LegalCards().front()));
  Step();
  EXPECT_EQ(scene.Hand().size(), 12u);
  PlayUntil(scene, [&] { return scene.Hand().size() == 11; });
}

TEST_F(GameScreenTest, LiftsTheTableOverTheBiddingPopupAndAsksBeforeANewGame) {
  GameScene scene(GetEngine());
  scene.Start(7);
  // Steps without acting, since acting would answer the popup whose effect on the table is
  // examined here.
  StepUntil([&] { return scene.Top<BiddingPopup>() != nullptr; });
  const auto& elements = scene.screen->Elements();
  // The reference is kept across the auction, so the same card is seen on the Overlay layer while
  // bidding and back on the Scene layer afterwards.
  const auto& card = *scene.Hand().front();
  EXPECT_EQ(elements.playableAreaCanvas->ShownAt().layer, SortingLayer::Overlay);
  EXPECT_EQ(elements.topBarCanvas->ShownAt().layer, SortingLayer::Overlay);
  EXPECT_EQ(card.SortingLayer(), SortingLayer::Overlay);
  // The upper edge of the hand's rectangle must stay below the lower edge of the face. While the
  // table is lifted the two would otherwise overlap in a changed order.
  const auto &face = elements.topPlayerIcon->Object(), &hand = *elements.background->gameElementsPositions->topHand;
  EXPECT_LT(hand.WorldCorners()[1].y, face.WorldCorners()[0].y) << "or the face would jump over its cards";

  PlayUntil(scene, [&] { return !scene.LegalCards().empty(); });
  EXPECT_EQ(elements.playableAreaCanvas->ShownAt().layer, SortingLayer::BackgroundUi);
  EXPECT_EQ(elements.topBarCanvas->ShownAt().layer, SortingLayer::BackgroundUi);
  EXPECT_EQ(card.SortingLayer(), SortingLayer::Scene);

  // No comes first and must leave the list empty. The single entry after Yes is then certain to
  // come from that answer.
  for (const bool answer : {false, true}) {
    TapOn(elements.newGameButton->Object());
    auto* popup = scene.Top<ui::AreYouSurePopupGamePopup>();
    ASSERT_TRUE(popup);
    StepFor(0.5);
    answer ? popup->OnYesButtonPressed() : popup->OnNoButtonPressed();
    StepFor(0.5);
    EXPECT_EQ(scene.newGames.size(), answer ? 1u : 0u);
  }
}

// Whoever has opened it: the end of a race, for instance, comes from outside.
TEST_F(GameScreenTest, WhateverElseOpensWhileBiddingLiesOverTheTable) {
  GameScene scene(GetEngine());
  scene.Start(7);
  StepUntil([&] { return scene.Top<BiddingPopup>() != nullptr; });
  const auto& table = *scene.screen->Elements().playableAreaCanvas;
  const auto lifted = table.ShownAt();
  // Opens one more popup, gives it half a second and returns where its canvas is sorted. Earlier
  // popups stay open, so a second call measures a popup on top of the first.
  const auto ask = [&] {
    const auto popup = scene.navigation->Push<ui::AreYouSurePopupGamePopup>({scene.analytics, "test"});
    StepFor(0.5);
    return popup->Object().Get<engine::Canvas>().ShownAt();
  };
  const auto first = ask();
  EXPECT_GT(first, lifted);
  // The last card of the hand is sorted apart from the table's canvas, so being above the canvas
  // alone would not prove that the popup covers the cards.
  EXPECT_GT(first, scene.Hand().back()->group->sorting);
  EXPECT_EQ(table.ShownAt(), lifted) << "or it would blink";
  const auto& game = *scene.Logic().Game();
  game.gameView->RefreshHandSorting(game.HandSorting(), true);  // the settings can ask for it
  StepFor(0.5);
  // Sorting the hand again while the table is lifted must not drop the cards back to their usual
  // layer.
  EXPECT_EQ(scene.Hand().back()->SortingLayer(), lifted.layer);
  scene.Logic().Game()->layers.DisableBiddingGameScreenState();  // the auction comes to its end below them
  // The first popup is still open when the table goes back down, so the new one must rank above it
  // and not be placed by the lowered table.
  EXPECT_GT(ask(), first);
}

// The team's text while the popup waits must already be the one that holds after the bid is made.
// It is compared in each frame until the popup is gone, so even a short flicker to another number
// fails.
TEST_F(GameScreenTest, CountsThePlayersBidWhileThePopupCloses) {
  GameScene scene(GetEngine());
  scene.Start(7);
  StepUntil([&] { return scene.Top<BiddingPopup>() != nullptr; });
  // A reference to the live text, whereas the copy taken below keeps the value from before the
  // answer.
  const auto& ourBid = scene.screen->Elements().leftTeamBid->onlyTargetBidText->text;
  StepFor(0.5);
  const auto chosen = ourBid;
  // The Ref turns false once the popup is destroyed, which ends the loop below. A plain pointer
  // could not tell.
  const engine::Ref<BiddingPopup> popup(scene.Top<BiddingPopup>());
  scene.Act();
  ASSERT_TRUE(popup->IsClosing());
  for (; popup; Step()) ASSERT_EQ(ourBid, chosen);
}

TEST_F(GameScreenTest, NoBubbleOutlivesItsRound) {
  GameScene scene(GetEngine());
  scene.Start(7);
  PlayUntil(scene, [&] { return scene.Top<RoundCompletePopup>() != nullptr; });
  // Detached because the bubble's task is not awaited: the bubble should still be open when the
  // round's result arrives and has to clear it away.
  Detach(scene.Logic().Game()->tooltips->ShowSandbagPenaltyTooltip(0, 100));
  // A bid of 0 is a nil, which gives the partner's icon the tag that is expected to be faded out
  // at the end.
  scene.Logic().Game()->seats.UpdatePlayerTargetBid(game::Players::NorthSeat, 0);
  StepUntil([&] { return scene.Top<RoundResultPopup>() != nullptr; });
  EXPECT_FALSE(scene.screen->Elements().sandbagPenaltyTooltip->IsShown());
  EXPECT_FALSE(scene.screen->Elements().leftTeamBid->Object().IsActive()) << "nor does a bid";
  EXPECT_EQ(scene.screen->Elements().topPlayerIcon->nilTagCanvasGroup->alpha, 0) << "nor a nil";
}

// ---- Told what to show

class ToldTableTest : public GameScreenTest {
 protected:
  // Opens the table and tells it the start of the game, which tests here do before they send a
  // round or a result.
  void Open() {
    scene_.Open(7);
    Tell(game::StartOf(*scene_.game));
  }
  // The cast picks the OnCommand overload for this very command, and a command the logic has no
  // handler for does not compile. The 60 frames that follow are six seconds for the animations to
  // end. Tests that look at something halfway call OnCommand themselves.
  template <class TCommand>
  void Tell(const TCommand& command) {
    static_cast<game::ICommandHandler<TCommand>&>(scene_.Logic()).OnCommand(command);
    for (int frame = 0; frame < 60; ++frame) Step(0.1);
  }
  static game::HandsBySeat Hands() { return testing::TableScene::Hands(); }
  Seats& AllSeats() { return scene_.Logic().Game()->seats; }

  // Built after the base class, whose constructor has put the texts into the context by then.
  GameScene scene_{GetEngine()};
};

// Changes one condition at a time. A new round with blind nil enabled is dealt face down. A
// replayed round, a player run as a bot, and a game configured without blind nil each show the
// cards at once.
TEST_F(ToldTableTest, ShowsTheCardsAtOnceUnlessABlindNilWillBeOffered) {
  const auto isFaceUp = [&] { return scene_.Hand().front()->IsFaceUp(); };
  const game::StartRoundCommand deal{{}, 3, Hands()};
  scene_.app.settings.SetBlindNilEnabled(true);
  Open();
  Tell(deal);
  EXPECT_FALSE(isFaceUp());
  Tell(game::ReplayRoundCommand{{}, 3, Hands(), game::GameResult({})});
  EXPECT_TRUE(isFaceUp());
  scene_.game->config->Set(game::GameConfig::DebugPlayerIsBotKey, true);
  Tell(deal);
  EXPECT_TRUE(isFaceUp());
  // Takes the bot setting back, so that the last case depends on the blind nil key alone.
  scene_.game->config->Set(game::GameConfig::DebugPlayerIsBotKey, false);
  scene_.game->config->Set(game::GameConfig::BlindNilKey, false);
  Tell(deal);
  EXPECT_TRUE(isFaceUp());
}

// Even seats form team 0 and odd seats team 1. Team 1 loses 50 for bags and 50 for the nil of seat
// 1, together 100. Team 0 loses 100 for the nil of seat 2. The losses arrive negative but are
// counted as positive penalties, and the 70 points for team 0's contract are kept apart from them.
TEST_F(ToldTableTest, CountsWhatATrickCosts) {
  Open();
  Tell(game::StartRoundCommand{{}, 3, Hands()});
  const auto hands = Hands();
  const game::Play play{1, hands.at(1).front()};
  Tell(game::PlayCommand{1, play, {play}, false});
  Tell(game::TrickFinishCommand{{.teamCompletedContracts = {{0, 70, false}},
                                 .teamSandBagPenalties = {{1, -50}},
                                 .playerBustedNils = {{1, -50}, {2, -100}}},
                                {play},
                                play,
                                false});
  EXPECT_EQ(AllSeats().TeamBid(0).Penalty(), 100);
  EXPECT_EQ(AllSeats().TeamBid(1).Penalty(), 100);
  EXPECT_EQ(AllSeats().TeamBid(0).BidScore(), 70);
  // Seat 1 took the trick, so it counts for team 1.
  EXPECT_EQ(AllSeats().TeamBid(1).CurrentBid(), 1);
  const auto& bags = *scene_.screen->Elements().sandbagPenaltyTooltip;
  EXPECT_TRUE(bags.IsShown());
  const auto rightEdge = [](const engine::SceneObject& object) { return object.WorldCorners()[2].x; };
  EXPECT_NEAR(rightEdge(bags.Object()), rightEdge(AllSeats().TeamBid(1).Object()), 0.01);
  // Seat 2 sits opposite the player, hence the wording about the partner and the 100 points of
  // that seat.
  EXPECT_EQ(scene_.screen->Elements().bustedNilPenaltyTooltip->tooltipText->text,
            "Your partner’s nil is broken:\n100 points lost");
  scene_.Tap({10, 900});
  EXPECT_FALSE(bags.IsShown());
}

TEST_F(ToldTableTest, TakesTouchesAgainWhenTheGameIsLeftWhileTheRestIsTaken) {
  Open();
  Tell(game::StartRoundCommand{{}, 3, Hands()});
  // Sent directly, because Tell would let six seconds pass and the taking of the rest would be
  // over. After 0.2 s touches are still off, and Release has to give them back although the
  // animation was cut short.
  scene_.Logic().OnCommand(game::TramCommand{0});
  StepFor(0.2);
  EXPECT_FALSE(scene_.navigation->InputEnabled());
  scene_.Logic().Release();
  StepFor(0.2);
  EXPECT_TRUE(scene_.navigation->InputEnabled());
  EXPECT_FALSE(scene_.Logic().IsAlive());
}

TEST_F(ToldTableTest, ExplainsNoRefusedCardAnyMoreWhenTheRestIsTaken) {
  Open();
  Tell(game::StartRoundCommand{{}, 3, Hands()});
  // Opened by hand, so that a hint about a refused card is on show when the rest is taken.
  scene_.Logic().Game()->tooltips->ShowSpadeCardTooltip();
  Tell(game::TramCommand{0});
  EXPECT_FALSE(scene_.screen->Elements().noSpadesBrokenTooltip->IsShown());
}

TEST_F(ToldTableTest, AsksWhoHasWonOftenForARatingBeforeTheNextGame) {
  Open();
  game::GameResult won({});
  won.SetWinner(0);
  // The new count has to be set before the configuration is applied. With a count of 1, the single
  // won game reported next is enough to make the rating due.
  scene_.rateUsConfig.record.triggerWinCount = 1;
  scene_.rateUs.ApplyRemoteConfig();
  scene_.rateUs.OnEventHandler({*scene_.game, won});
  Tell(game::XpReceivedCommand{{.earnedXp = 150}});
  Tell(game::GameFinishedCommand{won});
  ASSERT_TRUE(scene_.Top<meta::RateUsFlowScreen>());
  // While the rating screen is open no new game may be asked for. Declining it lets the request
  // through.
  EXPECT_EQ(scene_.newGames, std::vector<std::string>());
  scene_.Top<meta::RateUsFlowScreen>()->OnLaterPressed();
  StepFor(1);
  EXPECT_EQ(scene_.newGames, std::vector<std::string>{"Game_end_win"});
}

TEST_F(ToldTableTest, TellsWhatBidsAreWorthUntilTheNextTap) {
  Open();
  Tell(game::StartRoundCommand{{}, 3, Hands()});
  auto& tooltips = *scene_.Logic().Game()->tooltips;
  auto& tooltip = *scene_.screen->Elements().scoringOnboardingTooltip;
  // Bids of the other seats are fixed, with the partner in seat 2 bidding 4. A south bid of 3
  // gives a team bid of 7 worth 70 points, and the opponents' 2 and 1 do not enter the sum.
  const auto auctionOf = [](int south) {
    return game::Auction{{{0, game::Bid(south)}, {1, game::Bid(2)}, {2, game::Bid(4)}, {3, game::Bid(1)}}};
  };
  const base::CancellationSource leaving;
  const auto shown = tooltips.ShowScoringOnboardingTooltip(auctionOf(3), leaving.Token());
  StepFor(1);
  EXPECT_EQ(tooltip.tooltipText->Object().Get<engine::LocalizedText>().parameters,
            (std::map<std::string, std::string>{{"TEAMBID", "7"}, {"REWARD", "70"}}));
  // A second request for a tooltip that is already open completes at once and leaves the first one
  // waiting for its tap.
  EXPECT_TRUE(tooltips.ShowTooltipWithTapToClose(tooltip, {}, 0).IsCompleted());
  scene_.Tap({10, 900});
  StepUntil(shown);
  EXPECT_FALSE(tooltip.IsShown());

  // A bid of 0 selects the nil text, although the partner's 4 would still make a team bid.
  const auto cancelled = tooltips.ShowScoringOnboardingTooltip(auctionOf(0), leaving.Token());
  EXPECT_EQ(tooltip.tooltipText->Object().Get<engine::LocalizedText>().term, "table.scoring_nil");
  StepFor(1);
  leaving.Cancel();
  StepUntil(cancelled);
  // Cancelling ends the wait but does not close the tooltip, unlike a tap.
  EXPECT_TRUE(tooltip.IsShown());
}

// ---- Results

TEST_F(ToldTableTest, TellsBothTeamsApartInTheResults) {
  const auto player = [](int seat, int bid, int tricks) {
    return game::PlayerRoundResult{seat, game::Bid(bid), tricks};
  };
  // Team 0 takes 4 + 1 = 5 tricks and team 1 takes 4 + 4 = 8, the sums expected in the details
  // below.
  const game::RoundResult round{
      {{0, {player(0, 3, 4), player(2, 0, 1)}, 2, 7}, {1, {player(1, 4, 4), player(3, 4, 4)}}}};
  game::TeamRoundScoreResult ours(0), theirs(1);
  // One nil made and one broken in the same team, so the entry must be split by sign: both the
  // secured and the penalty flag are set for team 0.
  ours.Set("nil_score", game::TeamRoundScoreResult::PointsBySeat{{0, 50}, {2, -50}});
  ours.SetScore(80);
  theirs.Set("bag_penalty", -50);
  theirs.SetScore(80);
  const game::RoundScoreResult scores{{ours, theirs}};
  game::GameResult result({round, round});
  // The totals already include this round's 80 points for each team. The previous scores are
  // therefore 200 - 80 = 120 and 130 - 80 = 50.
  result.SetTotalScoreResults({{0, 200, 0}, {1, 130, 0}});

  const auto& services = *scene_.intent;
  const auto config = game::GameConfig(std::make_shared<game::Config>());
  auto intent = MakeRoundResultIntent(result, round, scores, false, config, services, {});
  EXPECT_EQ(intent.roundNumber, 2);
  EXPECT_EQ(intent.nilSecured, (ByTeam<bool>{true, false}));
  EXPECT_EQ(intent.nilPenalty, (ByTeam<bool>{true, false}));
  EXPECT_EQ(intent.sandbagPenalty, (ByTeam<bool>{false, true}));
  EXPECT_EQ(intent.detailsIntent.totalBags, (ByTeam<std::int32_t>{3, 0}));
  EXPECT_EQ(intent.detailsIntent.lastScore, (ByTeam<std::int32_t>{120, 50}));
  EXPECT_EQ(intent.detailsIntent.tricks, (ByTeam<std::int32_t>{5, 8}));
  EXPECT_FALSE(intent.detailsIntent.victory) << "nobody wins a tie";
  result.SetWinner(0);
  // The round's scores are still equal. With a winner set and the fourth argument true, the result
  // counts as a victory all the same.
  EXPECT_TRUE(MakeRoundResultIntent(result, round, scores, true, config, services, {}).detailsIntent.victory);
}

}  // namespace
}  // namespace table
