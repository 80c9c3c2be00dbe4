#pragma once
#include <vector>

#include "table/card_view.h"

namespace table {

// Lays out the cards of a hand: each gets a slot, and the cards lie at the origins of their slots. It never moves the
// cards themselves; lengths are in units of the world.
class CardsSpacer : public engine::Component {
 public:
  // Nothing for an empty hand, whose old slots stay.
  void ArrangeCards(const CardList& cards);
  // So that some cards stand out. Every later layout does so too, until that is switched off.
  void ArrangeCardsWithPriority(const CardList& cards, const CardList& priorityCards);
  void DisablePriority() { priorityEnabled_ = false; }
  // Around the whole hand, from the spacer's position.
  virtual engine::Box GetBounds(const CardList& cards) const = 0;

 protected:
  // Where a slot is, from the spacer.
  struct Slot {
    engine::Vector3 position;
    float degrees = 0;
  };
  // One for each card; `isPriority` says which stand out.
  virtual std::vector<Slot> Slots(const std::vector<bool>& isPriority) const = 0;

 private:
  engine::Ref<engine::SceneObject> baseContainer_;  // of all slots
  CardList priorityCards_;
  bool priorityEnabled_ = false;
};
BOOST_DESCRIBE_STRUCT(CardsSpacer, (engine::Component), ())

// A fan: the cards stand on a circle whose centre lies below the spacer.
class ArcCardsSpacer : public CardsSpacer {
 public:
  static constexpr int HalfHandCardsCount = 6;

  float gap = 5;          // degrees
  float priorityGap = 5;  // of the cards that stand out
  float priorityRaise = 0;
  float arcRadius = 20;
  float minCardRotation = 1;
  float decreaseGapStep = 0.01f;

  engine::Box GetBounds(const CardList& cards) const override;

 protected:
  std::vector<Slot> Slots(const std::vector<bool>& isPriority) const override;

 private:
  struct Gaps {
    float normal, priority;
    float half;  // of the fan's whole angle
  };
  Gaps FittingGaps(const std::vector<bool>& isPriority) const;
};
BOOST_DESCRIBE_STRUCT(ArcCardsSpacer, (CardsSpacer),
                      (gap, priorityGap, priorityRaise, arcRadius, minCardRotation, decreaseGapStep))

enum class HandOrientation { Horizontal, ReverseHorizontal, Vertical };
BOOST_DESCRIBE_ENUM(HandOrientation, Horizontal, ReverseHorizontal, Vertical)

// A straight row around the spacer.
class LinearCardsSpacer : public CardsSpacer {
 public:
  float gap = 1;
  HandOrientation orientation = HandOrientation::Horizontal;

  engine::Box GetBounds(const CardList& cards) const override;

 protected:
  std::vector<Slot> Slots(const std::vector<bool>& isPriority) const override;
};
BOOST_DESCRIBE_STRUCT(LinearCardsSpacer, (CardsSpacer), (gap, orientation))

}  // namespace table
