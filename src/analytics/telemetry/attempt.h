#pragma once
#include <string>

#include "base/attempt.h"

namespace analytics {

// Measuring may fail, but costs neither a start nor a frame.
template <class Function>
bool Attempt(const std::string& what, const Function& function) {
  return base::Attempt([&] { return "[QLXSDK][Telemetry] " + what + " error"; }, function);
}

}  // namespace analytics
