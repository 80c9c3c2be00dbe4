#include "host/composers/ads.h"

#include "host/waiting/ad_provider.h"

namespace host {

VelmorAdsComposer::VelmorAdsComposer(
    liveops::IRemoteConfigProvider& remoteConfigProvider, const foundation::IAppInfoProvider& appInfo,
    foundation::ILifecycleEvents& lifecycleEvents, ads::IAdvertisingIdManager& advertisingIdManager,
    analytics::ICrashlytics& crashlytics, foundation::ISessionInfoProvider& sessionInfo,
    liveops::IFileDownloader& fileDownloader, const foundation::IDateTimeProvider& dateTimeProvider,
    analytics::IAnalytics& analytics, engine::Ref<ads::AdBlocker> adBlocker)
    : remoteConfig(remoteConfigProvider),
      revenueReports(analytics, remoteConfig, appInfo, dateTimeProvider, preferences),
      proxy({remoteConfig, appInfo, lifecycleEvents, advertisingIdManager, crashlytics, sessionInfo, fileDownloader,
             revenueReports.TimeFrameChecker(), analytics}),
      adManager(manager, adsPreferences, analytics) {
  if (adBlocker) manager.SetAdBlocker(adBlocker);
  manager.providerFactory.Register("max", [] { return std::make_unique<waiting::AdProvider>(); });
}

void VelmorAdsComposer::Initialize() {
  const auto bannerDelay = remoteConfig.Get<ads::BannerPrefetchDelay>();
  Detach(adManager.Init(bannerDelay ? *bannerDelay : ads::BannerPrefetchDelay()));
}

}  // namespace host
