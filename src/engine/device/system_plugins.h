#pragma once
#include <span>

#include "engine/device/plugins.h"

namespace engine {

// Sets the plug-ins that this computer has an answer for: options, memory, start-up time, dialogs. An option is written
// --name=value, --name value, or --name alone.
void UseSystemPlugins(Plugins& plugins, std::span<char* const> arguments);

}  // namespace engine
