#pragma once
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"

namespace debug {

// Can be pulled to any place within its parent. A button on a child of it is not pressed by that.
class Draggable : public engine::Component, public engine::IDragHandler {
 public:
  void Dragged(const engine::PointerEvent& event) override;
};
BOOST_DESCRIBE_STRUCT(Draggable, (engine::Component), ())

}  // namespace debug
