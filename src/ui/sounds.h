#pragma once
#include <string>
#include <string_view>

#include "engine/scene/component.h"
#include "engine/ui/pointer.h"

namespace ui {

// Once; silent while nobody plays sounds.
void PlaySound(std::string_view name);
// When what it belongs to goes: one of a group fades away.
void StopSound(std::string_view name);

// Makes the control on its object sound when it is pressed.
class TouchSound : public engine::Component, public engine::IPressHandler {
 public:
  std::string sound = "button_click";

  void PointerPressed(const engine::PointerEvent& event) override;
};
BOOST_DESCRIBE_STRUCT(TouchSound, (engine::Component), (sound))

}  // namespace ui
