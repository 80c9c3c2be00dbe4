#pragma once
#include <vector>

#include "base/event.h"
#include "engine/ui/pointer.h"
#include "table/card_view.h"

namespace table {

// Lets the player's finger press, tap, drag and drop cards. The interface in front of them comes first.
class CardInputHandler {
 public:
  // What lies in `interface` keeps touches from the cards; cards are hit where their colliders are on `layerMask`.
  explicit CardInputHandler(engine::Ref<engine::SceneObject> interface = {}, unsigned layerMask = ~0u)
      : interface_(std::move(interface)), layerMask_(layerMask) {}

  // Once a frame.
  void Update();
  // A press that is under way stays as it is until input is enabled again.
  void DisableInput() { inputDisabled_ = true; }
  void EnableInput() { inputDisabled_ = false; }
  bool IsInputEnabled() const { return !inputDisabled_; }
  // A card that has gone was never pressed.
  bool DragIsActive() const { return clickedCard_ && !clickedCard_->Object().IsBeingDestroyed(); }

  CardView* RaycastClickAt(engine::Vector2 screenPoint) const;
  std::vector<engine::TouchHit> RaycastUi(engine::Vector2 screenPoint) const;

  base::Event<CardView&> cardClickDown;
  base::Event<CardView&> cardClicked;  // a tap
  base::Event<CardView&> cardDragged;
  base::Event<CardView&> cardClickUp;  // a drop
  base::Event<> onClick;               // every release
  base::Event<> onDismiss;             // a release over no interface

 private:
  void OnTouchBegin(engine::Vector2 point);
  void OnTouchMoved(engine::Vector2 point);
  void OnTouchUp(engine::Vector2 point);
  void ReleaseCard();
  void Grip(engine::Vector2 point);
  bool HasMoved() const;

  engine::Ref<engine::SceneObject> interface_;
  unsigned layerMask_;
  bool inputDisabled_ = false;
  CardRef clickedCard_;
  float depth_ = 0;  // of the pressed card
  bool isDragging_ = false;
  engine::Vector2 pressPoint_;
  engine::Vector2 startDraggingPosition_;
  engine::Vector3 offset_;  // of the card from the finger
};

}  // namespace table
