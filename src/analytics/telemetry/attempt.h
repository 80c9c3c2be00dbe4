#pragma once
#include <exception>
#include <string>
#include <string_view>

#include "base/context.h"

namespace analytics {

// Measuring may fail, but costs neither a start nor a frame: errors end here. False if there was one.
template <class Function>
bool Attempt(std::string_view what, const Function& function) {
  try {
    function();
    return true;
  } catch (...) {
    base::Context::Current().Log().Exception(std::current_exception(),
                                             "[QLXSDK][Telemetry] " + std::string(what) + " error");
    return false;
  }
}

}  // namespace analytics
