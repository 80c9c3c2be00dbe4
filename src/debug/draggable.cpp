/*
 * Moves an object along with the pointer and holds it within its parent's area.
 */
#include "debug/draggable.h"

#include <algorithm>

namespace debug {

void Draggable::Dragged(const engine::PointerEvent& event) {
  const auto& room = *Object().Parent();
  const auto place = Object().Position().XY(), margin = Object().Size() / 2;
  const auto wanted = place + PointIn(room, event.position) - PointIn(room, event.position - event.moved);
  const auto least = room.Area().Min() + margin, most = room.Area().Max() - margin;
  // For an object larger than its parent, most is below least, which std::clamp doesn't allow; the
  // upper bound is then raised to least.
  const engine::Vector2 allowed{std::clamp(wanted.x, least.x, std::max(least.x, most.x)),
                                std::clamp(wanted.y, least.y, std::max(least.y, most.y))};
  Object().SetAnchoredPosition(Object().AnchoredPosition() + allowed - place);
}

}  // namespace debug
