#include "host/remote_configs.h"

#include "ads/known/ads_config.h"
#include "ads/reports/revenue_trackers.h"
#include "ads/reports/time_frame.h"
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
  registry.Add<ads::AdsConfig>(ads::AdsConfig::RemoteConfigKey);
  registry.Add<ads::RevenueThresholdConfig>("");
  registry.Add<ads::TimeFrameConfig>("");
}

}  // namespace host
