/*
 * Keeps a value within its bounds, shows it through the anchors of a bar and a handle, and sets it
 * from the pointer. Presses and drags both go through Follow to SetValue, which raises changed
 * only if the rounded and bounded value differs.
 */
#include "engine/ui/slider.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Slider::Enabled() {
  Selectable::Enabled();
  SetValueSilently(value);
}

float Slider::Allowed(float wanted) const {
  if (wholeNumbers) wanted = std::nearbyint(wanted);
  // Bounded after rounding, so a maximum of 2.5 turns 2.6 into 3 and then into 2.5. If the bounds
  // are crossed, the minimum wins.
  return std::max(minimum, std::min(maximum, wanted));
}

void Slider::SetValue(float wanted) {
  const float before = value;
  SetValueSilently(wanted);
  if (value != before) changed(value);
}

void Slider::SetValueSilently(float wanted) {
  value = Allowed(wanted);
  ShowValue();
}

void Slider::ShowValue() {
  const float share = Share();
  auto stretch = [&](SceneObject& object, float from) {
    auto rect = object.RectInParent();
    (isVertical ? rect.anchorMin.y : rect.anchorMin.x) = from;
    (isVertical ? rect.anchorMax.y : rect.anchorMax.x) = share;
    object.SetRectInParent(rect);
  };
  if (filled) stretch(*filled, 0);
  if (handle) stretch(*handle, share);
}

void Slider::PointerPressed(const PointerEvent& event) {
  Selectable::PointerPressed(event);
  Follow(event);
}

void Slider::Dragged(const PointerEvent& event) { Follow(event); }

void Slider::Follow(const PointerEvent& event) {
  if (!IsInteractable()) return;
  const auto& track = handle ? *handle->Parent() : Object();
  const auto area = track.Area();
  const auto point = (PointIn(track, event.position) - area.Min()) / area.Size();
  // From 0 to 10 in whole numbers, a touch at 0.34 gives 3.4 and then 3.
  SetValue(Lerp(minimum, maximum, std::clamp(isVertical ? point.y : point.x, 0.f, 1.f)));
}

}  // namespace engine
