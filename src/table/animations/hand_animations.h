#pragma once
#include <array>
#include <memory>

#include "table/animations/card_animations.h"
#include "table/cards_spacer.h"
#include "table/the_rest_are_mine.h"

namespace table {

// A hand keeps this list up to date; its animations read it when they start.
using CardListPtr = std::shared_ptr<CardList>;

// Lets the cards of a hand glide to their places after the hand has changed. A card that is held or has left the hand
// stays out of it.
class HandRebuildAnimation : public ui::TweenAnimation {
 public:
  HandRebuildAnimation(SortingPtr sorting, CardListPtr cards, CardsSpacer& cardsSpacer,
                       const HandRebuildAnimConfig& config);
  // The priority cards stand out.
  HandRebuildAnimation(SortingPtr sorting, CardListPtr cards, CardList priorityCards, CardsSpacer& cardsSpacer,
                       const HandRebuildAnimConfig& config);
  // One card comes back from elsewhere, above the others.
  HandRebuildAnimation(SortingPtr sorting, CardView& returningCard, CardListPtr cards, CardsSpacer& cardsSpacer,
                       const HandRebuildAnimConfig& config);
};

// One player takes all that is left: the other hands turn face up, the player's rises, a banner says so, and everything
// flies away in a random order.
class TramAnimation : public ui::TweenAnimation {
 public:
  // The cards by seat, in the areas that show them; `exit` is a place in the world.
  TramAnimation(const TramAnimationConfig& config, device::ISoundManager& sounds, const std::array<CardList, 4>& cards,
                engine::Vector3 exit, const TheRestAreMine& banner);
};

}  // namespace table
