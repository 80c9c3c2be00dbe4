/*
 * Declares the call that hands this module's remote config to a registry.
 */
#pragma once
#include "liveops/i_remote_config_registry.h"

namespace foundation {

void RegisterRemoteConfigs(liveops::RemoteConfigRegistry& registry);

}  // namespace foundation
