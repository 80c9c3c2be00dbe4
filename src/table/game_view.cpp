/*
 * Runs the card table: it makes the card views, lays hands and areas over the interface, and turns
 * the steps of a game into animations that the caller can await. Init comes first, then Deal fills
 * the hands, and UnlockPlayerCardMove opens the player's turn. A tap or drop only sends a play to
 * the controller; PlayCard is what moves the card to the table. The cards of the current trick are
 * kept in playingNowCards_, the legal ones of the turn in allowedCards_, and an empty
 * allowedCards_ means that the player can't play.
 */
#include "table/game_view.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "base/waits.h"
#include "engine/engine.h"
#include "engine/storage/files.h"
#include "game/flow/game_actions.h"

namespace table {

using engine::SortingLayer;
using game::Players;

namespace {

constexpr std::size_t south = Players::SouthSeat;
constexpr int handSize = 13;

}  // namespace

void GameView::Init(Surroundings surroundings) {
  around_ = std::move(surroundings);
  configs_ = engine::ReadJson<AnimationsConfigs>(engine::Engine::Current().Assets() / "settings" /
                                                 (animationsConfigs + ".json"));
  auto& input = *around_.cardInputHandler;
  // The handlers capture this, so the subscriptions are kept in input_ and dropped in Destroyed.
  input_ = {input.cardClickDown.Subscribe([this](CardView& card) { CardPressed(card); }),
            input.cardClickUp.Subscribe([this](CardView& card) { CardDropped(card); }),
            input.cardReturned.Subscribe([this](CardView& card) { PutBack(card); }),
            input.cardClicked.Subscribe([this](CardView& card) { CardClicked(card); })};

  const auto& positions = *around_.positions;
  tramOutAnchor->SetAlignTo(positions.tramOutAnchor);
  for (std::size_t seat = 0; seat < Players::PlayerCount; ++seat) {
    // The checked access throws if the scene has too few hands; the plain index on the next line
    // relies on it.
    hands.at(seat)->SetAlignTo(positions.Hands()[seat]);
    hands[seat]->SetSorting(sorting_);
    playingAreas.at(seat)->SetAlignTo(positions.PlayingAreas()[seat]);
    dealAreas.at(seat)->SetAlignTo(positions.PlayerAreas()[seat]);
    autocompleteAreas.at(seat)->SetAlignTo(positions.AutoCompleteAreas()[seat]);
    autocompleteAreas[seat]->SetSorting(sorting_);
  }
  playerReferenceHand->SetAlignTo(positions.bottomHand);
  playerReferenceHand->SetSorting(sorting_);
  FillReferenceHand();

  // The autocomplete areas are not in this list. IsLayoutDirty and RecalculateSpacers deal with
  // them on their own.
  spacers_ = playingAreas;
  spacers_.insert(spacers_.end(), dealAreas.begin(), dealAreas.end());
  for (const auto& hand : hands) spacers_.push_back(hand->sceneSpacer);
  spacers_.push_back(tramOutAnchor);
  dragGlow->color.a = 0;
}

// Fills a hand that is never dealt or played from. It stays at 13 cards, so the distance measured
// on it doesn't change as the player's real hand gets smaller. Its cards bypass MakeCard and so
// are in neither map.
void GameView::FillReferenceHand() {
  const auto deck = game::Deck::CreateUspcc();
  for (int i = 0; i < handSize; ++i)
    playerReferenceHand->AddCard(
        CardView::Create(cardTemplate, playerReferenceHand->Object(), deck.cards[std::size_t(i)], true));
  playerReferenceHand->UpdateBounds();
  playerReferenceHand->UpdateCardsPositionsImmediate();
}

// The animations of a table end with it: some of them have no end of their own.
void GameView::Destroyed() {
  // Input goes first, so that no tap can start an animation while the others are being killed.
  input_ = {};
  // The list is taken out before the loop, so a change to started_ during a kill can't upset the
  // iteration. It holds weak pointers; animations that are already gone fail to lock and are
  // passed over.
  for (const auto& started : std::exchange(started_, {}))
    if (const auto animation = started.lock()) animation->Kill(false);
  around_.cardInputHandler.reset();
}

void GameView::Update(float seconds) {
  // There is no handler before Init or after Destroyed, and everything below needs one.
  if (!around_.cardInputHandler) return;
  around_.cardInputHandler->Update();
  if (IsLayoutDirty()) RecalculateSpacers();
  UpdateGlow(seconds);
}

CardList GameView::ViewsOf(const std::vector<game::Card>& cards) const {
  CardList views;
  for (const auto card : cards) views.emplace_back(ViewOf(card));
  return views;
}

// The only place that fills both maps, which must stay in step: cards_ finds the view of a card,
// models_ the card of a view by its address.
CardView& GameView::MakeCard(game::Card card, bool isFaceUp) {
  auto& view = CardView::Create(cardTemplate, Object(), card, isFaceUp);
  cards_[card] = view;
  models_[&view] = card;
  return view;
}

// ---- Layout

void GameView::SetupAreasBoundsForOneCard() {
  // A card made just to be measured. It isn't entered in the maps, so nothing can find it after it
  // is destroyed below.
  auto& card = CardView::Create(cardTemplate, Object(), game::Card::AceOfSpades(), true);
  const engine::Box bounds{{}, card.Bounds().size};
  for (const auto& area : playingAreas) area->SetBounds(bounds);
  for (const auto& area : dealAreas) area->SetBounds(bounds);
  tramOutAnchor->SetBounds(bounds);
  card.Object().DestroyNow();
}

void GameView::SetupAreasBoundsForHands() {
  for (const auto& hand : hands) hand->UpdateBounds();
}

bool GameView::IsLayoutDirty() const {
  return std::ranges::any_of(spacers_, [](const auto& spacer) { return spacer->IsDirty(); }) ||
         std::ranges::any_of(autocompleteAreas, [](const auto& area) { return area->sceneSpacer->IsDirty(); });
}

namespace {

void PlaceAt(GameSceneSpacer& spacer, float distance) {
  spacer.SetDistance(distance);
  spacer.UpdateSpacer();
}

// All at the distance at which the smallest rectangle is filled.
void PlaceTogether(const std::vector<engine::Ref<GameSceneSpacer>>& spacers) {
  float distance = 0;
  // If one rectangle is filled at 5 and another at 8, both get 8, and the contents of the first
  // look 5/8 as large as they could. In return, cards of the same size look the same at each of
  // these places. A spacer without a rectangle gives 0 and doesn't count.
  for (const auto& spacer : spacers) distance = std::max(distance, spacer->CalculateZScale());
  for (const auto& spacer : spacers) PlaceAt(*spacer, distance);
}

}  // namespace

void GameView::RecalculateSpacers() {
  auto& playersHand = hands[south]->SceneSpacer();
  auto others = spacers_;
  // The player's hand is left out because its distance comes from the reference hand at the end.
  std::erase(others, &playersHand);
  PlaceTogether(others);
  // The playing areas were just placed with the rest. This second pass brings them to a distance
  // of their own, which is the same or nearer, as fewer rectangles have a say in it. Done the
  // other way round, it would be overwritten.
  PlaceTogether(playingAreas);

  std::vector<engine::Ref<GameSceneSpacer>> otherAreas;
  // Starting at 1 leaves out the player's area, which counts on south being seat 0.
  for (std::size_t seat = 1; seat < autocompleteAreas.size(); ++seat)
    otherAreas.push_back(autocompleteAreas[seat]->sceneSpacer);
  PlaceTogether(otherAreas);
  auto& playersArea = autocompleteAreas[south]->SceneSpacer();
  PlaceAt(playersArea, playersArea.CalculateZScale());
  // The rectangle and bounds of the full reference hand decide, not those of the hand as it is
  // now.
  PlaceAt(playersHand, playerReferenceHand->SceneSpacer().CalculateZScale());
}

// ---- The hands

void GameView::CreateHands(const game::HandsBySeat& handModels) {
  // Everything that refers to views of the previous deal is emptied together: maps, hands, trick
  // and legal cards. One left behind would point at cards that no longer belong to the table.
  cards_.clear();
  models_.clear();
  for (const auto& hand : hands) hand->Clear();
  playingNowCards_.clear();
  allowedCards_.clear();
  for (const auto& [seat, models] : handModels) {
    auto& hand = *hands.at(std::size_t(seat));
    // Cards start face down and locked. FlipThisPlayerCards shows the player's own, and
    // UnlockPlayerCardMove makes them playable.
    for (const auto card : models) hand.AddCard(MakeCard(card, false));
    hand.UpdateCardsPositionsImmediate();
    hand.LockCards(true);
  }
}

// One card for each seat in turn, starting after the dealer: with four seats and dealer 3 the
// order is 0, 1, 2, 3. The loop ends when as many cards are collected as cards_ holds, so all of
// those must lie in the hands. That is so right after CreateHands, but no longer once a card was
// played.
CardList GameView::InDealOrder(int dealer) const {
  CardList order;
  for (std::size_t round = 0; order.size() < cards_.size(); ++round)
    for (int turn = 1; turn <= Players::PlayerCount; ++turn) {
      const auto& hand = hands[std::size_t((dealer + turn) % Players::PlayerCount)]->Cards();
      // Hands may differ in length; one that has run out is passed over in later rounds.
      if (round < hand.size()) order.push_back(hand[round]);
    }
  return order;
}

base::Task<> GameView::Deal(game::HandsBySeat handModels, const game::HandSortingAddOn& sorting, int dealer,
                            base::CancellationToken token) {
  // Sorted before any view exists, so the cards are dealt straight to their final slots.
  for (auto& [seat, cards] : handModels) cards = sorting.Sort(std::move(cards));
  return Deal(std::move(handModels), dealer, std::move(token));
}

base::Task<> GameView::Deal(game::HandsBySeat handModels, int dealer, base::CancellationToken token) {
  co_await base::NextFrame();
  co_await base::NextFrame();
  // The table may have been destroyed during the two frames, so no member may be touched before
  // this check.
  if (token.IsCancelled() || !IsAlive()) co_return;
  // The order matters: bounds are measured on the cards, distances are worked out from the bounds,
  // and the animation is built when all is in place.
  CreateHands(handModels);
  SetupAreasBoundsForOneCard();
  SetupAreasBoundsForHands();
  RecalculateSpacers();
  const auto deal =
      std::make_shared<DealAnimation>(InDealOrder(dealer), sorting_, playingAreas.at(std::size_t(dealer))->Object(),
                                      configs_.dealAnimationConfig, *around_.soundManager);
  co_await PlayWithPulses(deal, "deal_animation");
}

base::Task<> GameView::FlipThisPlayerCards() {
  return PlayWithPulses(
      std::make_shared<CardsFlipAnimation>(hands[south]->Cards(), configs_.dealAnimationConfig, *around_.soundManager),
      "cards_turn_around_after_deal_animation");
}

base::Task<> GameView::TurnFaceDownThisPlayerCards() {
  return PlayWithPulses(std::make_shared<CardsTurnFaceDownAnimation>(
                            hands[south]->Cards(), configs_.dealAnimationConfig, *around_.soundManager),
                        "cards_turn_around_after_deal_animation");
}

void GameView::ChangeHands(const game::HandsBySeat& handModels) {
  // A copy, because CreateHands empties the map. Through it the cards outside the hands, such as
  // those of the current trick, can still be found and destroyed.
  const auto old = cards_;
  CreateHands(handModels);
  // Those in the hands went with their slots.
  for (const auto& [model, card] : old)
    if (card) card->Object().Destroy();
}

void GameView::RefreshHandSorting(const game::HandSortingAddOn& sorting, bool isAnimated) {
  for (const auto& hand : hands) {
    std::vector<game::Card> models;
    // The views are kept: their cards are looked up, sorted and turned back into the same views in
    // the new order.
    for (const auto& card : hand->Cards()) models.push_back(models_.at(&*card));
    hand->AddCards(ViewsOf(sorting.Sort(std::move(models))));
    // Only the player's own hand is seen to rearrange itself; the others jump to their new order.
    if (isAnimated && hand == hands[south])
      Detach(Play(hand->UpdateCardsPositionsAnimated(configs_.handRebuildAnimConfig)));
    else
      hand->UpdateCardsPositionsImmediate();
  }
}

// ---- Playing animations

base::Task<> GameView::Play(const AnimationPtr& animation) {
  // Drops what has ended, or the list would grow with each animation of the game. PlayOnCard
  // leaves this to the next call here.
  std::erase_if(started_, [](const auto& started) { return started.expired(); });
  started_.push_back(animation);
  around_.animationManager->PlayAnimation(animation);
  return animation->WaitForCompletion();
}

base::Task<> GameView::PlayOnCard(CardView& card, const AnimationPtr& animation) {
  started_.push_back(animation);
  around_.animationManager->PlayCardAnimation(card, animation);
  return animation->WaitForCompletion();
}

base::Task<> GameView::PlayWithPulses(const std::shared_ptr<ui::TweenAnimation>& animation, std::string placement) {
  // The pulses get the length of the sequence as it is now, so the animation must be fully built
  // before it is passed in.
  const auto pulses = std::make_shared<RepeatedHapticFeedback>(
      *around_.hapticManager, configs_.dealAnimationHapticFeedbackConfig.hapticLightImpactDuration,
      animation->Sequence().Length(), std::move(placement));
  return base::WhenAll(Play(animation), Play(pulses));
}

void GameView::TriggerOnStart(ui::TweenAnimation& animation, std::string_view placement) {
  if (placement.empty()) return;
  // The handler keeps only a view of the text, so the text must outlive the animation. The callers
  // here pass string literals.
  animation.onStart.SubscribeForever([haptics = around_.hapticManager, placement] { haptics->Trigger(placement); });
}

void GameView::KillAnimation(const std::shared_ptr<ui::TweenAnimation>& animation, bool complete) {
  if (animation && animation->IsPlaying()) animation->Kill(complete);
}

// ---- The trick

void GameView::PlaceCardToTable(int seat, game::Card card) {
  const auto found = cards_.find(card);
  // A card without a view gets one here, so this also works when the card isn't in any hand that
  // was dealt.
  auto& view = found == cards_.end() ? MakeCard(card, seat == Players::SouthSeat) : *found->second;
  view.SetParent(playingAreas.at(std::size_t(seat))->Object());
  sorting_->BringFrontOnLayer(view, SortingLayer::Scene, Sorting::CardStackSortingOrderStep);
  // Set after the new parent, as the position counts from it: zero is the origin of the playing
  // area.
  view.Object().SetPosition({});
  view.TurnFaceUp();
  view.SetCardLocked(true);
  playingNowCards_.emplace_back(view);
}

base::Task<> GameView::PlayCard(int seat, game::Card card, bool isFirstPlay, bool spadesBroken) {
  auto& view = ViewOf(card);
  auto& hand = *hands.at(std::size_t(seat));
  hand.LockCards(true);
  // Before the turn ends, which takes the shade from the whole hand: the trick may shade this card.
  hand.TakeCard(view);
  if (seat == Players::SouthSeat) {
    // EndTurn doesn't close the hand, which would be wasted here: the hand is rebuilt below, once
    // the card is out of it.
    EndTurn();
    KillAnimation(dragGlowShowAnimation_, true);
    KillAnimation(dragGlowAnimation_, true);
  }
  KillAnimation(hintAnimation_, true);
  // Killing the animation doesn't settle the glow, so it is turned off on the card itself. The
  // first check is needed, as there may have been no hint at all.
  if (hintAnimation_ && hintAnimation_->Card()) hintAnimation_->Card()->DisableHintGlow();

  const auto play = std::make_shared<CardPlayAnimation>(view, sorting_, playingAreas.at(std::size_t(seat))->Object(),
                                                        configs_.cardPlayAnimationConfig, *around_.soundManager);
  // Breaking spades takes precedence over being the first card; any other play has no pulse.
  TriggerOnStart(*play, spadesBroken ? "first_spades_card_flies" : isFirstPlay ? "first_card_played" : "");
  // The card counts as part of the trick from the start of its flight, not from its landing.
  playingNowCards_.emplace_back(view);
  // Out of its slot at once: the hand may make new ones before the flight starts, as while the table stands still.
  view.SetParent(playingAreas.at(std::size_t(seat))->Object());
  // Both are started before either is awaited, so the hand closes while the card flies.
  const auto played = PlayOnCard(view, play);
  const auto rebuilt = Play(hand.UpdateCardsPositionsAnimated(configs_.handRebuildAnimConfig));
  return base::WhenAll(played, rebuilt);
}

base::Task<> GameView::EnablePlayingCardHighlight(game::Card card) {
  auto others = playingNowCards_;
  // The given card is taken out of a copy, so the shade falls on the others and the trick itself
  // stays whole.
  std::erase(others, &ViewOf(card));
  return Play(std::make_shared<CardShadowEnableAnimation>(others, configs_.shadowAnimation));
}

base::Task<> GameView::DisablePlayingCardsHighlight(double seconds) {
  const auto& fade = configs_.shadowAnimation;
  // The fade is to end after the given time: for 1 second and a fade of 0.3 it starts at 0.7. If
  // the time is shorter than the fade, it starts at once and ends later than asked.
  const double delay = std::max(0., seconds - fade.duration);
  return Play(std::make_shared<CardShadowDisableAnimation>(playingNowCards_, fade, delay));
}

base::Task<> GameView::PlaySpadeAnimation(game::Card card) {
  auto& view = ViewOf(card);
  return PlayOnCard(view, view.SpadeParticleAnimation());
}

base::Task<> GameView::TakeWonCards(game::Play winningPlay, bool nilBusted) {
  const auto take = std::make_shared<TakePlayedCardsAnimation>(
      sorting_, playingNowCards_, ViewOf(winningPlay.card), dealAreas.at(std::size_t(winningPlay.seat))->Object(),
      configs_.takePlayedCardsAnimConfig, *around_.soundManager);
  const bool isWon = winningPlay.seat == Players::SouthSeat;
  TriggerOnStart(*take, nilBusted ? "nil_busted" : isWon ? "user_wins_trick" : "");
  // Emptied while the cards are still on their way, so that a card played meanwhile belongs to the
  // next trick.
  playingNowCards_.clear();
  return Play(take);
}

// ---- The player's turn

base::Task<> GameView::UnlockPlayerCardMove(const std::vector<game::Card>& legalCards) {
  SetGlowTimer(true);
  // SendPlayedCard sets this when the game accepts a play, and only a new turn clears it. A second
  // tap in the same turn therefore sends nothing.
  cardWasPlayed_ = false;
  allowedCards_ = ViewsOf(legalCards);
  auto& hand = *hands[south];
  hand.UnlockCardsClicks(allowedCards_);
  const auto shaded = Play(hand.EnableCardsHighlighting(allowedCards_, configs_.shadowAnimation));
  // Where every card may be played, none has to stand out.
  const auto raised = allowedCards_.size() < hand.Cards().size() ? allowedCards_ : CardList();
  // With 3 legal cards of 13 those three are raised; with 13 of 13 the list is empty and the hand
  // is merely spread.
  const auto spread = Play(hand.UpdateCardsPositionsWithPriority(raised, configs_.handRebuildAnimConfig));
  if (!allowedCards_.empty()) around_.soundManager->PlaySoundEffect(cardsHighlightingSoundEffect);
  return base::WhenAll(shaded, spread);
}

void GameView::LockPlayerCardMove() {
  EndTurn();
  Detach(Play(hands[south]->UpdateCardsPositionsAnimated(configs_.handRebuildAnimConfig)));
}

// All but closing the hand.
void GameView::EndTurn() {
  // From the end of the first turn on, the tooltip for a refused spade names the suit to play
  // instead.
  firstTrickMove_ = false;
  // With no legal cards left, a card that is still being dragged goes back to the hand when it is
  // dropped.
  allowedCards_.clear();
  hands[south]->LockCards(true);
  Detach(Play(hands[south]->DisableCardsHighlighting(configs_.shadowAnimation)));
}

base::Task<> GameView::ShowThisPlayerHint(game::Card card) {
  // One hint at a time. The member is kept so that a press, a play or a tram can stop it later.
  KillAnimation(hintAnimation_, true);
  auto& view = ViewOf(card);
  hintAnimation_ = std::make_shared<CardHintAnimation>(view, configs_.cardHintAnimationConfig, *around_.soundManager);
  TriggerOnStart(*hintAnimation_, "hint_animation");
  return PlayOnCard(view, hintAnimation_);
}

void GameView::CardPressed(CardView& card) {
  // Cards that can't be played get no answer here; CardClicked is where they are refused.
  if (!Contains(allowedCards_, card)) return;
  sorting_->BringFrontOnLayer(card, SortingLayer::Input, Sorting::CardStackSortingOrderStep);
  SetGlowTimer(false);
  KillAnimation(dragGlowShowAnimation_, true);
  KillAnimation(dragGlowAnimation_, true);
  dragGlowAnimation_ = std::make_shared<DragGlowAnimation>(*dragGlow, configs_.dragGlowAnimationConfig);
  Detach(Play(dragGlowAnimation_));
  // Taking the hinted card itself stops the hint where it is, while taking another card lets it
  // jump to its end.
  if (hintAnimation_) KillAnimation(hintAnimation_, hintAnimation_->Card() != &card);
}

// The turn may have ended while the card was held.
void GameView::CardDropped(CardView& card) {
  // Depth is left out of the distance below, as a dragged card and the playing area need not be
  // equally far from the camera.
  const auto way = card.Object().WorldPosition() - playingAreas[south]->Object().WorldPosition();
  if (!Contains(allowedCards_, card) || Length(way.XY()) > dragMagnetRadius) return PutBack(card);
  HideGlow();
  SetGlowTimer(false);
  SendPlayedCard(card);
}

void GameView::PutBack(CardView& card) {
  HideGlow();
  SetGlowTimer(true);
  Detach(Play(hands[south]->ReturnCardToHand(card, configs_.handRebuildAnimConfig)));
}

void GameView::CardClicked(CardView& card) {
  KillGlowAnimations();
  if (Contains(allowedCards_, card)) {
    HideGlow();
    SendPlayedCard(card);
  } else {
    SetGlowTimer(true);
    RefuseCard(card);
  }
}

void GameView::SendPlayedCard(CardView& card) {
  if (cardWasPlayed_) return;
  // Send tells whether the game took the play. If it did, the card stays where it is until
  // PlayCard moves it.
  cardWasPlayed_ = controller_->Send<game::PlayAction>(game::PlayInput{models_.at(&card)});
  // A play that the game refuses leaves the turn open.
  if (!cardWasPlayed_) Detach(Play(hands[south]->ReturnCardToHand(card, configs_.handRebuildAnimConfig)));
}

void GameView::RefuseCard(CardView& card) {
  Detach(PlayOnCard(
      card, std::make_shared<CardBlockAnimation>(card, configs_.cardBlockAnimationConfig, *around_.soundManager)));
  ShowCardBlockTooltip(card);
}

void GameView::ShowCardBlockTooltip(const CardView& card) {
  auto* tooltips = around_.tooltipController;
  if (!tooltips || !defaultTooltipsEnabled_) return;
  tooltips->HideManualTooltips();
  // Spades come first because in the first turn they have a message of their own. Otherwise the
  // first legal card names the suit, and outside the player's turn there is none to name.
  if (firstTrickMove_ && models_.at(&card).suit == game::Suit::Spades)
    tooltips->ShowSpadeCardTooltip();
  else if (!allowedCards_.empty())
    tooltips->ShowWrongCardTooltip(models_.at(&*allowedCards_.front()).suit);
}

// ---- The light over the place for the player's card

void GameView::UpdateGlow(float seconds) {
  const bool canPlay = !allowedCards_.empty() && around_.cardInputHandler->IsInputEnabled();
  // Waiting starts over from 0 whenever the player can't play or the timer is suspended; time
  // gathered before that doesn't count.
  glowActivationTimer_ = glowActivationTimerSuspended_ || !canPlay ? 0 : glowActivationTimer_ + seconds;
  if (glowActivationTimer_ < glowTimerCooldown) return;
  // Reset before the check below, so if something covers the place, the next attempt comes a full
  // cooldown later and not in the next frame.
  glowActivationTimer_ = 0;
  // Nobody needs it under an advertisement.
  const auto place = engine::Engine::Current().Camera().ToScreen(dragGlow->Object().WorldPosition()).XY();
  if (!CardInputHandler::RaycastUi(place).empty()) return;
  // One reminder is enough: the timer rests until a card is put back or refused, or a new turn
  // begins.
  SetGlowTimer(false);
  dragGlowShowAnimation_ = FadeGlow(1);
  around_.soundManager->PlaySoundEffect(configs_.dragGlowAnimationConfig.reminderSound);
}

std::shared_ptr<ui::TweenAnimation> GameView::FadeGlow(float alpha) {
  const auto fade = std::make_shared<ui::TweenAnimation>();
  fade->Sequence().Append(FadeTo(*dragGlow, alpha, configs_.dragGlowAnimationConfig.fadeDuration));
  // The fade runs on its own; callers keep the returned animation only to be able to kill it.
  Detach(Play(fade));
  return fade;
}

void GameView::HideGlow() {
  // A fade that is still running would work against the new one on the same alpha.
  KillGlowAnimations();
  dragGlowHideAnimation_ = FadeGlow(0);
}

void GameView::KillGlowAnimations() {
  KillAnimation(dragGlowShowAnimation_, true);
  KillAnimation(dragGlowAnimation_, true);
  KillAnimation(dragGlowHideAnimation_, true);
}

// ---- The rest

void GameView::MoveHandCardsToLayer(int seat, SortingLayer layer) {
  hands.at(std::size_t(seat))->BringFrontOnLayer(layer, 0);
}

base::Task<> GameView::TramUsed(base::CancellationToken token) {
  EndTurn();
  HideGlow();
  if (!playingNowCards_.empty()) {
    co_await ReturnTableCardsToHands();
    // The table may have gone while the cards flew back.
    if (token.IsCancelled() || !IsAlive()) co_return;
    playingNowCards_.clear();
  }
  for (const auto& [model, card] : cards_) card->DisableHintGlow();
  if (hintAnimation_) hintAnimation_->Kill(true);
  // Must come before the lists are read below, since it is what fills the autocomplete areas.
  MoveHandsToAutocompleteAreas();

  std::array<CardList, 4> cards;
  for (std::size_t seat = 0; seat < cards.size(); ++seat) cards[seat] = autocompleteAreas[seat]->Cards();
  co_await Play(std::make_shared<TramAnimation>(configs_.tramConfig, *around_.soundManager, cards,
                                                tramOutAnchor->Object().WorldPosition(), around_.gameScreenElements));
}

// It is the player's turn, so the last card came from the seat before.
base::Task<> GameView::ReturnTableCardsToHands() {
  std::size_t seat = hands.size();
  // Goes backwards through cards and seats alike: with two cards on the table and four seats, the
  // last one returns to seat 3 and the first to seat 2. It stops at seat 0 at the latest.
  for (std::size_t i = playingNowCards_.size(); i-- > 0 && seat > 0;) hands[--seat]->AddCard(*playingNowCards_[i]);
  std::vector<base::Task<>> rebuilt;
  for (const auto& hand : hands)
    rebuilt.push_back(Play(hand->UpdateCardsPositionsAnimated(configs_.handRebuildAnimConfig)));
  return base::WhenAll(std::move(rebuilt));
}

// As seen by the player, nothing moves yet.
void GameView::MoveHandsToAutocompleteAreas() {
  struct Place {
    CardRef card;
    engine::Vector3 position, rotation;
  };
  std::vector<Place> places;
  for (std::size_t seat = 0; seat < hands.size(); ++seat) {
    auto& hand = *hands[seat];
    auto& area = *autocompleteAreas[seat];
    hand.LockCards(true);
    // Places are noted in world space before the cards change parents, because that changes where
    // they stand.
    for (const auto& card : hand.Cards())
      places.push_back({card, card->Object().WorldPosition(), card->Object().WorldRotation()});
    area.AddCards(hand.Clear());
    area.UpdateCardsPositionsImmediate();
    // The spacers work out their distance from these bounds, so they must fit the new contents
    // before RecalculateSpacers runs.
    area.UpdateBounds();
    area.DisableCardsHighlightingInstant();
    hand.UpdateBounds();
  }
  RecalculateSpacers();
  // Only now, as moving the areas carried their cards along. Restored any earlier, the cards would
  // be shifted again, and TramAnimation would start from the wrong places.
  for (const auto& place : places) {
    place.card->Object().SetWorldPosition(place.position);
    place.card->Object().SetWorldRotation(place.rotation);
  }
}

}  // namespace table
