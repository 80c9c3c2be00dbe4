#include "liveops/server/game_server_request_builder.h"

#include "base/context.h"
#include "engine/device/device.h"

namespace liveops::server {

GameServerRequestBuilder::GameServerRequestBuilder(ads::IAdvertisingIdManager& advertisingIdManager,
                                                   const CrossPromotionDataProvider& crossPromotionDataProvider,
                                                   IAppSetIdProvider& appSetIdProvider,
                                                   const foundation::ISessionInfoProvider& sessionInfo,
                                                   const foundation::IDeviceInfoProvider& deviceInfo,
                                                   const foundation::IAppInfoProvider& appInfo,
                                                   const analytics::IAttributionManager& attributionManager)
    : advertisingIdManager_(advertisingIdManager),
      crossPromotionDataProvider_(crossPromotionDataProvider),
      appSetIdProvider_(appSetIdProvider),
      sessionInfo_(sessionInfo),
      deviceInfo_(deviceInfo),
      appInfo_(appInfo),
      attributionManager_(attributionManager) {}

base::Task<InstallRequest> GameServerRequestBuilder::CreateInstallRequest() {
  InstallRequest request;
  static_cast<InitRequest&>(request) = co_await CreateInitRequest();
  request.appId = appInfo_.AppId();
  request.installId = appInfo_.InstallId();
  request.externalId = appInfo_.ExternalId();
  co_return request;
}

base::Task<InitRequest> GameServerRequestBuilder::CreateInitRequest() {
  InitRequest request;
  request.advertisingId = co_await advertisingIdManager_.FetchAdvertisingId(10'000, false);
  request.appSetId = co_await appSetIdProvider_.GetAppSetId();
  request.installedApps = crossPromotionDataProvider_.GetInstalledApps();
  request.attribution.adjust = attributionManager_.Attribution();

  request.userToken = appInfo_.GameServerToken();
  request.appVersion = appInfo_.AppVersion().ToString();
  request.deviceId = appInfo_.Idfv();
  request.operatingSystem = appInfo_.OperatingSystem();
  request.buildVariant = appInfo_.BuildVariant();
  request.languageCode = deviceInfo_.LanguageCode();
  request.sessionId = sessionInfo_.SessionId();
  request.screen = {std::to_string(deviceInfo_.ScreenHeight()), std::to_string(deviceInfo_.ScreenWidth()),
                    deviceInfo_.Dpi()};

  auto& context = base::Context::Current();
  const auto& clock = context.Clock();
  request.utcOffset = clock.Zone().OffsetAt(clock.UtcNow()).ToText();
  const auto& facts = context.Get<engine::Device>().Facts();
  request.deviceModel = facts.model;
  request.installMode = facts.installerName;
  request.ramCapacity = facts.memoryMegabytes;
  co_return request;
}

}  // namespace liveops::server
