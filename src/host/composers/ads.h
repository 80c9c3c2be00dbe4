// Advertising.
#pragma once
#include "ads/advertising_id/advertising_id_manager.h"
#include "ads/consent/google_cmp_manager.h"
#include "ads/host_proxy.h"
#include "ads/reports/revenue_reports.h"
#include "ads/velmor_ad_manager.h"
#include "base/context.h"
#include "foundation/data/file_data_source.h"
#include "host/composers/composer.h"
#include "sdk/google_ads.h"
#include "sdk/simulated_mediation.h"
#include "sdk/simulated_native_ads.h"
#include "sdk/simulated_pre_bids.h"

namespace host {

// The manager is built from the plugin and the stored id, so both have to stay above it.
struct AdvertisingIdComposer : Composer {
  ads::AndroidAdvertisingIdPlugin plugin;
  foundation::PersistentRawDataSource storedId{ads::AdvertisingIdConstants::AdvertisingIdDataPath};
  ads::AdvertisingIdManager advertisingIdManager{plugin, storedId};
};

struct GoogleCmpComposer : Composer {
  ads::GoogleCmpManager manager;
};

// What ads earn is counted with the events of the app, so this is made before those begin.
struct VelmorAdsComposer {
  // Needs a base::Context that already holds engine::IPreferences, for the preferences member is
  // taken from there. adBlocker may be empty.
  VelmorAdsComposer(liveops::IRemoteConfigProvider& remoteConfigProvider, const foundation::IAppInfoProvider& appInfo,
                    foundation::ILifecycleEvents& lifecycleEvents, ads::IAdvertisingIdManager& advertisingIdManager,
                    analytics::ICrashlytics& crashlytics, foundation::ISessionInfoProvider& sessionInfo,
                    liveops::IFileDownloader& fileDownloader, const foundation::IDateTimeProvider& dateTimeProvider,
                    analytics::IAnalytics& analytics, engine::Ref<ads::AdBlocker> adBlocker);
  // Comes after the constructor, which has already called the two methods below; another call to
  // them would repeat the registration.
  void Initialize();
  void RegisterProviders();
  void AddNetworks();

  liveops::IRemoteConfigProvider& remoteConfig;
  engine::IPreferences& preferences = base::Context::Current().Get<engine::IPreferences>();
  // One network for the mediation, the Google ads and the native ads, which are made with the same
  // pointer. The constructor's body sets its display after that, on the very object they were
  // given.
  std::shared_ptr<sdk::AdNetwork> network = std::make_shared<sdk::AdNetwork>();
  sdk::SimulatedMediation mediation{network};
  sdk::SimulatedPreBids preBids;
  sdk::SimulatedGoogleAds googleAds{network};
  sdk::SimulatedNativeAds nativeAds{network};
  // Above proxy, for proxy's construction calls TimeFrameChecker on it.
  ads::RevenueReports revenueReports;
  ads::HostProxy proxy;
  // Above adManager, which is made from it and from adsPreferences.
  ads::AdManager manager{proxy, preferences};
  ads::AdsPreferences adsPreferences{preferences};
  ads::VelmorAdManager adManager;
};

}  // namespace host
