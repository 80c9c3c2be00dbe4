/*
 * Puts the content of a container into a child rectangle and insets that by what the unsafe edges
 * still cover. Created makes the child if none was given, and Fit places it anew for each set of
 * edges. Without content, Fit does nothing.
 */
#include "ui/adaptation/safe_area_container.h"

#include <algorithm>

#include "base/number_format.h"

namespace ui {

void SafeAreaContainer::Created() {
  if (content) return;
  // Listed before the new child is added, or that would be told to become its own parent.
  const auto children = Object().Children();
  content = Object().AddChild("safe-area-content-container");
  content->SetRectInParent(engine::RectPlacement::Filling());
  for (const auto& child : children) child->SetParent(*content, engine::Keep::LocalPlacement);
}

void SafeAreaContainer::Fit(engine::Edges unsafe) {
  if (!content) return;
  const engine::Edges own = collapseMargins ? OwnMargins() : engine::Edges{};
  const auto margin = [](bool isExcluded, float unsafe, float own) {
    // Just what the container's own distance doesn't cover yet: unsafe 60 and own 20 give 40,
    // while own 80 gives 0.
    return std::max(isExcluded ? 0 : unsafe, own) - own;
  };
  content->SetRectInParent(engine::RectPlacement::Filling(
      {margin(excludeLeft, unsafe.left, own.left), margin(excludeTop, unsafe.top, own.top),
       margin(excludeRight, unsafe.right, own.right), margin(excludeBottom, unsafe.bottom, own.bottom)}));
}

engine::Edges SafeAreaContainer::OwnMargins() const {
  const auto* parent = Object().Parent();
  if (!parent) return {};
  const auto outside = parent->Area();
  const auto& placement = Object().RectInParent();
  const auto size = placement.SizeIn(outside);
  // The y axis points up, so the top margin is the difference of the maxima. In a parent from 0 to
  // 1000, a container 940 wide with its pivot in the middle at 500 starts at 30.
  const auto inside = engine::Rect{0, 0, size.x, size.y}.MovedBy(placement.PivotIn(outside) - placement.pivot * size);
  return {inside.x - outside.x, outside.Max().y - inside.Max().y, outside.Max().x - inside.Max().x,
          inside.y - outside.y};
}

std::string ToText(engine::Edges offset) {
  return base::FormatText("l: {0}, r: {1}, t:{2}, b: {3}", {offset.left, offset.right, offset.top, offset.bottom});
}

}  // namespace ui
