#pragma once
#include "debug/debug_panel_context.h"

namespace debug {

// What the window offers besides the panel: popups at other counts, another date, a notification, the events that were
// sent.
void RegisterGameTools(const DebugPanelContext& context);

}  // namespace debug
