/*
 * Turns a hand into slots, puts a container at each and makes the cards children of these
 * containers. ArrangeCards leaves the places to Slots of the derived class, which spreads them
 * along an arc or in a straight row.
 */
#include "table/cards_spacer.h"

#include <algorithm>
#include <utility>

namespace table {

using engine::Box;
using engine::Radians;
using engine::Vector3;

// ---- CardsSpacer

void CardsSpacer::ArrangeCards(const CardList& cards) {
  if (cards.empty()) return;
  std::vector<bool> isPriority;
  for (const auto& card : cards) isPriority.push_back(priorityEnabled_ && Contains(priorityCards_, *card));
  const auto slots = Slots(isPriority);
  // The old slots go only after each card has its new parent; a card still below them would be
  // destroyed with them.
  const auto old = std::exchange(baseContainer_, Object().AddChild("Base Container"));
  for (std::size_t i = 0; i < cards.size(); ++i) {
    auto& container = baseContainer_->AddChild("container_" + cards[i]->Object().Name());
    container.SetPosition(slots[i].position);
    container.SetRotation({0, 0, slots[i].degrees});
    cards[i]->SetParent(container);
  }
  if (old) old->DestroyNow();
}

void CardsSpacer::ArrangeCardsWithPriority(const CardList& cards, const CardList& priorityCards) {
  priorityCards_ = priorityCards;
  priorityEnabled_ = true;
  ArrangeCards(cards);
}

// ---- ArcCardsSpacer

std::vector<CardsSpacer::Slot> ArcCardsSpacer::Slots(const std::vector<bool>& isPriority) const {
  const auto gaps = FittingGaps(isPriority);
  std::vector<Slot> slots;
  // The fan runs from left to right: five cards with gaps of 5 start at 10 degrees and end at -10.
  float degrees = gaps.half;
  for (const bool stands : isPriority) {
    const float radius = arcRadius + (stands ? priorityRaise : 0), angle = Radians(degrees);
    // Taking off arcRadius brings the top of the circle to the spacer, so a card at 0 degrees lies
    // at the origin, or priorityRaise above it.
    slots.push_back({{-std::sin(angle) * radius, std::cos(angle) * radius - arcRadius, 0}, degrees});
    degrees -= stands ? gaps.priority : gaps.normal;
  }
  return slots;
}

// Narrower than asked for where the cards that stand out would make the fan too wide.
ArcCardsSpacer::Gaps ArcCardsSpacer::FittingGaps(const std::vector<bool>& isPriority) const {
  const auto priorityCount = float(std::ranges::count(isPriority, true));
  const float count = float(isPriority.size());
  const bool endsWithPriority = !isPriority.empty() && isPriority.back();
  Gaps gaps{gap, priorityGap, 0};
  const auto measure = [&] {
    // The gap after the last card separates nothing, so it doesn't count.
    const float last = endsWithPriority ? gaps.priority : gaps.normal;
    gaps.half = (gaps.priority * priorityCount + gaps.normal * (count - priorityCount) - last) / 2;
  };
  measure();
  if (priorityCount == 0) return gaps;
  // The defaults allow 30 degrees to each side. With gaps of 5 and 10 and three of thirteen cards
  // standing out, the last not among them, half is 37.5; each step takes off 0.06 until gaps of
  // about 3.75 and 8.75 remain.
  while (gaps.half > gap * HalfHandCardsCount && std::max(gaps.normal, gaps.priority) > minCardRotation) {
    gaps.normal = std::max(minCardRotation, gaps.normal - decreaseGapStep);
    gaps.priority = std::max(minCardRotation, gaps.priority - decreaseGapStep);
    measure();
  }
  return gaps;
}

Box ArcCardsSpacer::GetBounds(const CardList& cards) const {
  if (cards.empty()) return {};
  const auto card = cards[cards.size() / 2]->Bounds().size;
  // Reckoned from the gap and the number of cards, not from where they lie; the width is the chord
  // of that arc plus one card.
  const float halfAngle = Radians(gap * float(cards.size()) / 2);
  return {{}, {2 * arcRadius * std::sin(halfAngle) + card.x, card.y, 0}};
}

// ---- LinearCardsSpacer

std::vector<CardsSpacer::Slot> LinearCardsSpacer::Slots(const std::vector<bool>& isPriority) const {
  const Vector3 step = orientation == HandOrientation::Vertical     ? Vector3(0, gap)
                       : orientation == HandOrientation::Horizontal ? Vector3(gap, 0)
                                                                    : Vector3(-gap, 0);
  std::vector<Slot> slots;
  // Four cards give 1.5, and so steps of -1.5, -0.5, 0.5 and 1.5, evenly around the spacer.
  const float middle = float(isPriority.size() - 1) / 2;
  for (std::size_t i = 0; i < isPriority.size(); ++i) slots.push_back({step * (float(i) - middle), 0});
  return slots;
}

Box LinearCardsSpacer::GetBounds(const CardList& cards) const {
  if (cards.empty()) return {};
  // Reads where the cards are now, so the row has to be laid out first. The sign of the way is
  // dropped below because a reversed row runs to the left.
  const auto first = cards.front()->Object().WorldPosition(), last = cards.back()->Object().WorldPosition();
  const auto center = (first + last) / 2 - Object().WorldPosition();
  const auto card = cards.front()->Bounds().size;
  const auto way = last - first;
  return {{center.x, center.y, 0}, {std::abs(way.x) + card.x, std::abs(way.y) + card.y, 0}};
}

}  // namespace table
