/*
 * Fetches the repository from the current context and logs a warning when a parameter has no value
 * of its type.
 */
#include "debug/tools/debug_method.h"

#include "base/context.h"
#include "foundation/logger_factory.h"

namespace debug {

DebugMethodRepository& DebugMethodRepository::Instance() {
  return base::Context::Current().Get<DebugMethodRepository>();
}

void detail::TellMissing(const std::string& parameterName) {
  foundation::Log::Warning("Could not convert parameter: " + parameterName);
}

}  // namespace debug
