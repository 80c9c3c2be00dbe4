// The modules that every app has: who runs it, where, and how it fares.
#pragma once
#include <optional>
#include <string>

#include "ads/advertising_id/advertising_id_manager.h"
#include "ads/consent/google_cmp_popup.h"
#include "analytics/host_analytics_proxy.h"
#include "analytics/i_analytics.h"
#include "analytics/tracking/game_payloads.h"
#include "base/context.h"
#include "base/task.h"
#include "device/notifications/push_notifications_popups.h"
#include "foundation/app/app_info_provider.h"
#include "foundation/app/device_info_provider.h"
#include "foundation/app/lifecycle_events.h"
#include "foundation/app/session_service.h"
#include "foundation/app/system_date_time_provider.h"
#include "foundation/http/engine_http_connection.h"
#include "foundation/logger_factory.h"
#include "host/composers/composer.h"
#include "liveops/file_downloader.h"
#include "liveops/remote_config_provider.h"
#include "liveops/server/game_server.h"
#include "ui/native_popup.h"
#include "ui/popups/popup_manager.h"
#include "ui/popups/rate_us_popup.h"

namespace host {

struct NativePopupComposer : Composer {
  // The factory picks the implementation, so only the interface is held here. Modules dereferences
  // this pointer while it makes the popups, so it has to be set by then.
  std::unique_ptr<ui::INativePopup> nativePopup = ui::NativePopupFactory::Create();
};

// Fields are built from top to bottom and destroyed from bottom to top. The manager is made from
// the plugin and the stored id, so both have to stay above it.
struct AdvertisingIdComposer : Composer {
  ads::AndroidAdvertisingIdPlugin plugin;
  foundation::PersistentRawDataSource storedId{ads::AdvertisingIdConstants::AdvertisingIdDataPath};
  ads::AdvertisingIdManager advertisingIdManager{plugin, storedId};
};

struct UtilitiesComposer : Composer {
  // The default factory is borrowed, not made here. The downloader takes it, so this line has to
  // come first.
  foundation::LoggerFactory& loggerFactory = foundation::LoggerFactory::Default();
  liveops::FileDownloader fileDownloader{loggerFactory};
  // Taken from the context that is current while this composer is built, so a context that holds
  // such a provider has to be in force by then.
  foundation::SystemDateTimeProvider& dateTimeProvider =
      base::Context::Current().Get<foundation::SystemDateTimeProvider>();
};

struct GoogleCmpComposer : Composer {
  ads::GoogleCmpManager manager;
};

struct RemoteConfigComposer {
  // The constructor has to fill provider: Initialize dereferences it, and Modules binds a
  // reference to what it points at as soon as this composer is made.
  RemoteConfigComposer(foundation::ILoggerFactory& loggerFactory, liveops::IFileDownloader& fileDownloader);
  void Initialize() { Start(*provider); }

  liveops::RemoteConfigRegistry registry;
  std::unique_ptr<liveops::IRemoteConfigProvider> provider;
};

struct AppInfoComposer : Composer {
  AppInfoComposer(liveops::IRemoteConfigProvider& remoteConfig, foundation::AppInfoProvider::Sources sources)
      : debugConfig(remoteConfig), appInfoProvider(debugConfig, std::move(sources)) {}

  // Handed to appInfoProvider while that is being built. What puts it first is its place among the
  // fields, not its place in the constructor's list.
  ConfigSource<foundation::DebugConfig> debugConfig;
  foundation::AppInfoProvider appInfoProvider;
  foundation::DeviceInfoProvider deviceInfoProvider;
  foundation::DataRegulationsInfoProvider dataRegulationsInfoProvider;
  foundation::StartupTimeProvider startupTimeProvider;
};

// What the remote settings may want at the start of a game. In this order they are asked.
struct PopupsComposer : Composer {
  PopupsComposer(liveops::IRemoteConfigProvider& remoteConfig, foundation::ILoggerFactory& loggerFactory,
                 analytics::IAnalytics& analytics, AppInfoComposer& app, ads::GoogleCmpManager& googleCmp,
                 device::IPushNotifications& pushNotifications, const device::ILocalisationService& localisation,
                 ui::INativePopup& nativePopup);

