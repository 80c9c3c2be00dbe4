// What the app tells about itself: its events, how it fares, and who sent its players.
#pragma once
#include <memory>

#include "ads/i_advertising_id_manager.h"
#include "analytics/attribution/adjust_attribution_manager.h"
#include "analytics/attribution/appsflyer_manager.h"
#include "analytics/attribution/no_op_attribution_manager.h"
#include "analytics/crash/crashlytics.h"
#include "analytics/host_analytics_proxy.h"
#include "analytics/telemetry/telemetry.h"
#include "analytics/tracking/game_payloads.h"
#include "foundation/app/system_date_time_provider.h"
#include "foundation/data/file_data_source.h"
#include "foundation/http/engine_http_connection.h"
#include "host/composers/composer.h"
#include "liveops/i_game_server.h"

namespace host {

// The constructor sets up the whole pipeline but sends no event itself; that is left to Init. The
// proxy is made in the constructor's body, when the data, the settings and the connection below
// are ready.
struct AnalyticsComposer {
  AnalyticsComposer(foundation::ILoggerFactory& loggerFactory, const foundation::IAppInfoProvider& appInfo,
                    const foundation::IStartupTimeProvider& startupTime,
                    const foundation::IDeviceInfoProvider& deviceInfo,
                    liveops::IRemoteConfigProvider& remoteConfigProvider,
                    ads::IAdvertisingIdManager& advertisingIdManager);
  // Start prefers Init to Initialize, so this runs Init inside an Attempt. Without a method named
  // Init, Start would call Initialize again, and the two would call each other without end.
  void Initialize() { Start(*this); }
  void Init();
  base::Task<> SendAdTracking();

  const foundation::IAppInfoProvider& appInfo;
  const foundation::IStartupTimeProvider& startupTime;
  ads::IAdvertisingIdManager& advertisingIdManager;
  foundation::SystemDateTimeProvider dateTimeProvider;
  foundation::BackgroundDataSource<analytics::HostAnalyticsData> data{analytics::HostAnalyticsProxy::DataPath};
  // Made with the record's own defaults, as firebaseConfig is, which hold until the remote
  // settings bring others.
  ConfigSource<analytics::AnalyticsRemoteConfig> config;
  ConfigSource<analytics::HostFirebaseConfig> firebaseConfig;
  foundation::EngineHttpConnection connection;
  // Has to stay above the two listeners that refer to it: members are destroyed from the last to
  // the first, so the listeners go before it does.
  std::unique_ptr<analytics::IAnalytics> analytics;
  std::unique_ptr<liveops::IRemoteConfigAnalyticsEventListener> remoteConfigEventListener;
  std::unique_ptr<ads::IAdvertisingIdAnalyticsEventListener> advertisingIdEventListener;
};

// What the events of a game say about it.
struct VelmorAnalyticsComposer : Composer {
  // Adds the decorators while the composer is made, so they are in place when a later Initialize
  // sends the first events.
  explicit VelmorAnalyticsComposer(analytics::IAnalytics& analytics) { decorators.AddTo(analytics); }
  analytics::GameEventDecorators decorators;
};

// Works without the analytics: the ids come straight from the app info and the advertising id
// manager.
struct CrashlyticsComposer {
  CrashlyticsComposer(foundation::ILoggerFactory& loggerFactory, const foundation::IAppInfoProvider& appInfo,
                      ads::IAdvertisingIdManager& advertisingIdManager);
  // Detached, so the modules after this one start while the id is still being fetched.
  void Initialize() { Detach(SetMetadata()); }
  base::Task<> SetMetadata();

  const foundation::IAppInfoProvider& appInfo;
  ads::IAdvertisingIdManager& advertisingIdManager;
  analytics::Crashlytics crashlytics;
};

// Made before the events of the app begin, for it gets them all.
struct AttributionComposer {
  AttributionComposer(liveops::IRemoteConfigProvider& remoteConfig, const foundation::IAppInfoProvider& appInfo,
                      analytics::PushToken pushToken, foundation::ILoggerFactory& loggerFactory,
                      analytics::IAnalytics& analytics);
  // Follows the pointer because Start takes the service itself, and names the attempt after the
  // service's type.
  void Initialize() { Start(*attributionManager); }

  ConfigSource<analytics::AdjustRemoteConfig> config;
  foundation::PersistentDataSource<analytics::AttributionData> data{
      analytics::AdjustAttributionManager::AttributionDataPath};
  // Below config and data, because it is made from both.
  std::shared_ptr<analytics::AdjustAttributionManager> attributionManager;
};

// For an app that doesn't ask where its players come from.
struct NoOpAttributionComposer : Composer {
  // Held as the interface, so whoever uses it needn't know that it is the no-op kind.
  std::shared_ptr<analytics::IAttributionManager> attributionManager =
      std::make_shared<analytics::NoOpAttributionManager>();
};

// It, too, gets all events.
struct AppsflyerComposer {
  AppsflyerComposer(liveops::IRemoteConfigProvider& remoteConfig, const foundation::IAppInfoProvider& appInfo,
                    ads::IAdvertisingIdManager& advertisingIdManager, analytics::PushToken pushToken,
                    foundation::ILoggerFactory& loggerFactory, analytics::IAnalytics& analytics,
                    liveops::IGameServer& gameServer);
  void Initialize() { Start(appsflyerManager); }

  ConfigSource<analytics::AppsflyerRemoteConfig> config;
  ConfigSource<analytics::AppsFlyerCustomRetentionEventSettings> retentionSettings;
  // Has to stay below the two settings records, which its construction takes.
  analytics::AppsflyerManager appsflyerManager;
};

// config is declared first because telemetry is built from it; the other way round, telemetry
// would be given a record that isn't made yet.
struct TelemetryComposer {
  TelemetryComposer(liveops::IRemoteConfigProvider& remoteConfig, const analytics::TelemetryServices& services)
      : config(remoteConfig), telemetry(services, config) {}
  void Initialize() { Start(telemetry); }

  ConfigSource<analytics::TelemetryConfig> config;
  analytics::Telemetry telemetry;
};

}  // namespace host
