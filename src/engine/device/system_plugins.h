#pragma once
#include <memory>
#include <span>

#include "engine/device/native_plugins.h"
#include "engine/device/plugins.h"

namespace engine {

// An option is written --name=value, --name value, or --name alone.
std::shared_ptr<ICommandLinePlugin> ReadCommandLine(std::span<char* const> arguments);

// Sets the plug-ins that this computer has an answer for: options, memory, start-up time, dialogs.
void UseSystemPlugins(Plugins& plugins, std::span<char* const> arguments);

}  // namespace engine
