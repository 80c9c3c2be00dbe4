/*
 * Registers the module's remote config, the localization info, under the key
 * "configs.localizations".
 */
#include "device/remote_configs.h"

#include "device/localisation/localisation_service.h"

namespace device {

void RegisterRemoteConfigs(liveops::RemoteConfigRegistry& registry) {
  registry.Add<LocalizationConfigInfo>("configs.localizations", true);
}

}  // namespace device
