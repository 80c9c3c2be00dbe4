/*
 * Drives the card table without a running game: the tests call GameView's methods themselves and
 * act as the player with simulated fingers. A turn is set up by dealing, turning the player's
 * cards up and unlocking the legal ones. After that, taps and drags should end up as cards in the
 * recorded plays, as a tooltip, or as a card back in its slot. Many tests interrupt an animation
 * on purpose, which is why some tasks are finished and others detached. The last test checks the
 * sorting counter on its own.
 */
#include "table/game_view.h"

#include "engine/testing/engine_test.h"
#include "table/testing/card_grip.h"
#include "table/testing/table_scene.h"

namespace table {
namespace {

using engine::Vector2;
using game::Card;

// Keeps the latest explanation as text, so a test can see which rule was named. Hiding clears it,
// so an empty string means that nothing is on show.
struct Tooltips : ITooltipController {
  std::string shown;
  void ShowWrongCardTooltip(game::Suit suit) override { shown = "wrong card, " + base::EnumText(suit); }
  void ShowSpadeCardTooltip() override { shown = "spade"; }
  void HideManualTooltips() override { shown.clear(); }
};

class GameViewTest : public engine::testing::EngineTest {
 protected:
  // The tooltips are handed over before the round is made, so that the new view can be given them.
  GameViewTest() {
    scene_.tooltips = &tooltips_;
    scene_.NewRound();
  }

  GameView& Table() { return *scene_.view; }
  // The live list, not a copy: once a card has been played, the indices of the cards behind it
  // shift.
  const CardList& Hand(std::size_t seat = 0) { return Table().hands[seat]->Cards(); }
  Vector2 OnScreen(const engine::SceneObject& object) {
    return GetEngine().Camera().ToScreen(object.WorldPosition()).XY();
  }
  Vector2 Grip(std::size_t index) { return testing::GripOf(*Hand()[index]); }

  // In large steps.
  void Finish(const base::Task<>& task) {
    while (!task.IsCompleted()) Step(0.1);
    task.Result();
  }
  void Deal() { Finish(Table().Deal(scene_.Hands(), 3, {})); }
  // Brings the table to the player's turn. The order matters, because cards are dealt face down
  // and must be turned before the legal ones are unlocked.
  void DealAndLead(std::vector<Card> legal) {
    Deal();
    Finish(Table().FlipThisPlayerCards());
    Finish(Table().UnlockPlayerCardMove(legal));
  }

