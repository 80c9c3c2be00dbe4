// Advertising.
#pragma once
#include "ads/host_proxy.h"
#include "ads/reports/revenue_reports.h"
#include "ads/velmor_ad_manager.h"
#include "base/context.h"
#include "sdk/google_ads.h"
#include "sdk/simulated_mediation.h"
#include "sdk/simulated_native_ads.h"
#include "sdk/simulated_pre_bids.h"

namespace host {

// What ads earn is counted with the events of the app, so this is made before those begin.
struct VelmorAdsComposer {
  VelmorAdsComposer(liveops::IRemoteConfigProvider& remoteConfigProvider, const foundation::IAppInfoProvider& appInfo,
                    foundation::ILifecycleEvents& lifecycleEvents, ads::IAdvertisingIdManager& advertisingIdManager,
                    analytics::ICrashlytics& crashlytics, foundation::ISessionInfoProvider& sessionInfo,
                    liveops::IFileDownloader& fileDownloader, const foundation::IDateTimeProvider& dateTimeProvider,
                    analytics::IAnalytics& analytics, engine::Ref<ads::AdBlocker> adBlocker);
  void Initialize();
  void RegisterProviders();
  void AddNetworks();

  liveops::IRemoteConfigProvider& remoteConfig;
  engine::IPreferences& preferences = base::Context::Current().Get<engine::IPreferences>();
  std::shared_ptr<sdk::AdNetwork> network = std::make_shared<sdk::AdNetwork>();
  sdk::SimulatedMediation mediation{network};
  sdk::SimulatedPreBids preBids;
  sdk::SimulatedGoogleAds googleAds{network};
  sdk::SimulatedNativeAds nativeAds{network};
  ads::RevenueReports revenueReports;
  ads::HostProxy proxy;
  ads::AdManager manager{proxy, preferences};
  ads::AdsPreferences adsPreferences{preferences};
  ads::VelmorAdManager adManager;
};

}  // namespace host
