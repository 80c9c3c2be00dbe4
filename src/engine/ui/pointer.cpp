/*
 * Turns the touches of a frame into calls on the components that listen. Dispatch follows one
 * finger: Press finds the listeners by climbing from the topmost hit, Move may hand the finger
 * over to a drag, and Release settles the click and ends the rest. They share event_, which Send
 * passes to the handlers, so it has to be filled in before anything is sent.
 */
#include "engine/ui/pointer.h"

#include <algorithm>
#include <ranges>

#include "base/attempt.h"
#include "engine/engine.h"
#include "engine/ui/canvas.h"

namespace engine {

namespace {

constexpr double longestDoubleTap = 0.3;  // seconds

template <class Handler>
bool Listens(const SceneObject& object) {
  return std::ranges::any_of(object.Components(), [](const auto& component) {
    return component->IsRunning() && dynamic_cast<Handler*>(component.get());
  });
}

template <class Handler>
SceneObject* ListenerFrom(SceneObject* object) {
  while (object && !Listens<Handler>(*object)) object = object->Parent();
  return object;
}

}  // namespace

Vector2 PointIn(const SceneObject& object, Vector2 screenPoint) {
  const auto ray = Engine::Current().Camera().RayThrough(screenPoint);
  const auto toObject = object.ToWorld().Inverse();
  const auto origin = toObject.Point(ray.origin), direction = toObject.Direction(ray.direction);
  // Solves for z = 0 in the object's space: from z = 10 with a direction of z = -2 the ray goes 5
  // directions forward. A ray parallel to the plane never meets it, so its origin is used.
  return direction.z == 0 ? origin.XY() : (origin - direction * (origin.z / direction.z)).XY();
}

std::vector<TouchHit> PointerDispatcher::HitsAt(Vector2 screenPoint) const {
  std::vector<TouchHit> hits;
  // Drawing goes from back to front, so the reverse puts the topmost hit first, where TopAt takes
  // it.
  for (auto* drawable : engine_.Order().BackToFront() | std::views::reverse)
    if (auto* canvas = dynamic_cast<Canvas*>(drawable)) canvas->AddHits(screenPoint, hits);
  return hits;
}

SceneObject* PointerDispatcher::TopAt(Vector2 screenPoint) const {
  const auto hits = HitsAt(screenPoint);
  return hits.empty() ? nullptr : &hits.front().graphic->Object();
}

// An error in a handler is that handler's own: all others still hear of the event.
template <class Handler>
void PointerDispatcher::Send(const Target& target, void (Handler::*call)(const PointerEvent&)) const {
  if (!target) return;
  // Collected before any call, because a handler may add or remove components while the loop would
  // still be walking over them.
  std::vector<Ref<Component>> listeners;
  for (const auto& component : target->Components())
    if (component->IsRunning() && dynamic_cast<Handler*>(component.get())) listeners.emplace_back(*component);
  for (const auto& listener : listeners) {
    // An earlier handler may have removed or stopped this one.
    if (!listener || !listener->IsRunning()) continue;
    const auto memory = listener.Keep();
    base::Attempt([&] { return memory->Object().Path(); }, [&] { (dynamic_cast<Handler&>(*memory).*call)(event_); });
  }
}

void PointerDispatcher::Dispatch() {
  if (engine_.Input().Wheel() != 0) TurnWheel();
  // A copy: a handler may feed the input.
  const auto touches = engine_.Input().Touches();
  if (touches.empty()) return;
  const auto& touch = touches.front();
  if (touch.phase == TouchPhase::Began) return Press(touch);
  // After a release finger_ is empty and equals no finger, so nothing more is followed until the
  // next touch begins.
  if (finger_ != touch.finger) return;
  // Has to come before the old position is overwritten.
  event_.moved = touch.position - event_.position;
  event_.position = touch.position;
  // A quick finger moves and leaves within one frame.
  if (touch.phase != TouchPhase::Cancelled) Move();
  if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) Release(touch);
}

