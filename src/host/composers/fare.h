// How the app fares, and who sent its players.
#pragma once
#include <memory>

#include "ads/i_advertising_id_manager.h"
#include "analytics/attribution/adjust_attribution_manager.h"
#include "analytics/attribution/appsflyer_manager.h"
#include "analytics/crash/crashlytics.h"
#include "analytics/telemetry/telemetry.h"
#include "foundation/data/file_data_source.h"
#include "host/composers/composer.h"
#include "liveops/i_game_server.h"

namespace host {

// Holds appInfo and advertisingIdManager by reference, so both must outlive it.
struct CrashlyticsComposer {
  CrashlyticsComposer(foundation::ILoggerFactory& loggerFactory, const foundation::IAppInfoProvider& appInfo,
                      ads::IAdvertisingIdManager& advertisingIdManager);
  // Gives back no task, so the caller can't wait for the metadata or tell when it is complete.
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
  void Initialize() { Start(*attributionManager); }

  ConfigSource<analytics::AdjustRemoteConfig> config;
  // Has its initializer here and not in the constructor. Members are built in the order they are
  // declared, so this must stay above attributionManager, which is built with it.
  foundation::PersistentDataSource<analytics::AttributionData> data{
      analytics::AdjustAttributionManager::AttributionDataPath};
  // Shared, because the manager is itself the sink that the constructor hands to analytics.
  std::shared_ptr<analytics::AdjustAttributionManager> attributionManager;
};

// config must stay declared before telemetry, whose constructor is given it.
struct TelemetryComposer {
  TelemetryComposer(liveops::IRemoteConfigProvider& remoteConfig, const analytics::TelemetryServices& services)
      : config(remoteConfig), telemetry(services, config) {}
  void Initialize() { Start(telemetry); }

  ConfigSource<analytics::TelemetryConfig> config;
  analytics::Telemetry telemetry;
};

// It, too, gets all events.
struct AppsflyerComposer {
  AppsflyerComposer(liveops::IRemoteConfigProvider& remoteConfig, const foundation::IAppInfoProvider& appInfo,
                    ads::IAdvertisingIdManager& advertisingIdManager, analytics::PushToken pushToken,
                    foundation::ILoggerFactory& loggerFactory, analytics::IAnalytics& analytics,
                    liveops::IGameServer& gameServer);
  // The sink is already with analytics when this runs, since the constructor adds it.
  void Initialize() { Start(appsflyerManager); }

  // Both sources come before the manager, which is built with them; below it, they would be passed
  // on before they exist.
  ConfigSource<analytics::AppsflyerRemoteConfig> config;
  ConfigSource<analytics::AppsFlyerCustomRetentionEventSettings> retentionSettings;
  analytics::AppsflyerManager appsflyerManager;
};

}  // namespace host
