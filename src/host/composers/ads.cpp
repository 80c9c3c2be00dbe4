/*
 * Puts advertising together and starts it in two steps. The constructor gives the shared ad
 * network its display, names the providers that can be made and adds the networks, so that this is
 * done before Initialize starts the ad manager. That start runs as a detached task, and Initialize
 * returns without waiting for it.
 */
#include "host/composers/ads.h"

#include "ads/debug_screen/debug_screen_overlay.h"
#include "ads/providers/dummy_ad_provider.h"
#include "ads/providers/max_ad_provider.h"
#include "ads/providers/network_ad_providers.h"
#include "base/attempt.h"
#include "sdk/ad_display.h"

namespace host {

// Members are made in the order of their declaration, not of this list: revenueReports comes
// before proxy, which asks it for its time frame checker, and manager comes before adManager.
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
  // A scene without a blocker leaves the manager without one.
  if (adBlocker) manager.SetAdBlocker(adBlocker);
  network->display = std::make_shared<sdk::AdDisplay>();
  RegisterProviders();
  AddNetworks();
}

void VelmorAdsComposer::RegisterProviders() {
  manager.providerFactory.Register("dummy", [] { return std::make_unique<ads::DummyAdProvider>(); });
  // Runs when the factory is asked for this provider, so it reads the debug log setting of that
  // moment. It captures this, so the composer has to stay where it was made.
  manager.providerFactory.Register("max", [this] {
    return std::make_unique<ads::MAXAdProvider>(
        ads::MAXAdProvider::Services{mediation, preBids, manager.ConfigManager(), proxy, manager.DebugLogsEnabled()});
  });
}

void VelmorAdsComposer::AddNetworks() {
  manager.AddNetwork(std::make_unique<ads::GoogleAdProvider>(googleAds));
  manager.AddNetwork(std::make_unique<ads::MetaAdProvider>(nativeAds, proxy, preferences));
  manager.AddNetwork(std::make_unique<ads::LiftoffAdProvider>(nativeAds, proxy, manager.ConfigManager()));
  manager.AddNetwork(std::make_unique<ads::InMobiAdProvider>(nativeAds));
  manager.AddNetwork(std::make_unique<ads::BidMachineAdProvider>(nativeAds));
}

void VelmorAdsComposer::Initialize() {
  base::Attempt("the testers' button for ads",
                [this] { ads::DebugScreenOverlayDraggableButton::CreateOverlay(manager); });
  // Without a delay in the remote settings, the default of BannerPrefetchDelay applies.
  const auto bannerDelay = remoteConfig.Get<ads::BannerPrefetchDelay>();
  Detach(adManager.Init(bannerDelay ? *bannerDelay : ads::BannerPrefetchDelay()));
}

}  // namespace host