void PointerDispatcher::Press(const Touch& touch) {
  finger_ = touch.finger;
  event_ = {touch.position, touch.position, {}};
  isDragging_ = false;
  auto* hit = TopAt(touch.position);
  pressed_ = ListenerFrom<IPressHandler>(hit);
  clickable_ = ListenerFrom<IClickHandler>(hit);
  dragged_ = ListenerFrom<IDragHandler>(hit);
  // Needs the new clickable_ and event_, so it comes after them. A stray press loses its press and
  // click but can still drag.
  isStray_ = IsMeantForLastClick();
  if (isStray_) pressed_ = clickable_ = nullptr;
  SetOver(hit);
  Send(pressed_, &IPressHandler::PointerPressed);
}

bool PointerDispatcher::IsMeantForLastClick() const {
  const auto& [target, position, time] = lastClick_;
  const bool isSame = clickable_ && clickable_ == target;
  // With a threshold of 20, a tap less than 40 units away and within 0.3 seconds of the last click
  // is stray if it meets another target. The same target again is an ordinary second click.
  return !isSame && Distance(event_.position, position) < 2 * dragThreshold &&
         engine_.Time().unscaledTime < time + longestDoubleTap;
}

void PointerDispatcher::Move() {
  if (event_.moved == Vector2{}) return;
  SetOver(TopAt(event_.position));
  if (!isDragging_ && dragged_ && Distance(event_.position, event_.pressPosition) >= dragThreshold) {
    isDragging_ = true;
    // A list that is pulled takes the finger from the button that it began on, and a long text from its field.
    if (!(pressed_ == dragged_)) Send(std::exchange(pressed_, nullptr), &IPressHandler::PointerReleased);
    if (!(clickable_ == dragged_)) clickable_ = nullptr;
    Send(dragged_, &IDragHandler::DragBegan);
  }
  if (isDragging_) Send(dragged_, &IDragHandler::Dragged);
}

void PointerDispatcher::Release(const Touch& touch) {
  const bool isCancelled = touch.phase == TouchPhase::Cancelled;
  // The finger must still be over the listener it pressed. This is decided before any handler
  // runs, since a release may change what lies there.
  const bool isClick =
      !isCancelled && clickable_ && ListenerFrom<IClickHandler>(TopAt(touch.position)) == clickable_.Get();
  finger_.reset();
  Send(std::exchange(pressed_, nullptr), &IPressHandler::PointerReleased);
  if (isClick) {
    lastClick_ = {clickable_, event_.position, engine_.Time().unscaledTime};
    Send(clickable_, &IClickHandler::PointerClicked);
  }
  if (std::exchange(isDragging_, false)) Send(dragged_, &IDragHandler::DragEnded);
  clickable_ = dragged_ = nullptr;
  SetOver(nullptr);
}

void PointerDispatcher::TurnWheel() {
  // The wheel may turn while a finger is down, and that finger's press position must survive for
  // the drag threshold.
  const auto before = event_;
  const auto place = engine_.Input().Pointer();
  event_ = {place, place, {}, engine_.Input().Wheel()};
  Send(Target(ListenerFrom<IWheelHandler>(TopAt(place))), &IWheelHandler::WheelTurned);
  event_ = before;
}

void PointerDispatcher::SetOver(SceneObject* hit) {
  std::vector<Target> now;
  // Listening parents are included, so moving between two children of one parent sends that parent
  // nothing. Those left behind hear of it before those newly entered.
  for (auto* object = hit; object; object = object->Parent())
    if (Listens<IOverHandler>(*object)) now.emplace_back(*object);
  const auto before = std::exchange(over_, now);
  auto isIn = [](const auto& list, const Target& target) { return std::ranges::find(list, target) != list.end(); };
  for (const auto& target : before)
    if (!isIn(now, target)) Send(target, &IOverHandler::PointerExited);
  for (const auto& target : now)
    if (!isIn(before, target)) Send(target, &IOverHandler::PointerEntered);
}

}  // namespace engine
