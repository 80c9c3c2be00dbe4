/*
 * Lays out, locks and shades the cards of one seat. Most methods act on the list in cards_ at
 * once; those that return an animation build it and leave the start to the caller. The layout
 * animations are given sorting_ and the list's own pointer, so they work with the same cards as
 * the hand. SetSorting must come before a hand with cards is brought to the front, as sorting_
 * starts out null.
 */
#include "table/hand_view.h"

#include <algorithm>

namespace table {

void HandView::UpdateCardsPositionsImmediate() {
  // An empty hand leaves the spacer untouched.
  if (cards_->empty()) return;
  cardsSpacer->ArrangeCards(*cards_);
  MoveCardsToOrigin();
  BringFrontOnLayer(engine::SortingLayer::Scene, 0);
}

AnimationPtr HandView::UpdateCardsPositionsAnimated(const HandRebuildAnimConfig& config) {
  return std::make_shared<HandRebuildAnimation>(sorting_, cards_, *cardsSpacer, config);
}

AnimationPtr HandView::UpdateCardsPositionsWithPriority(CardList priorityCards, const HandRebuildAnimConfig& config) {
  return std::make_shared<HandRebuildAnimation>(sorting_, cards_, std::move(priorityCards), *cardsSpacer, config);
}

AnimationPtr HandView::ReturnCardToHand(CardView& returningCard, const HandRebuildAnimConfig& config) {
  return std::make_shared<HandRebuildAnimation>(sorting_, returningCard, cards_, *cardsSpacer, config);
}

void HandView::MoveCardsToOrigin() {
  for (const auto& card : *cards_) {
    card->Object().SetPosition({});
    card->SetSide(card->IsFaceUp());
  }
}

void HandView::UpdateBounds() {
  sceneSpacer->SetBounds(cards_->empty() ? engine::Box{} : cardsSpacer->GetBounds(*cards_));
}

void HandView::LockCards(bool isLocked) {
  for (const auto& card : *cards_) {
    card->SetCardLocked(isLocked);
    card->SetCardDragLocked(isLocked);
  }
}

// Two passes: all locks come off, then the drag lock returns for cards that are not allowed. With
// an empty list every card can be tapped and none dragged.
void HandView::UnlockCardsClicks(const CardList& allowed) {
  LockCards(false);
  for (const auto& card : *cards_) card->SetCardDragLocked(!Contains(allowed, *card));
}

// Each card lies one step above the one before: the third gets firstOrder plus two steps.
void HandView::BringFrontOnLayer(engine::SortingLayer layer, int firstOrder) {
  for (const auto& card : *cards_) {
    sorting_->SetSortingLayerWithOrder(*card, layer, firstOrder);
    firstOrder += Sorting::CardStackSortingOrderStep;
  }
}

AnimationPtr HandView::EnableCardsHighlighting(const CardList& highlighted, const ShadowAnimationConfig& config) {
  // A copy, since erasing from *cards_ would take the highlighted cards out of the hand.
  auto shaded = *cards_;
  std::erase_if(shaded, [&](const CardRef& card) { return Contains(highlighted, *card); });
  return std::make_shared<CardShadowEnableAnimation>(shaded, config);
}

AnimationPtr HandView::DisableCardsHighlighting(const ShadowAnimationConfig& config) {
  // This happens at the call, even if the animation is started later or not at all.
  cardsSpacer->DisablePriority();
  return std::make_shared<CardShadowDisableAnimation>(*cards_, config);
}

void HandView::DisableCardsHighlightingInstant() {
  for (const auto& card : *cards_) card->DisableShading();
}

}  // namespace table
