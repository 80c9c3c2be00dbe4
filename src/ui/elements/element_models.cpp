/*
 * Stores a slider's new value and tells the handler, unless the change is negligible.
 */
#include "ui/elements/element_models.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace ui::elements {

void Slider::SetValue(float value) {
  const float largest = std::max(std::abs(value), std::abs(value_));
  const float difference = std::abs(value - value_);
  // The tolerance is relative: around 1000, changes below about 0.001 are dropped.
  if (difference < std::max(1e-6f * largest, 8 * std::numeric_limits<float>::denorm_min())) return;
  value_ = value;
  if (onValueChangedHandler) onValueChangedHandler(value);
}

}  // namespace ui::elements
