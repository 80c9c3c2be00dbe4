#pragma once

#include <utility>

#include "base/context.h"

namespace analytics {

// True at the first call in a process: the services of others are started once, however many sinks they have.
template <class Service>
bool IsFirstInProcess() {
  struct Flag {
    bool isSet = false;
  };
  return !std::exchange(base::Context::Current().Get<Flag>().isSet, true);
}

}  // namespace analytics
