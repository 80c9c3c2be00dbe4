#pragma once
#include "ads/i_advertising_id_manager.h"
#include "foundation/i_app_info_provider.h"
#include "foundation/i_device_info_provider.h"
#include "foundation/i_session_info_provider.h"
#include "liveops/server/app_set_data_provider.h"
#include "liveops/server/cross_promotion_data_provider.h"
#include "liveops/server/records.h"

namespace liveops::server {

// Gathers what the game server wants to know about the app, the device and the player.
class GameServerRequestBuilder {
 public:
  GameServerRequestBuilder(ads::IAdvertisingIdManager& advertisingIdManager,
                           const CrossPromotionDataProvider& crossPromotionDataProvider,
                           IAppSetIdProvider& appSetIdProvider, const foundation::ISessionInfoProvider& sessionInfo,
                           const foundation::IDeviceInfoProvider& deviceInfo,
                           const foundation::IAppInfoProvider& appInfo,
                           const analytics::IAttributionManager& attributionManager);

  base::Task<InstallRequest> CreateInstallRequest();
  base::Task<InitRequest> CreateInitRequest();

 private:
  ads::IAdvertisingIdManager& advertisingIdManager_;
  const CrossPromotionDataProvider& crossPromotionDataProvider_;
  IAppSetIdProvider& appSetIdProvider_;
  const foundation::ISessionInfoProvider& sessionInfo_;
  const foundation::IDeviceInfoProvider& deviceInfo_;
  const foundation::IAppInfoProvider& appInfo_;
  const analytics::IAttributionManager& attributionManager_;
};

}  // namespace liveops::server