  ui::LocalizationHelper texts;
  // The constructor passes counters and config to popupManager, so the two have to be declared
  // before it.
  foundation::PersistentDataSource<ui::PopupsData> counters{ui::PopupsConstants::AppStartCountersDataPath};
  ConfigSource<ui::PopupTriggerConfig> config;
  ConfigSource<device::PushNotificationsPopupConfig> pushConfig;
  ui::PopupManager popupManager;
};

struct AnalyticsComposer {
  AnalyticsComposer(foundation::ILoggerFactory& loggerFactory, const foundation::IAppInfoProvider& appInfo,
                    const foundation::IStartupTimeProvider& startupTime,
                    const foundation::IDeviceInfoProvider& deviceInfo,
                    liveops::IRemoteConfigProvider& remoteConfigProvider,
                    ads::IAdvertisingIdManager& advertisingIdManager);
  void Initialize() { Start(*this); }
  void Init();
  base::Task<> SendAdTracking();

  const foundation::IAppInfoProvider& appInfo;
  const foundation::IStartupTimeProvider& startupTime;
  ads::IAdvertisingIdManager& advertisingIdManager;
  foundation::SystemDateTimeProvider dateTimeProvider;
  foundation::BackgroundDataSource<analytics::HostAnalyticsData> data{analytics::HostAnalyticsProxy::DataPath};
  ConfigSource<analytics::AnalyticsRemoteConfig> config;
  ConfigSource<analytics::HostFirebaseConfig> firebaseConfig;
  foundation::EngineHttpConnection connection;
  // Must be set when the constructor ends, because Modules dereferences it at once to share it
  // with other modules. The listeners below are destroyed before it.
  std::unique_ptr<analytics::IAnalytics> analytics;
  std::unique_ptr<liveops::IRemoteConfigAnalyticsEventListener> remoteConfigEventListener;
  std::unique_ptr<ads::IAdvertisingIdAnalyticsEventListener> advertisingIdEventListener;
};

struct GameServerComposer {
  GameServerComposer(foundation::ILoggerFactory& loggerFactory, const foundation::IDateTimeProvider& dateTimeProvider,
                     AppInfoComposer& app, const foundation::ISessionInfoProvider& sessionInfo,
                     ads::IAdvertisingIdManager& advertisingIdManager,
                     liveops::IRemoteConfigProvider& remoteConfigProvider, analytics::IAnalytics& analytics,
                     foundation::ILifecycleEvents& lifecycleEvents, analytics::IAttributionManager& attributionManager);
  // gameServer is shared, so letting go of it here need not end it, and Destroy is called
  // outright. The body runs before the fields are destroyed, so requestBuilder and httpConnection
  // still exist during the call.
  ~GameServerComposer() { gameServer->Destroy(); }
  // What Connect returns goes to Detach and not to the caller. Modules started after this one
  // therefore can't conclude from its return that the connection stands.
  void Initialize() { Detach(gameServer->Connect()); }

  std::unique_ptr<liveops::server::IAppSetIdProvider> appSetIdProvider;
  std::unique_ptr<liveops::server::CrossPromotionDataProvider> crossPromotionDataProvider;
  liveops::server::GameServerRequestBuilder requestBuilder;
  foundation::EngineHttpConnection httpConnection;
  std::shared_ptr<liveops::server::GameServer> gameServer;
};

// What the events of a game say about it.
struct VelmorAnalyticsComposer : Composer {
  // decorators is already built when this body runs, although it is declared below, so it can be
  // added right away.
  explicit VelmorAnalyticsComposer(analytics::IAnalytics& analytics) { decorators.AddTo(analytics); }
  analytics::GameEventDecorators decorators;
};

struct SessionComposer {
  SessionComposer(foundation::ILifecycleEvents& lifecycleEvents, analytics::IAnalytics& analytics,
                  const foundation::IDateTimeProvider& dateTimeProvider);
  void Initialize() { Start(sessionService); }

  // Above sessionService, so that the stored data exists before the service does and is destroyed
  // after it.
  foundation::BackgroundDataSource<foundation::SessionInfoData> data{foundation::SessionConstants::SessionInfoDataPath};
  foundation::SessionService sessionService;
};

}  // namespace host