  // Declared before the scene, which holds a pointer to it, so it is built first and destroyed
  // last.
  Tooltips tooltips_;
  testing::TableScene scene_{GetEngine()};
};

// In the player's dealt hand these are the cards 6 to 9: the three at 6, the nine at 7, the jack
// at 8 and the ace at 9. The other cards are blocked when this list is unlocked.
const std::vector hearts{Card::ThreeOfHearts(), Card::NineOfHearts(), Card::JackOfHearts(), Card::AceOfHearts()};

TEST_F(GameViewTest, DealsFaceDownUntilTheCardsAreTurned) {
  const auto deal = Table().Deal(scene_.Hands(), 3, {});
  StepFor(0.1);
  // The hands are complete after a tenth of a second, long before the cards have finished flying.
  // Code that counts cards need not wait for the deal.
  for (std::size_t seat = 0; seat < 4; ++seat) EXPECT_EQ(Hand(seat).size(), 13u);
  Finish(deal);
  // Thirteen sounds for 52 cards, one for each card of a hand and not one for each card dealt.
  EXPECT_EQ(scene_.sounds.played, std::vector<std::string>(13, "card_deal"));
  EXPECT_GT(scene_.haptics.felt.size(), 10u);
  for (const auto& card : Hand()) {
    EXPECT_FALSE(card->IsFaceUp());
    EXPECT_EQ(card->Object().Rotation(), CardView::RotationOf(false));
    EXPECT_EQ(card->SortingLayer(), engine::SortingLayer::Scene);
  }
  // Laying the hand out again must not show it.
  Table().LockPlayerCardMove();
  StepFor(1);
  EXPECT_EQ(Hand()[0]->Object().Rotation(), CardView::RotationOf(false));

  Finish(Table().FlipThisPlayerCards());
  for (const auto& card : Hand()) EXPECT_TRUE(card->IsFaceUp());
  Finish(Table().TurnFaceDownThisPlayerCards());
  // New hands given while the cards lie face down must not reveal them. The count of 52 shows that
  // no second deck is left in the scene.
  Table().ChangeHands(scene_.Hands());
  Step();
  EXPECT_FALSE(Hand()[0]->IsFaceUp());
  EXPECT_EQ(GetScene().FindAll<CardView>().size(), 52u);
}

// Cancels before a single frame has passed. The task must still complete, or Finish would step
// forever.
TEST_F(GameViewTest, DealsNothingOnceCancelled) {
  const base::CancellationSource source;
  const auto deal = Table().Deal(scene_.Hands(), 0, source.Token());
  source.Cancel();
  Finish(deal);
  EXPECT_EQ(Table().PlayerCardsRemain(), 0);
}

TEST_F(GameViewTest, CoversTheRectanglesOfTheInterface) {
  Deal();
  // A tall phone, a wider tablet shape, and the phone's shape at half the size, so both the
  // proportions and the scale change.
  for (const Vector2 pixels : {Vector2(1080, 2340), Vector2(1536, 2048), Vector2(540, 1170)}) {
    Screen().Resize(pixels);
    Step();
    Step();
    for (const auto& hand : Table().hands) {
      // The middle one of 13 cards, with six on either side, so it should lie on the centre of the
      // hand's rectangle.
      const auto& middle = *hand->Cards()[6];
      EXPECT_LT(Distance(OnScreen(middle.Object()), OnScreen(*hand->AlignTo())), 0.1f);
      const auto& camera = GetEngine().Camera();
      const auto bounds = middle.Bounds();
      const float height = camera.ToScreen(bounds.Max()).y - camera.ToScreen(bounds.Min()).y;
      // Pixels divided by 100 are compared with the rectangle's height in world units. The
      // tolerance of 0.01 is thus one pixel.
      EXPECT_NEAR(height / 100, WorldBoundsOf(*hand->AlignTo()).size.y, 0.01f);
    }
  }
}

TEST_F(GameViewTest, SendsOneTappedCard) {
  DealAndLead(hearts);
  // No finger keeps quite still.
  Drag(Grip(8), Grip(8) + Vector2(12, 9));
  // The small drag before, 15 pixels long (12 across, 9 up), already counted as a tap and sent the
  // jack. This tap on the nine comes in the same turn and must send nothing more.
  Tap(Grip(7));
  EXPECT_EQ(scene_.plays->sent, std::vector{Card::JackOfHearts()});

  const auto played = Table().PlayCard(0, Card::JackOfHearts(), true, true);
  // The card leaves the count when the play begins, not when it lands.
  EXPECT_EQ(Table().PlayerCardsRemain(), 12);
  Table().hands[0]->UpdateCardsPositionsImmediate();  // another order of cards, chosen before the card flies
  Finish(played);
  EXPECT_EQ(scene_.haptics.felt.back(), "first_spades_card_flies");
  Finish(Table().TakeWonCards({0, Card::JackOfHearts()}, false));
  EXPECT_EQ(scene_.haptics.felt.back(), "user_wins_trick");
  Tap(Grip(7));
  EXPECT_EQ(scene_.plays->sent.size(), 1u);
}

// Letting go 200 pixels above the hand is not a play: the card goes home. Its layer is changed
// while it is on the way back, and it must arrive on the new one. Dropped on the playing area, the
// same card is sent.
TEST_F(GameViewTest, SendsACardThatIsDroppedInItsPlace) {
  DealAndLead(hearts);
  const auto from = Grip(8), home = OnScreen(Hand()[8]->Object());
  Drag(from, from + Vector2(0, 200));
  EXPECT_TRUE(scene_.plays->sent.empty());
  Table().MoveHandCardsToLayer(0, engine::SortingLayer::Overlay);
  StepFor(1);
  EXPECT_LT(Distance(OnScreen(Hand()[8]->Object()), home), 1);
  EXPECT_EQ(Hand()[8]->SortingLayer(), engine::SortingLayer::Overlay);
  Table().MoveHandCardsToLayer(0, engine::SortingLayer::Scene);

  Drag(from, OnScreen(Table().playingAreas[0]->Object()));
  EXPECT_EQ(scene_.plays->sent, std::vector{Card::JackOfHearts()});
}

TEST_F(GameViewTest, AQuickFingerTakesTheCardAlong) {
  DealAndLead(hearts);
  const auto from = Grip(8), home = OnScreen(Hand()[8]->Object());
  Press(from);
  MoveTo(from + Vector2(0, 250));
  // Two big jumps with no small movement before them. The card must have made up the whole 300
  // pixels, including the part covered before the drag was recognised.
  MoveTo(from + Vector2(0, 300));
  EXPECT_NEAR(Distance(OnScreen(Hand()[8]->Object()), home), 300, 25);
  // Released at a place the finger was not moved to beforehand, so the final position has to count
  // as well.
  Release(OnScreen(Table().playingAreas[0]->Object()));
  EXPECT_EQ(scene_.plays->sent, std::vector{Card::JackOfHearts()}) << "also on its last way";
}

TEST_F(GameViewTest, ACardThatIsThrownOnTheTableTurnsNoFurtherInTheAir) {
  DealAndLead({Card::SixOfDiamonds()});
  const auto card = Hand()[0];
  Drag(Grip(0), OnScreen(Table().playingAreas[0]->Object()), 3);
  // The angle the card has when let go. One frame into its flight it may differ by 2 degrees at
  // most, so the flight has to start from this tilt.
  const float tilt = card->Object().WorldRotation().z;
  Detach(Table().PlayCard(0, Card::SixOfDiamonds(), true, false));
  Step();
  EXPECT_NEAR(card->Object().WorldRotation().z, tilt, 2);
}

TEST_F(GameViewTest, ACardThatIsPulledAsideWithinAFrameWasNotTapped) {
  DealAndLead(hearts);
  // Press and release lie no more than a frame apart, as with a tap. The 400 pixels between them
  // must decide, not the short time.
  for (const int frames : {0, 1}) {
    Drag(Grip(8), Grip(8) - Vector2(400, 0), frames);
    EXPECT_TRUE(scene_.plays->sent.empty());
    StepFor(1);
  }
}

// The hand spreads while the player's turn begins.
TEST_F(GameViewTest, TakesATapOnACardThatMoves) {
  Deal();
  Finish(Table().FlipThisPlayerCards());
  // Not awaited, so the hand is still spreading when the finger comes down.
  Detach(Table().UnlockPlayerCardMove(hearts));
  Step();
  const auto grip = Grip(7);
  Press(grip);
  StepFor(0.1);
  // Released on the same pixel after 0.1 s, while the card may have moved on beneath it. The card
  // that was pressed is the one that counts.
  Release(grip);
  EXPECT_EQ(scene_.plays->sent, std::vector{Card::NineOfHearts()});
}

TEST_F(GameViewTest, ACardThatIsDroppedWhileTheHandSpreadsStaysThere) {
  Deal();
  Finish(Table().FlipThisPlayerCards());
  Detach(Table().UnlockPlayerCardMove(hearts));
  Step();
  const auto grip = Grip(7), home = OnScreen(Hand()[7]->Object()), table = OnScreen(Table().playingAreas[0]->Object());
  Drag(grip, table);
  // The card must have moved as far as the finger, give or take 30 pixels. If the spreading hand
  // still steered it, it would be pulled back towards its slot.
  EXPECT_NEAR(Distance(OnScreen(Hand()[7]->Object()), home), Distance(table, grip), 30) << "until the game takes it";
}

TEST_F(GameViewTest, PutsBackACardThatIsHeldWhenTheTurnEnds) {
  DealAndLead(hearts);
  // Held by pointer, because playing the nine at index 7 moves the jack to another index.
  const auto held = Hand()[8];
  const auto grip = Grip(8);
  Press(grip);
  MoveTo(grip + Vector2(0, 20));
  MoveTo(grip + Vector2(0, 200));
  Finish(Table().PlayCard(0, Card::NineOfHearts(), true, false));
  Release(grip + Vector2(0, 200));
  StepFor(0.5);
  // Positions are relative to the card's slot, so a length near zero means that it lies back in
  // its place.
  EXPECT_LT(Length(held->Object().Position()), 1e-3f);
}

TEST_F(GameViewTest, PutsBackACardThatIsHeldWhenTheWindowIsLeft) {
  DealAndLead(hearts);
  const auto table = OnScreen(Table().playingAreas[0]->Object());
  Press(Grip(8));
  MoveTo(table);
  GetEngine().Input().Cancel();
  Step();
  // One frame after the cancel the card must still be near the table. Jumping home at once would
  // fail here, and staying away would fail half a second later.
  EXPECT_LT(Distance(OnScreen(Hand()[8]->Object()), table), 300) << "it sets out from where it is";
  StepFor(0.5);
  EXPECT_LT(Length(Hand()[8]->Object().Position()), 1e-3f);

  // Card 1 is blocked and card 8 is legal. A cancelled press on either is no tap, so neither an
  // explanation nor a play may follow.
  for (const int pressed : {1, 8}) {
    Press(Grip(pressed));
    GetEngine().Input().Cancel();
    StepFor(0.5);
  }
  EXPECT_TRUE(scene_.plays->sent.empty());
  EXPECT_EQ(tooltips_.shown, "") << "nobody has tapped the blocked one";
}

TEST_F(GameViewTest, ExplainsWhyACardIsBlocked) {
  DealAndLead(hearts);
  const auto home = OnScreen(Hand()[1]->Object());
  Drag(Grip(1), Grip(1) + Vector2(0, 900));
  // Compared exactly, because a blocked card must not follow the finger at all.
  EXPECT_EQ(OnScreen(Hand()[1]->Object()), home);
  Tap(Grip(1));
  EXPECT_EQ(tooltips_.shown, "wrong card, Hearts");
  EXPECT_EQ(scene_.sounds.played.back(), "error_soft");
  StepFor(0.5);
  EXPECT_EQ(OnScreen(Hand()[1]->Object()), home);
  // When the player leads, no suit has to be followed. The reason for refusing the spade at index
  // 11 is therefore a different one.
  Table().PlayerPlaysFirst();
  Tap(Grip(11));
  EXPECT_EQ(tooltips_.shown, "spade");
  EXPECT_TRUE(scene_.plays->sent.empty());
}

// The glow is still off after 9 seconds of waiting and fully on after 11, so it appears in
// between.
TEST_F(GameViewTest, ShowsWhereToPutACardAfterAWhile) {
  DealAndLead(hearts);
  StepFor(9);
  EXPECT_EQ(Table().dragGlow->color.a, 0);
  StepFor(2);
  EXPECT_EQ(Table().dragGlow->color.a, 1);
}

TEST_F(GameViewTest, RemindsNobodyWhoCantPlay) {
  DealAndLead(hearts);
  scene_.cardInput->DisableInput();  // a popup covers the table
  StepFor(15);
  EXPECT_EQ(Table().dragGlow->color.a, 0);
  scene_.cardInput->EnableInput();
  // Nine seconds after the input returns there is still no glow, so the 15 seconds under the popup
  // did not count as waiting.
  StepFor(9);
  EXPECT_EQ(Table().dragGlow->color.a, 0);
  auto& advertisement = Make(R"({"components": [{"type": "engine.Canvas", "sorting": {"layer": "Overlay"}},
    {"type": "engine.InputReceiver"}, {"type": "engine.Picture"}]})");
  // Together with the nine seconds before, the wait would now be eleven and the glow due. Being
  // covered starts the count again: eight seconds after the cover is gone there is nothing, and
  // two more bring the glow.
  StepFor(2);
  advertisement.Destroy();
  StepFor(8);
  EXPECT_EQ(Table().dragGlow->color.a, 0);
  StepFor(2);
  EXPECT_EQ(Table().dragGlow->color.a, 1);

