/*
 * Moves a content behind a window and keeps scrollbars in step with it. Pointer and wheel events
 * shift the content's anchored position; LateUpdate then measures the speed of a drag, or lets the
 * content coast and spring back, and tells the bars and the scrolled event where it stands.
 * NormalizedPosition and WayBack work from the content's present place, so that place is the state
 * these paths share. A pulled bar reports through changed, while the view sets its bars with Show,
 * which raises no event, so the two don't call each other in circles.
 */
#include "engine/ui/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/engine.h"

namespace engine {

// ---- The bar

void Scrollbar::Show(float newValue, float newSize) {
  value = std::clamp(newValue, 0.f, 1.f);
  size = std::clamp(newSize, 0.05f, 1.f);
  if (!handle) return;
  handle->SetActive(size < 0.999f);  // nothing to scroll
  auto rect = handle->RectInParent();
  // The handle covers a share of the track and has only the rest to move in: with size 0.25 and
  // value 0.5 it spans 0.375 to 0.625.
  const float from = value * (1 - size);
  (isVertical ? rect.anchorMin.y : rect.anchorMin.x) = from;
  (isVertical ? rect.anchorMax.y : rect.anchorMax.x) = from + size;
  handle->SetRectInParent(rect);
}

void Scrollbar::SetValue(float wanted) {
  const float before = value;
  Show(wanted, size);
  if (value != before) changed(value);
}

float Scrollbar::PlaceOf(const PointerEvent& event) const {
  const auto& track = handle ? *handle->Parent() : Object();
  const auto area = track.Area();
  const auto point = (PointIn(track, event.position) - area.Min()) / area.Size();
  return isVertical ? point.y : point.x;
}

void Scrollbar::PointerPressed(const PointerEvent& event) {
  Selectable::PointerPressed(event);
  // Beside the handle, its middle jumps to the finger.
  grip_ = PlaceOf(event) - value * (1 - size);
  // The grip is the finger's distance from the handle's start, in shares of the track. With size
  // 0.2 and value 0.5 the handle spans 0.4 to 0.6: a press at 0.45 grips at 0.05 and changes
  // nothing, one at 0.9 grips at 0.1 and gives (0.9 - 0.1) / 0.8 = 1.
  if (grip_ < 0 || grip_ > size) grip_ = size / 2;
  Dragged(event);
}

void Scrollbar::Dragged(const PointerEvent& event) {
  // A full size leaves no way to go and would divide by zero.
  if (IsInteractable() && size < 1) SetValue((PlaceOf(event) - grip_) / (1 - size));
}

// ---- The window

void ScrollView::Start() {
  if (horizontalBar)
    horizontalMoved_ = horizontalBar->changed.Subscribe(
        [this](float place) { SetNormalizedPosition({place, NormalizedPosition().y}); });
  if (verticalBar) verticalMoved_ = verticalBar->changed.Subscribe([this](float place) { SetVerticalPosition(place); });
}

void ScrollView::Disabled() {
  isDragging_ = false;
  speed_ = {};
}

Rect ScrollView::ContentInWindow() const {
  const auto area = content->Area();
  const auto scale = content->Scale().XY();
  const auto corner = content->Position().XY() + area.Min() * scale;
  return {corner.x, corner.y, area.width * scale.x, area.height * scale.y};
}

// In a window from 0 to 100, a content from -150 to 50 gives 50, as its right end falls short by
// that much.
Vector2 ScrollView::WayBack() const {
  const auto window = Object().Area(), held = ContentInWindow();
  // Shorter than its window, a content stays at the left and at the top.
  const float right = window.x - held.x, left = window.Max().x - held.Max().x;
  const float down = window.Max().y - held.Max().y, up = window.y - held.y;
  return Allowed({right < 0 || held.width <= window.width ? right : std::max(0.f, left),
                  down > 0 || held.height <= window.height ? down : std::min(0.f, up)});
}

Vector2 ScrollView::NormalizedPosition() const {
  if (!content) return {0, 1};
  const auto window = Object().Area(), held = ContentInWindow();
  const auto hidden = held.Size() - window.Size();
  return {hidden.x > 0.01f ? (window.x - held.x) / hidden.x : 0, hidden.y > 0.01f ? (window.y - held.y) / hidden.y : 1};
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
  if (!content) return;
  speed_ = {};
  const auto window = Object().Area(), held = ContentInWindow();
  const auto hidden = held.Size() - window.Size();
  const auto corner = window.Min() - Vector2{std::max(0.f, hidden.x), std::max(0.f, hidden.y)} * position;
  MoveContent(corner - held.Min());
  // On an axis where the content fits, it was put at the window's lower left corner above; WayBack
  // lifts it to the top.
  if (const auto back = WayBack(); hidden.x <= 0 || hidden.y <= 0)
    MoveContent({hidden.x <= 0 ? back.x : 0, hidden.y <= 0 ? back.y : 0});
}

void ScrollView::MoveContent(Vector2 way) {
  way = Allowed(way);
  if (way != Vector2()) content->SetAnchoredPosition(content->AnchoredPosition() + way);
}

void ScrollView::PointerPressed(const PointerEvent&) { speed_ = {}; }

void ScrollView::DragBegan(const PointerEvent& event) {
  if (!content) return;
  isDragging_ = true;
  grip_ = PointIn(Object(), event.position);
  start_ = before_ = content->AnchoredPosition();
  speed_ = {};
}

void ScrollView::Dragged(const PointerEvent& event) {
  if (!isDragging_ || !content) return;
  const auto way = Allowed(PointIn(Object(), event.position) - grip_);
  // Counted from the start of the drag, not from the last event, so the resistance below applies
  // to the whole pull and doesn't add up.
  MoveContent(start_ + way - content->AnchoredPosition());
  const auto back = WayBack();
  if (back == Vector2()) return;
  // The further it is pulled, the less it follows.
  const auto window = Object().Size();
  auto held = [&](float beyond, float length) {
    const float pulled = std::abs(beyond);
    // Pulled 100 beyond the end of a window of 550, the content shows 50; however far it is
    // pulled, it shows less than the window's length.
    const float seen = elasticSeconds > 0 ? (1 - 1 / (pulled * 0.55f / length + 1)) * length : 0;
    return beyond - std::copysign(seen, beyond);
  };
  MoveContent({back.x != 0 ? held(back.x, window.x) : 0, back.y != 0 ? held(back.y, window.y) : 0});
}

void ScrollView::DragEnded(const PointerEvent&) { isDragging_ = false; }

void ScrollView::WheelTurned(const PointerEvent& event) {
  if (!content) return;
  speed_ = {};
  MoveContent(isVertical ? Vector2{0, -event.wheel * wheelStep} : Vector2{event.wheel * wheelStep, 0});
  MoveContent(WayBack());
}

void ScrollView::LateUpdate() {
  if (!content) return;
  const float seconds = float(Engine::Current().Time().delta);
  if (seconds > 0) {
    if (isDragging_) {
      // Smoothed, as a finger often rests for a frame before it leaves.
      const auto now = (content->AnchoredPosition() - before_) / seconds;
      speed_ = Lerp(speed_, now, std::min(1.f, seconds * 10));
      before_ = content->AnchoredPosition();
    } else {
      Coast(seconds);
    }
  }
  ShowBars();
}

void ScrollView::Coast(float seconds) {
  const auto back = WayBack();
  if (speed_ == Vector2() && back == Vector2()) return;
  auto step = [&](float& speed, float way) {
    if (way != 0) {
      speed = 0;
      // The exponential share makes the way back independent of the frame rate: after
      // elasticSeconds about 63 percent is done. The last half unit is taken at once, as shares
      // alone would only creep towards the end.
      const float share = elasticSeconds > 0 ? 1 - std::exp(-seconds / elasticSeconds) : 1;
      return std::abs(way) < 0.5f ? way : way * share;
    }
    speed *= std::pow(deceleration, seconds);
    if (std::abs(speed) < 10) speed = 0;
    return speed * seconds;
  };
  const Vector2 way{step(speed_.x, back.x), step(speed_.y, back.y)};
  MoveContent(way);
}

void ScrollView::ShowBars() {
  const auto place = NormalizedPosition();
  const auto window = Object().Size(), held = ContentInWindow().Size();
  if (horizontalBar) horizontalBar->Show(place.x, held.x > 0 ? window.x / held.x : 1);
  if (verticalBar) verticalBar->Show(place.y, held.y > 0 ? window.y / held.y : 1);
  if (std::exchange(reported_, place) != place) scrolled(place);
}

}  // namespace engine
