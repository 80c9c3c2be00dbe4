#pragma once
#include <memory>
#include <utility>

#include "table/animations/animation_manager.h"
#include "table/animations/hand_animations.h"
#include "table/game_scene_spacer.h"

namespace table {

// The cards of one seat, the first one leftmost. What returns an animation doesn't start it.
class HandView : public engine::Component {
 public:
  engine::Ref<CardsSpacer> cardsSpacer;
  engine::Ref<GameSceneSpacer> sceneSpacer;

  GameSceneSpacer& SceneSpacer() const { return *sceneSpacer; }
  const CardList& Cards() const { return *cards_; }
  void SetSorting(SortingPtr sorting) { sorting_ = std::move(sorting); }
  const engine::Ref<engine::SceneObject>& AlignTo() const { return sceneSpacer->AlignTo(); }
  void SetAlignTo(engine::Ref<engine::SceneObject> rect) { sceneSpacer->SetAlignTo(std::move(rect)); }

  // In place of those that it has.
  void AddCards(CardList cards) { *cards_ = std::move(cards); }
  void AddCard(CardView& card) { cards_->emplace_back(card); }
  void TakeCard(CardView& card) { std::erase(*cards_, CardRef(card)); }
  CardList Clear() { return std::exchange(*cards_, {}); }

  void UpdateCardsPositionsImmediate();
  AnimationPtr UpdateCardsPositionsAnimated(const HandRebuildAnimConfig& config);
  AnimationPtr UpdateCardsPositionsWithPriority(CardList priorityCards, const HandRebuildAnimConfig& config);
  AnimationPtr ReturnCardToHand(CardView& returningCard, const HandRebuildAnimConfig& config);
  // Each into the middle of its slot.
  void MoveCardsToOrigin();
  // So that the spacer knows how much room the cards take.
  void UpdateBounds();

  void LockCards(bool isLocked);
  // All can be tapped, the allowed ones dragged too.
  void UnlockCardsClicks(const CardList& allowed);
  void BringFrontOnLayer(engine::SortingLayer layer, int firstOrder);

  // Shades all others.
  AnimationPtr EnableCardsHighlighting(const CardList& highlighted, const ShadowAnimationConfig& config);
  AnimationPtr DisableCardsHighlighting(const ShadowAnimationConfig& config);
  void DisableCardsHighlightingInstant();

 private:
  CardListPtr cards_ = std::make_shared<CardList>();
  SortingPtr sorting_;
};
BOOST_DESCRIBE_STRUCT(HandView, (engine::Component), (cardsSpacer, sceneSpacer))

}  // namespace table