  // Once the rest has been taken there is nothing left to play, so a turn unlocked just before may
  // not bring the reminder either.
  Finish(Table().UnlockPlayerCardMove(hearts));
  Finish(Table().TramUsed({}));
  StepFor(11);
  EXPECT_EQ(Table().dragGlow->color.a, 0);
}

TEST_F(GameViewTest, ATrickShowsWhoTakesItForAsLongAsItIsSeen) {
  Deal();
  const auto king = Hand(2)[0], ten = Hand(3)[0];
  Finish(Table().PlayCard(2, Card::KingOfHearts(), true, false));
  Finish(Table().PlayCard(3, Card::TenOfHearts(), false, false));
  Finish(Table().EnablePlayingCardHighlight(Card::KingOfHearts()));
  const auto seen = Table().DisablePlayingCardsHighlight(0.5);
  StepFor(0.25);
  EXPECT_FALSE(king->shading->Object().IsActive());
  // Halfway through the 0.5 seconds the losing card is still clearly shaded. The shade holds for
  // most of the time and does not fade evenly from the start.
  EXPECT_GT(ten->shading->color.a, 0.7f);
  StepFor(0.3);
  EXPECT_TRUE(seen.IsCompleted());
  EXPECT_FALSE(ten->shading->Object().IsActive());
}

