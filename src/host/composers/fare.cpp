/*
 * Builds the crash reporting and the two attribution managers, and ties the latter to analytics.
 * Each constructor wires its members from the references it is given; the two attribution
 * composers then add a sink for the Global category in the constructor body, once the manager
 * behind it exists. Crash metadata takes another path: a coroutine sets it later and ends with a
 * wait for the advertising id.
 */
#include "host/composers/fare.h"

#include "analytics/i_analytics.h"
#include "analytics/i_event_names.h"

namespace host {

namespace {

std::vector<std::unique_ptr<analytics::ICrashlyticsSink>> CrashReporters(foundation::ILoggerFactory& loggerFactory) {
  // Filled by push_back, since an initializer list can only be copied from and a unique_ptr can't
  // be copied.
  std::vector<std::unique_ptr<analytics::ICrashlyticsSink>> sinks;
  sinks.push_back(std::make_unique<analytics::FirebaseCrashlyticsSink>(loggerFactory));
  sinks.push_back(std::make_unique<analytics::EngineCrashReportSink>(loggerFactory));
  return sinks;
}

}  // namespace

CrashlyticsComposer::CrashlyticsComposer(foundation::ILoggerFactory& loggerFactory,
                                         const foundation::IAppInfoProvider& itsAppInfo,
                                         ads::IAdvertisingIdManager& itsAdvertisingIdManager)
    : appInfo(itsAppInfo), advertisingIdManager(itsAdvertisingIdManager), crashlytics(CrashReporters(loggerFactory)) {}

base::Task<> CrashlyticsComposer::SetMetadata() {
  crashlytics.SetMetadata("external_id", appInfo.ExternalId());
  crashlytics.SetMetadata("idfv", appInfo.Idfv());
  // The two ids above are set before this wait, so a slow advertising id holds up idfa alone.
  // crashlytics is used again after the wait, so the composer must outlive the coroutine.
  crashlytics.SetMetadata("idfa", co_await advertisingIdManager.FetchAdvertisingId(10'000, true));
}

AttributionComposer::AttributionComposer(liveops::IRemoteConfigProvider& remoteConfig,
                                         const foundation::IAppInfoProvider& appInfo, analytics::PushToken pushToken,
                                         foundation::ILoggerFactory& loggerFactory, analytics::IAnalytics& analytics)
    : config(remoteConfig),
      attributionManager(std::make_shared<analytics::AdjustAttributionManager>(loggerFactory, appInfo,
                                                                               std::move(pushToken), config, data)) {
  analytics.AddSinks({attributionManager}, {analytics::EventCategories::Global});
}

AppsflyerComposer::AppsflyerComposer(liveops::IRemoteConfigProvider& remoteConfig,
                                     const foundation::IAppInfoProvider& appInfo,
                                     ads::IAdvertisingIdManager& advertisingIdManager, analytics::PushToken pushToken,
                                     foundation::ILoggerFactory& loggerFactory, analytics::IAnalytics& analytics,
                                     liveops::IGameServer& gameServer)
    : config(remoteConfig),
      retentionSettings(remoteConfig),
      appsflyerManager(
          {appInfo, config, retentionSettings, advertisingIdManager, std::move(pushToken), analytics, gameServer},
          loggerFactory) {
  // Here the manager is a plain member, so analytics gets a separate sink object made from it.
  analytics.AddSinks({std::make_shared<analytics::AppsflyerSink>(appsflyerManager)},
                     {analytics::EventCategories::Global});
}

}  // namespace host
