#include "host/remote_configs.h"

#include "foundation/remote_configs.h"
#include "game/app/remote_configs.h"

namespace host {

void RegisterRemoteConfigs(liveops::RemoteConfigRegistry& registry) {
  foundation::RegisterRemoteConfigs(registry);
  game::RegisterRemoteConfigs(registry);
}

}  // namespace host