TEST_F(GameViewTest, APlayersCardThatDoesntTakeTheTrickStaysShaded) {
  DealAndLead(hearts);
  const auto three = Hand()[6];
  const auto played = Table().PlayCard(0, Card::ThreeOfHearts(), false, false);
  // The highlight is set while the three is still flying. Landing must not take its shade away
  // again.
  Finish(Table().EnablePlayingCardHighlight(Card::KingOfHearts()));
  Finish(played);
  EXPECT_TRUE(three->shading->Object().IsActive());
}

TEST_F(GameViewTest, AHintEndsWithThePress) {
  Deal();
  Finish(Table().FlipThisPlayerCards());
  Detach(Table().UnlockPlayerCardMove(hearts));
  Step();  // the hand still spreads
  const auto hinted = Hand()[9];
  Detach(Table().ShowThisPlayerHint(Card::AceOfHearts()));
  StepFor(1);
  const auto raised = hinted->Object().Position();
  EXPECT_GT(raised.y, 0.3f);
  // Presses a different card than the hinted one. The glow has to start falling at once, and the
  // raised ace sinks back into its slot within half a second.
  Press(Grip(6));
  EXPECT_LT(hinted->hintGlow->color.a, 0.9f) << "it would flash at each tap";
  StepFor(0.5);
  EXPECT_LT(Length(hinted->Object().Position()), 1e-3f);
}

