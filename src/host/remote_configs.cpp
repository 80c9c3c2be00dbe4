#include "host/remote_configs.h"

#include "device/remote_configs.h"
#include "foundation/remote_configs.h"
#include "game/app/remote_configs.h"
#include "ui/popups/popup_trigger_config.h"

namespace host {

void RegisterRemoteConfigs(liveops::RemoteConfigRegistry& registry) {
  foundation::RegisterRemoteConfigs(registry);
  device::RegisterRemoteConfigs(registry);
  game::RegisterRemoteConfigs(registry);
  ui::RegisterRemoteConfigs(registry);
}

}  // namespace host
