/*
 * Adds DebugConfig to the caller's registry under the key "debug".
 */
#include "foundation/remote_configs.h"

#include "foundation/app/app_info_provider.h"

namespace foundation {

void RegisterRemoteConfigs(liveops::RemoteConfigRegistry& registry) { registry.Add<DebugConfig>("debug"); }

}  // namespace foundation
