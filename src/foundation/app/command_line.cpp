/*
 * Asks the command line plugin of the current context, so a context with its plugins must exist
 * first.
 */
#include "foundation/app/command_line.h"

#include "base/context.h"
#include "engine/device/native_plugins.h"

namespace foundation {

std::optional<std::string> CommandLine::Get(std::string_view argumentName) {
  return base::Context::Current().Get<engine::Plugins>().Get<engine::ICommandLinePlugin>().Get(argumentName);
}

}  // namespace foundation
