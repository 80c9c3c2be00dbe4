#include "ui/adaptation/safe_area_container.h"

#include <algorithm>

namespace ui {

void SafeAreaContainer::Fit(engine::Edges unsafe) {
  if (!content) return;
  const engine::Edges own = collapseMargins ? OwnMargins() : engine::Edges{};
  const auto margin = [](bool isExcluded, float unsafe, float own) {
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
  const auto inside = engine::Rect{0, 0, size.x, size.y}.MovedBy(placement.PivotIn(outside) - placement.pivot * size);
  return {inside.x - outside.x, outside.Max().y - inside.Max().y, outside.Max().x - inside.Max().x,
          inside.y - outside.y};
}

}  // namespace ui
