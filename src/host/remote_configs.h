#pragma once
#include "liveops/i_remote_config_registry.h"

namespace host {

// Says where all records of all rooms stand in the remote settings.
void RegisterRemoteConfigs(liveops::RemoteConfigRegistry& registry);

}  // namespace host
