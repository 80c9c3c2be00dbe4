/*
 * Passes messages to the log of the current context; plain ones are dropped unless Enabled()
 * agrees, errors go through whatever the switch says.
 */
#include "campaigns/logger.h"

#include "base/context.h"
#include "foundation/logger_factory.h"

namespace campaigns {

bool EngineLiveOpsLogger::Enabled() const { return isEnabled_ || foundation::Log::Logger().Verbose(); }

void EngineLiveOpsLogger::Log(std::string_view message) {
  if (Enabled()) base::Context::Current().Log().Log(message);
}

void EngineLiveOpsLogger::LogError(std::string_view message) { base::Context::Current().Log().Error(message); }

}  // namespace campaigns
