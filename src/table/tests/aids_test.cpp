// What helps the player, used by a finger in real games.
#include "engine/device/device.h"
#include "engine/testing/engine_test.h"
#include "game/app/debug_game_factory.h"
#include "meta/avatars/avatar_selection_popup.h"
#include "meta/screens/played_cards_popup.h"
#include "table/card_faces.h"
#include "table/popups/bidding_popup.h"
#include "table/popups/round_details_popup.h"
#include "table/popups/round_result_popup.h"
#include "table/testing/card_grip.h"
#include "table/testing/game_scene.h"
#include "ui/popups/are_you_sure_popup.h"

namespace table {
namespace {

using testing::GameScene;

// Plays real games through scene_, which is built with all extras. The helpers wait with StepUntil
// for a state and then step a fixed time, so that what fades or slides has settled before the next
// tap.
class AidsTest : public engine::testing::EngineTest {
 protected:
  // Blind nil is off so that bidding is the first popup of a round and StartBidding() finds it on
  // top. A case that wants the blind nil popup turns the setting on again before it starts a game.
  AidsTest() {
    AddCardFaces(GetEngine().Graphics().Art(), "assets/art");
    scene_.app.settings.SetBlindNilEnabled(false);
    scene_.tram.MarkFtueAsShown();
    scene_.tram.Init();
  }
  // The path begins at the screen's own object. The result is dereferenced unchecked, so a path
  // must name a child that exists, active or not.
  engine::SceneObject& Part(const std::string& path) { return *scene_.screen->Object().FindChild(path); }
  engine::SceneObject& Button(const std::string& name) { return Part("PlayableArea/Safe/" + name); }
  // Being shown and taking taps are separate states: a button can stay visible while it is locked,
  // or be active while it still fades in.
  bool IsUsable(const std::string& name) {
    return Button(name).IsActive() && Button(name).Get<ui::AdButton>().IsInteractive();
  }
  std::string CountOn(const std::string& name) { return Button(name).Get<ui::AdButton>().label->text; }
  std::int64_t Left(std::string_view type) { return scene_.player.inventory.QuantityOf(type); }

  // Starts a game only if there is none, so it can be called again for a replayed round or while
  // the popup is already open. A case that needs other settings must make them before the first
  // call.
  BiddingPopup& StartBidding() {
    if (!scene_.game) scene_.Start(7);
    StepUntil([&] { return scene_.Top<BiddingPopup>() != nullptr; });
    StepFor(0.5);
    return *scene_.Top<BiddingPopup>();
  }
  // Accepts whatever bid the popup proposes. The hint becoming usable is the sign that a card can
  // be played, so PlayAnyCard() may follow directly.
  void Bid() {
    StartBidding().OnPlayButtonPressed();
    StepUntil([&] { return IsUsable("Hint"); });
    StepFor(0.5);
  }
  // Compares the last card's sorting with the place where the top canvas is really shown. It has
  // to be strictly lower; an equal place would leave the order open.
  void ExpectCardsBelowTop() {
    const auto& top = scene_.navigation->Top()->Object().Get<engine::Canvas>();
    EXPECT_LT(scene_.Hand().back()->group->sorting, top.ShownAt());
  }
  void PlayAnyCard() { Tap(testing::GripOf(*scene_.LegalCards().at(0))); }
  // The cards of seat 0 as the game's core knows them, while scene_.Hand() gives the views on the
  // table. It is a copy, so it can be kept and compared after another deal.
  std::vector<game::Card> Hand() { return CoreOf(*scene_.game).GetCurrentRound()->GetHand(0)->cards; }

