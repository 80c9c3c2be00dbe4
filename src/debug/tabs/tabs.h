// What each tab has to offer. Texts and fields stand as they are now, and what was chosen for a command lasts until the
// panel is refreshed.
#pragma once
#include "debug/debug_panel_context.h"
#include "ui/elements/element_models.h"

namespace debug {

class DebugPanel;
using ui::elements::Elements;

Elements InfoTab(const DebugPanelContext& context);
Elements OtherTab(DebugPanel& panel);
Elements GameTab(DebugPanel& panel);
Elements ProfileTab(const DebugPanelContext& context);
Elements LeaderboardTab(const DebugPanelContext& context);
Elements HapticTab(const DebugPanelContext& context);
Elements ScreenTab(DebugPanel& panel);
Elements PlayerIconsAnimations(const DebugPanelContext& context);

}  // namespace debug
