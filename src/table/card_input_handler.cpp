#include "table/card_input_handler.h"

#include <utility>

#include "engine/engine.h"
#include "engine/ui/interface.h"

namespace table {

using engine::Engine;
using engine::TouchPhase;
using engine::Vector2;

namespace {

// A finger that moves a card no further than this taps it. The square of a length, in units of the world.
constexpr float tapReach = 0.005f;

float DragThreshold() { return Engine::Current().Interface().Pointer().dragThreshold; }

}  // namespace

void CardInputHandler::Update() {
  if (inputDisabled_) return;
  const auto& input = Engine::Current().Input();
  if (input.Touches().empty()) {
    if (DragIsActive()) OnTouchUp(input.Pointer());
    return;
  }
  const auto& touch = input.Touches().front();
  if (touch.phase == TouchPhase::Began) OnTouchBegin(touch.position);
  // A quick finger moves and leaves within one frame.
  if (touch.phase == TouchPhase::Moved || touch.phase == TouchPhase::Ended) OnTouchMoved(touch.position);
  if (touch.phase == TouchPhase::Ended) OnTouchUp(input.Pointer());
  if (touch.phase == TouchPhase::Cancelled) OnTouchCancelled();
}

void CardInputHandler::OnTouchBegin(Vector2 point) {
  auto* card = RaycastClickAt(point);
  if (card && (card->CardLocked() || Engine::Current().Interface().Pointer().IsStray())) card = nullptr;
  clickedCard_ = card;
  if (!card) return;
  isDragging_ = false;
  pressPoint_ = point;
  cardClickDown(*card);
}

// From here on the card keeps its place below the finger: the one it had where the drag began. A quick finger has come
// much further within a frame.
void CardInputHandler::Grip(Vector2 point) {
  const auto& camera = Engine::Current().Camera();
  const auto position = clickedCard_->Object().WorldPosition();
  const auto start = pressPoint_ + (point - pressPoint_) * (DragThreshold() / Distance(point, pressPoint_));
  depth_ = camera.ToScreen(position).z;
  offset_ = position - camera.ToWorld({start, depth_});
  startDraggingPosition_ = position.XY();
  isDragging_ = true;
  clickedCard_->SetHeld(true);
}

void CardInputHandler::OnTouchMoved(Vector2 point) {
  if (!DragIsActive() || clickedCard_->CardDragLocked()) return;
  // No finger taps without moving a little.
  if (!isDragging_ && Distance(point, pressPoint_) < DragThreshold()) return;
  if (!isDragging_) Grip(point);
  const auto card = clickedCard_;
  if (HasMoved()) cardDragged(*card);
  if (card) card->Object().SetWorldPosition(Engine::Current().Camera().ToWorld({point, depth_}) + offset_);
}

void CardInputHandler::OnTouchUp(Vector2 point) {
  onClick();
  if (RaycastUi(point).empty()) onDismiss();
  if (DragIsActive()) ReleaseCard();
  clickedCard_ = nullptr;
}

// Neither a tap nor a drop: nobody has let go.
void CardInputHandler::OnTouchCancelled() {
  if (DragIsActive()) {
    if (isDragging_) clickedCard_->SetHeld(false);
    // A blocked one has never left its place.
    if (isDragging_ || !clickedCard_->CardDragLocked()) cardReturned(*clickedCard_);
  }
  clickedCard_ = nullptr;
}

void CardInputHandler::ReleaseCard() {
  const auto card = clickedCard_;
  if (isDragging_) card->SetHeld(false);
  if (isDragging_ && HasMoved()) {
    // Whoever takes the card from here turns it too.
    cardClickUp(*card);
  } else if (!card->CardLocked()) {
    cardClicked(*card);
    if (card) card->TurnFaceUp();
  }
}

bool CardInputHandler::HasMoved() const {
  const auto way = clickedCard_->Object().WorldPosition().XY() - startDraggingPosition_;
  return Dot(way, way) >= tapReach;
}

CardView* CardInputHandler::RaycastClickAt(Vector2 screenPoint) const {
  if (!RaycastUi(screenPoint).empty()) return nullptr;
  auto& engine = Engine::Current();
  CardView* top = nullptr;
  for (const auto& hit : CastRay(engine.Scene(), engine.Camera().RayThrough(screenPoint), layerMask_)) {
    auto* card = hit.collider->Object().Find<CardView>();
    if (card && (!top || card->group->sorting > top->group->sorting)) top = card;
  }
  return top;
}

std::vector<engine::TouchHit> CardInputHandler::RaycastUi(Vector2 screenPoint) {
  return Engine::Current().Interface().Pointer().HitsAt(screenPoint);
}

}  // namespace table
