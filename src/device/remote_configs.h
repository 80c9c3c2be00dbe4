/*
 * Declares the function that registers the module's remote configs.
 */
#pragma once
#include "liveops/i_remote_config_registry.h"

namespace device {

void RegisterRemoteConfigs(liveops::RemoteConfigRegistry& registry);

}  // namespace device
