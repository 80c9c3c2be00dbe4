#pragma once
#include "liveops/i_remote_config_registry.h"

namespace host {

// The one list of all records in the remote settings, and where in the document they stand. Each is declared beside its
// reader. Mistakes in a document are told in this order.
void RegisterRemoteConfigs(liveops::RemoteConfigRegistry& registry);

}  // namespace host
