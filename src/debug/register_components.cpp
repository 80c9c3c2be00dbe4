/*
 * Ties four debug component classes to the text names under which engine::ComponentTypes keeps
 * them. Two of them also list methods by name, so that these can be found by text.
 */
#include "debug/register_components.h"

#include "debug/debug_panel.h"
#include "debug/draggable.h"
#include "debug/tools/debug_tools_view.h"
#include "engine/scene/component_types.h"

namespace debug {

void RegisterComponents(engine::ComponentTypes& types) {
  types.Add<DebugPanel>(
      "debug.DebugPanel",
      {{"Minimize", &DebugPanel::Minimize}, {"Maximize", &DebugPanel::Maximize}, {"ShowTabs", &DebugPanel::ShowTabs}});
  types.Add<GamePanel>("debug.GamePanel");
  types.Add<Draggable>("debug.Draggable");
  types.Add<DebugToolsView>("debug.DebugToolsView", {{"ToggleVisibility", &DebugToolsView::ToggleVisibility}});
}

}  // namespace debug
