/*
 * Counts the device as online whenever its reported reachability is not None.
 */
#pragma once
#include "base/context.h"
#include "engine/device/device.h"

namespace meta {

inline bool IsOnline() {
  return base::Context::Current().Get<engine::Device>().Facts().reachability != engine::Reachability::None;
}

}  // namespace meta