  GameScene scene_{GetEngine(), std::make_shared<GameScene::Texts>(), GameScene::Extras::All};
};

// The stock begins at two. Two taps in a row take one hint, which leaves 1, and the button stays
// locked until a card has been played and the next turn comes.
TEST_F(AidsTest, AQuickSecondTapDoesntPayForTheSameHint) {
  Bid();
  EXPECT_EQ(CountOn("Hint"), "2");
  TapOn(Button("Hint"));
  TapOn(Button("Hint"));
  StepFor(1);
  EXPECT_EQ(Left("hint_trick"), 1);
  EXPECT_EQ(CountOn("Hint"), "1");
  EXPECT_FALSE(IsUsable("Hint"));

  PlayAnyCard();
  StepUntil([&] { return IsUsable("Hint"); });
  StepFor(0.5);
  // The first pass takes the stock from 1 to 0. The second finds 0 and must leave it there, with
  // the button still offering itself as "AD" both times.
  for (int count : {0, 0}) {  // the last one, and one that an advertisement earns
    TapOn(Button("Hint"));
    StepFor(1);
    EXPECT_EQ(Left("hint_trick"), count);
    EXPECT_EQ(CountOn("Hint"), "AD");
    PlayAnyCard();
    StepUntil([&] { return IsUsable("Hint"); });
    StepFor(0.5);
  }
}

// Both taps come before any time passes, so the first has to lock the button at once: the stock
// goes from 2 to 1 and not to 0.
TEST_F(AidsTest, AdvisesABidOncePerAuction) {
  auto& popup = StartBidding();
  TapOn(popup.bidHintButton->Object());
  TapOn(popup.bidHintButton->Object());
  StepFor(0.5);
  EXPECT_EQ(Left("hint_bid"), 1);
  EXPECT_EQ(popup.bidHintButton->label->text, "1");
  EXPECT_FALSE(popup.bidHintButton->IsInteractive());
}

TEST_F(AidsTest, AReplayedRoundHasTheSameCards) {
  StartBidding();
  const auto hand = Hand();
  StepUntil([&] {
    // The popup is checked before acting as well, so that no move is made once the result is up.
    if (scene_.IsWaitingForPlayer() && !scene_.Top<RoundResultPopup>()) scene_.Act();
    return scene_.Top<RoundResultPopup>() != nullptr;
  });
  StepFor(8);
  scene_.Top<RoundResultPopup>()->OnReplayPressed();
  // The game still exists, so this starts no new one but waits for the bidding of the replayed
  // round.
  StartBidding();
  EXPECT_EQ(Left("replay_round"), 1);
  EXPECT_EQ(Hand(), hand);
  // Changing the hand would contradict a replay of the same cards, so it is not offered here.
  EXPECT_FALSE(Button("ChangeHand").IsActive());
}

// Two changes use up a stock of two, and the button comes back even at 0. The popup's address must
// stay the same: the new cards are dealt under an open popup, not under a reopened one.
TEST_F(AidsTest, AnotherHandGoesOnInTheSamePopup) {
  auto& popup = StartBidding();
  const auto first = Hand();
  for (int left : {1, 0}) {
    TapOn(Button("ChangeHand"));
    EXPECT_FALSE(IsUsable("ChangeHand"));
    StepUntil([&] { return IsUsable("ChangeHand"); });
    EXPECT_EQ(Left("change_hand"), left);
    EXPECT_EQ(scene_.Top<BiddingPopup>(), &popup);
  }
  EXPECT_NE(first, Hand());
  // Thirteen views mean that those of the former hands have gone and none of the new ones is
  // lacking.
  EXPECT_EQ(scene_.Hand().size(), 13u);
  for (const auto& card : scene_.Hand()) EXPECT_TRUE(card->IsFaceUp());
  // What the game tells after the bid is shown as ever.
  popup.OnPlayButtonPressed();
  // Waits for active rather than usable, to catch the moment when the hint has begun to appear and
  // the other button has not yet gone.
  StepUntil([&] { return Button("Hint").IsActive(); });
  EXPECT_TRUE(Button("ChangeHand").IsActive()) << "one fades into the other";
  StepUntil([&] { return IsUsable("Hint"); });
  EXPECT_FALSE(Button("ChangeHand").IsActive());
  StepFor(0.5);
  PlayAnyCard();
  StepUntil([&] { return IsUsable("Hint"); });
}

// The question opens while the new hand is still being dealt. Cards that arrive meanwhile must
// stay under it, and once it is answered with no they must be back on the overlay layer for the
// bidding.
TEST_F(AidsTest, AnotherHandIsDealtBelowAQuestion) {
  StartBidding();
  TapOn(Button("ChangeHand"));
  StepFor(0.5);
  scene_.screen->OnNewGamePressed();
  StepUntil([&] { return IsUsable("ChangeHand"); });
  ExpectCardsBelowTop();
  scene_.Top<ui::AreYouSurePopupGamePopup>()->OnNoButtonPressed();
  StepFor(0.5);
  EXPECT_EQ(scene_.Hand().front()->SortingLayer(), engine::SortingLayer::Overlay);
}

// The first is still being shown when the second is dealt.
TEST_F(AidsTest, OfTwoOtherHandsTheLastIsPlayed) {
  auto& popup = StartBidding();
  TapOn(Button("ChangeHand"));
  StepFor(0.2);
  // The button is locked during the first deal, so the second request goes straight to the game.
  EXPECT_TRUE(popup.PlayerController().Send<game::ChangeHandAction>(game::ChangeHandInput{}));
  StepUntil([&] { return IsUsable("ChangeHand"); });
  // Compared as sets, because the order on the table need not be the order in the core. A view's
  // object carries the name of its card's picture, which makes the two comparable.
  std::set<std::string> dealt, shown;
  for (const auto card : Hand()) dealt.insert(CardPicture(card));
  for (const auto& card : scene_.Hand()) shown.insert(card->Object().Name());
  EXPECT_EQ(shown, dealt);
  Bid();
  PlayAnyCard();
  StepUntil([&] { return IsUsable("Hint"); });
}

// Leaves 0.2 seconds into the second change. Nothing that was waiting for that deal may go on
// afterwards: the hint must not appear and the scheduler must have stopped.
TEST_F(AidsTest, ATableThatIsLeftBelowASecondOtherHandStaysAsItIs) {
  StartBidding();
  TapOn(Button("ChangeHand"));
  StepUntil([&] { return IsUsable("ChangeHand"); });
  TapOn(Button("ChangeHand"));
  StepFor(0.2);
  scene_.Leave();
  StepFor(0.2);
  EXPECT_FALSE(Button("Hint").IsActive());
  EXPECT_FALSE(scene_.Logic().Scheduler().IsRunning());
}

TEST_F(AidsTest, AnotherHandIsOfferedOnlyToWhoCanHaveIt) {
  // A reference into the device's facts, so each assignment below changes what the game sees.
  auto& online = GetContext().Get<engine::Device>().Facts().reachability;
  online = engine::Reachability::None;
  StartBidding();
  EXPECT_FALSE(Button("ChangeHand").IsActive());
  // The network is back before the second game, so that the setting alone can be what hides the
  // button there.
  online = engine::Reachability::CarrierNetwork;
  scene_.Leave();
  scene_.app.settings.SetChangeHandPowerUpEnabled(false);
  scene_.Start(7);
  StartBidding();
  EXPECT_FALSE(Button("ChangeHand").IsActive());
}

// The first opening takes one from the stock of two, however quick the second tap. Opening them
// again after another card leaves the stock at 1, and the finger that explained the button does
// not return.
TEST_F(AidsTest, PlayedCardsExplainThemselvesOnceAndArePaidForOnce) {
  Bid();
  EXPECT_TRUE(Part("Tooltips/Safe/Finger").IsActive());
  TapOn(Button("PlayedCards"));
  TapOn(Button("PlayedCards"));
  StepFor(1);
  EXPECT_FALSE(Part("Tooltips/Safe/Finger").IsActive());
  EXPECT_EQ(Left("played_cards"), 1);
  auto* popup = scene_.Top<meta::PlayedCardsPopup>();
  ASSERT_TRUE(popup);
  // The settings lie over the cards that it has lifted.
  const auto& card = *scene_.Hand().front();
  EXPECT_EQ(card.SortingLayer(), engine::SortingLayer::Overlay);
  TapOn(Part("TopBar/Safe/Settings"));
  StepFor(0.5);
  ASSERT_TRUE(scene_.Top<meta::SettingsPopup>());
  ExpectCardsBelowTop();
  // Closing the settings must give the cards back to the popup below, which still needs them
  // lifted; hence the layer is checked again.
  scene_.Top<meta::SettingsPopup>()->OnScreenClosePressed();
  StepFor(0.5);
  EXPECT_EQ(card.SortingLayer(), engine::SortingLayer::Overlay);
  popup->OnCloseButtonPressed();
  StepFor(1);
  EXPECT_TRUE(scene_.Top<DefaultGameScreen>());

  PlayAnyCard();
  StepUntil([&] { return IsUsable("PlayedCards"); });
  StepFor(0.5);
  EXPECT_FALSE(Part("Tooltips/Safe/Finger").IsActive());
  TapOn(Button("PlayedCards"));
  StepFor(1);
  EXPECT_TRUE(scene_.Top<meta::PlayedCardsPopup>());
  EXPECT_EQ(Left("played_cards"), 1);
}

TEST_F(AidsTest, SaysWhyPlayedCardsCantBeHad) {
  // Takes the whole stock, and the network is cut after the bid, so that neither a stored one nor
  // an advertisement can open the popup. The tap then opens a bubble and leaves the game screen on
  // top.
  scene_.player.inventory.Withdraw("played_cards", 2);
  Bid();
  GetContext().Get<engine::Device>().Facts().reachability = engine::Reachability::None;
  TapOn(Button("PlayedCards"));
  StepFor(0.5);
  EXPECT_TRUE(Part("Tooltips/Safe/NoPlayedCards/Bubble").IsActive());
  EXPECT_TRUE(scene_.Top<DefaultGameScreen>());
}

TEST_F(AidsTest, TheRestOfAWonRoundPlaysItself) {
  scene_.Start(game::DebugGameFactory(scene_.app.Factory()).FromTRAM());
  StepUntil([&] {
    // Stops acting as soon as the button appears; otherwise the player's own moves could finish
    // the round.
    if (scene_.IsWaitingForPlayer() && !Button("Autocomplete").IsActive()) scene_.Act();
    return Button("Autocomplete").IsActive();
  });
  StepFor(1);
  EXPECT_FALSE(Button("Hint").IsActive()) << "both have one place";
  TapOn(Button("Autocomplete"));
  StepFor(1);
  EXPECT_FALSE(Button("Autocomplete").IsActive());
  EXPECT_FALSE(IsUsable("PlayedCards")) << "also while the next round is dealt";
  StepUntil([&] { return scene_.Top<RoundResultPopup>() != nullptr; });
  int tricks = 0;
  // The icons' counts over the four seats must add up to one for each trick of a 13-card hand, so
  // no trick was lost while the cards played themselves.
  for (const auto seat : game::Players::Seats) tricks += scene_.Logic().Game()->seats.PlayerIcon(seat).CurrentBid();
  EXPECT_EQ(tricks, 13);
  StepFor(8);
  // The player can touch the game again.
  TapOn(*scene_.Top<RoundResultPopup>()->Object().FindChild("Panel/Choices/Details"));
  StepFor(1);
  EXPECT_TRUE(scene_.Top<RoundDetailsPopup>());
}

// The popup opened during the explanation holds back the deal: three seconds later there is still
// no game view. Closing it lets the same game go on to its bidding.
TEST_F(AidsTest, AnAvatarCanBeChangedAsSoonAsThatIsExplained) {
  scene_.avatars.isHintDue = true;
  scene_.Start(7);
  StepUntil([&] { return scene_.screen->Elements().avatarsOnboardingAnimation->Object().IsActive(); });
  TapOn(Part("PlayableArea/Safe/South"));
  StepFor(0.5);
  ASSERT_TRUE(scene_.Top<meta::AvatarSelectionPopup>());
  StepFor(3);
  EXPECT_FALSE(scene_.Logic().Game()->gameView);
  scene_.Top<meta::AvatarSelectionPopup>()->OnXClick();
  StartBidding();
}

// Expects nothing in words. It passes if stepping on after the screen is destroyed does not touch
// what the animation was using.
TEST_F(AidsTest, TheGameCanBeLeftWhileAvatarsAreExplained) {
  scene_.avatars.isHintDue = true;
  scene_.Start(7);
  StepUntil([&] { return scene_.screen->Elements().avatarsOnboardingAnimation->Object().IsActive(); });
  scene_.Leave();
  scene_.screen->Object().Destroy();
  StepFor(1);
}

TEST_F(AidsTest, WhoseFaceThePlayerTakesIsSeenWithThePlayersFormerOne) {
  // The player wears "luna" and takes the face of seat 1, so seat 1 must end up with "luna". The
  // two are exchanged, and no face is seen twice.
  scene_.avatars.ids[0] = "luna";
  Bid();
  // Cleared just before the tap, so that the whole list must be that one click.
  scene_.sounds.played.clear();
  TapOn(Part("PlayableArea/Safe/South"));
  EXPECT_EQ(scene_.sounds.played, std::vector<std::string>{"button_click"});
  StepFor(0.5);
  auto& popup = *scene_.Top<meta::AvatarSelectionPopup>();
  popup.OnAvatarSelected(scene_.avatars.ids[1]);
  popup.OnSaveClick();
  StepFor(2);
  EXPECT_TRUE(scene_.Logic().Game()->seats.PlayerIcon(1).HasAvatar("faces/avatar_luna"));
}

TEST_F(AidsTest, TheFacesLieOverATableThatABlindNilHasLifted) {
  scene_.app.settings.SetBlindNilEnabled(true);
  scene_.Start(7);
  StepUntil([&] { return scene_.Top<BlindNilPopup>() != nullptr; });
  StepFor(0.5);
  const auto& card = *scene_.Hand().front();
  TapOn(Part("PlayableArea/Safe/South"));
  StepFor(0.5);
  ASSERT_TRUE(scene_.Top<meta::AvatarSelectionPopup>());
  ExpectCardsBelowTop();
  scene_.Top<meta::AvatarSelectionPopup>()->OnXClick();
  StepFor(0.5);
  EXPECT_EQ(card.SortingLayer(), engine::SortingLayer::Overlay);

  // The next popup waits for it.
  scene_.Top<BlindNilPopup>()->OnSeeCardsPressed();
  StepFor(0.3);
  TapOn(Part("PlayableArea/Safe/South"));
  StepFor(2);
  ASSERT_TRUE(scene_.Top<meta::AvatarSelectionPopup>());
  scene_.Top<meta::AvatarSelectionPopup>()->OnXClick();
  StartBidding();
}

TEST_F(AidsTest, SettingsOpenOnceAndCloseWhatTheTopBarSays) {
  StartBidding();
  for (const auto* name : {"TopBar/Safe/Experience", "TopBar/Safe/Target"}) {
    TapOn(Part(name));
    StepFor(0.5);
    const auto& bubble = Part(std::string(name) + "/Tooltip/Bubble");
    EXPECT_TRUE(bubble.IsActive());
    TapOn(Part("TopBar/Safe/Settings"));
    scene_.screen->OnSettingsButtonPressed();
    StepFor(0.5);
    EXPECT_FALSE(bubble.IsActive()) << name;
    ASSERT_TRUE(scene_.Top<meta::SettingsPopup>());
    // The stack holds the game screen, the bidding and one settings popup. A second one, from the
    // tap and the direct call together, would make it 4.
    EXPECT_EQ(scene_.navigation->Stack().size(), 3u);
    PressKey(engine::Key::Escape);
    StepFor(0.5);
  }
}

}  // namespace
}  // namespace table