// Destroys the table with a hint running and a finger down. Animations that went on, or a drag
// still marked as active, would refer to cards that no longer exist. The late release must find
// nothing to send.
TEST_F(GameViewTest, ATableThatGoesTakesItsAnimationsAndThePressWithIt) {
  DealAndLead(hearts);
  Detach(Table().ShowThisPlayerHint(Card::AceOfHearts()));
  Press(Grip(8));
  EXPECT_TRUE(scene_.cardInput->DragIsActive());
  Table().Object().Destroy();
  Step();
  EXPECT_TRUE(scene_.animations->AllAnimations().empty());
  EXPECT_FALSE(scene_.cardInput->DragIsActive());
  Release(Vector2(500, 500));
  EXPECT_TRUE(scene_.plays->sent.empty());
}

TEST_F(GameViewTest, ATableThatGoesWhileTheRestIsTakenTakesTheSoundWithIt) {
  DealAndLead({});
  Detach(Table().TramUsed({}));
  // Waits until the collecting sound has begun, so that stopping it is really the work of the
  // destruction below.
  StepUntil([&] { return scene_.sounds.played.back() == "autocomplete_collect"; });
  EXPECT_NE(scene_.sounds.stopped.back(), "autocomplete_collect");
  Table().Object().Destroy();
  Step();
  EXPECT_EQ(scene_.sounds.stopped.back(), "autocomplete_collect");
}

