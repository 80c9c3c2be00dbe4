#pragma once
#include "liveops/i_remote_config_registry.h"

namespace game {

// Says where each record of the game stands in the remote settings. The program calls it once, before the first scene.
void RegisterRemoteConfigs(liveops::RemoteConfigRegistry& registry);

}  // namespace game
