// Not debug.h: src/ comes first on the include path, and the standard library has a <debug/debug.h>.
#pragma once
#include <memory>
#include <string>

#include "debug/debug_panel_context.h"
#include "engine/scene/scene_object.h"

namespace debug {

class DebugPanel;

// Where the testers' tools come into the program. Until they are shown, nothing of them is there.
class Debug {
 public:
  engine::Ref<engine::SceneObject> parent;
  std::string debugPanelTemplateName = "Debug_Panel";

  bool IsShown() const { return bool(panel_); }
  // The panel, and the window that the D key opens. Once.
  void Show(DebugPanelContext context);
  void OnGameStarted(const std::shared_ptr<game::Game>& game) const;
  DebugPanel* Panel() const;

 private:
  engine::Ref<engine::Component> panel_;
};
BOOST_DESCRIBE_STRUCT(Debug, (), (parent, debugPanelTemplateName))

}  // namespace debug