TEST_F(GameViewTest, TakesTheRestAtOnce) {
  DealAndLead({});
  // One card already lies on the table, so the 13 cards in each of the four areas, 52 in all, must
  // include it and not just those still in the hands.
  Finish(Table().PlayCard(3, Card::TenOfHearts(), true, false));
  Finish(Table().TramUsed({}));
  EXPECT_EQ(Table().PlayerCardsRemain(), 0);
  const auto exit = Table().tramOutAnchor->Object().WorldPosition();
  for (const auto& area : Table().autocompleteAreas) {
    EXPECT_EQ(area->Cards().size(), 13u);
    for (const auto& card : area->Cards()) EXPECT_LT(Distance(card->Object().WorldPosition(), exit), 1e-2f);
  }
  EXPECT_EQ(scene_.sounds.stopped.back(), "autocomplete_collect");
}

TEST_F(GameViewTest, NoConfettiVanishesInTheAir) {
  DealAndLead({});
  Detach(Table().TramUsed({}));
  const auto& confetti = *Root().FindChild("Banner/TheRestAreMine/Confetti");
  StepUntil([&] { return confetti.IsActive(); });
  // Starts at full opacity and then keeps the value from the last frame in which the confetti was
  // active. If it were switched off before fading out, a value above 0 would remain.
  float seen = 1;
  for (; confetti.IsActive(); Step()) seen = confetti.Get<engine::ParticleGraphic>().color.a;
  EXPECT_EQ(seen, 0);
}

TEST_F(GameViewTest, NarrowsAFanThatWouldGetTooWide) {
  Deal();
  auto& spacer = dynamic_cast<ArcCardsSpacer&>(*Table().hands[0]->cardsSpacer);
  const auto slot = [&](std::size_t index) { return Hand()[index]->Object().Parent()->Rotation().z; };
  // With 13 cards the middle slot, 6, stands upright and the outer ones are six gaps away on
  // either side, with a positive angle at the first card.
  EXPECT_NEAR(slot(0), spacer.gap * 6, 1e-3f);
  EXPECT_NEAR(slot(12), -spacer.gap * 6, 1e-3f);
  // Giving priority to the whole hand would widen every gap. The fan must keep its former width
  // and stay symmetrical.
  spacer.ArrangeCardsWithPriority(Hand(), Hand());
  EXPECT_NEAR(slot(0), spacer.gap * 6, 0.1f);
  EXPECT_NEAR(slot(0), -slot(12), 1e-3f);
}

// Each call moves the layer's front on by 2, so two calls give 4. An order of 10 set from outside
// moves the front as well: the next call gives 12, where a counter unaware of it would give 6 and
// leave the node behind.
TEST(SortingTest, BringsEverythingToTheFront) {
  struct Node : ISceneSortingNode {
    int order = 0;
    engine::SortingLayer layer{};
    void SetSortingOrder(int value) override { order = value; }
    engine::SortingLayer SortingLayer() const override { return layer; }
    void SetSortingLayer(engine::SortingLayer value) override { layer = value; }
  } node;
  Sorting sorting;
  sorting.BringFrontOnLayer(node, engine::SortingLayer::Input, 2);
  sorting.BringFrontOnLayer(node, engine::SortingLayer::Input, 2);
  EXPECT_EQ(node.order, 4);
  sorting.SetSortingOrder(node, 10);
  sorting.BringFrontOnLayer(node, engine::SortingLayer::Input, 2);
  EXPECT_EQ(node.order, 12);
}

}  // namespace
}  // namespace table
