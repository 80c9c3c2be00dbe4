#pragma once
#include "debug/debug_panel_context.h"

namespace debug {

// Games as texts that testers send each other.
struct GameClipboard {
  // Both do nothing without a game.
  static void SaveGame(const DebugPanelContext& context);
  static void SaveConfig(const DebugPanelContext& context);
  // Nothing if the text is no game that could go on.
  static void LoadGame(const DebugPanelContext& context);
};

}  // namespace debug
