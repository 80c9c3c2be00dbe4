#pragma once
#include "engine/ui/drop_down.h"

namespace ui::elements {

// Its list opens on the layer of the canvas that it lies on, right above that, and upwards where there is more room.
class DebugDropdown : public engine::DropDown {
 protected:
  engine::SceneObject& CreateDropdownList(const engine::Template& original) override;
};
BOOST_DESCRIBE_STRUCT(DebugDropdown, (engine::DropDown), ())

}  // namespace ui::elements
