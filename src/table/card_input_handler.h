#pragma once
#include <vector>

#include "base/event.h"
#include "engine/ui/pointer.h"
#include "table/card_view.h"

namespace table {

// Lets the player's finger press, tap, drag and drop cards. Whatever else takes touches at that place comes first: the
// table's buttons, popups, and what lies over the whole game.
class CardInputHandler {
 public:
  // Cards are hit where their colliders are on `layerMask`.
  explicit CardInputHandler(unsigned layerMask = ~0u) : layerMask_(layerMask) {}

  // Once a frame.
  void Update();
  // A press that is under way stays as it is until input is enabled again.
  void DisableInput() { inputDisabled_ = true; }
  void EnableInput() { inputDisabled_ = false; }
  bool IsInputEnabled() const { return !inputDisabled_; }
  // A card that has gone was never pressed.
  bool DragIsActive() const { return clickedCard_ && !clickedCard_->Object().IsBeingDestroyed(); }

  CardView* RaycastClickAt(engine::Vector2 screenPoint) const;
  static std::vector<engine::TouchHit> RaycastUi(engine::Vector2 screenPoint);

  base::Event<CardView&> cardClickDown;
  base::Event<CardView&> cardClicked;  // a tap
  base::Event<CardView&> cardDragged;
  base::Event<CardView&> cardClickUp;   // a drop
  base::Event<CardView&> cardReturned;  // the window was left with the card in hand
  base::Event<> onClick;                // every release
  base::Event<> onDismiss;              // a release over no interface

 private:
  void OnTouchBegin(engine::Vector2 point);
  void OnTouchMoved(engine::Vector2 point);
  void OnTouchUp(engine::Vector2 point);
  void OnTouchCancelled();
  void ReleaseCard();
  void Grip(engine::Vector2 point);
  bool HasMoved() const;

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
