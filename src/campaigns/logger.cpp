#include "campaigns/logger.h"

#include "base/context.h"

namespace campaigns {

void EngineLiveOpsLogger::Log(std::string_view message) {
  if (isEnabled_) base::Context::Current().Log().Log(message);
}

void EngineLiveOpsLogger::LogError(std::string_view message) { base::Context::Current().Log().Error(message); }

}  // namespace campaigns
