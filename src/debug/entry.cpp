/*
 * Creates the debug panel once and passes started games on to it while it exists.
 */
#include "debug/entry.h"

#include "debug/debug_panel.h"
#include "debug/tools/debug_tools_view.h"
#include "debug/tools/game_tools.h"

namespace debug {

void Debug::Show(DebugPanelContext context) {
  if (IsShown()) return;
  // Comes before the context is moved into the panel.
  RegisterGameTools(context);
  DebugToolsContext::Init();
  auto& panel = Instantiate(debugPanelTemplateName, *parent).Get<DebugPanel>();
  panel_ = panel;
  panel.Init(std::move(context));
}

DebugPanel* Debug::Panel() const { return static_cast<DebugPanel*>(panel_.Get()); }

void Debug::OnGameStarted(const std::shared_ptr<game::Game>& game) const {
  if (const auto* panel = Panel()) panel->OnGameStarted(game);
}

}  // namespace debug
