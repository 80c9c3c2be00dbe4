/*
 * Builds the remote settings, analytics, the popups, the game server and the session, and reports
 * the start of the app. Analytics stands in the middle: it is built over the remote settings and
 * the advertising id manager, and two listeners then carry events from those back into it. The
 * popups, the game server and the session take analytics by reference, so it must be made before
 * them. Building it and starting it are separate steps, and the startup events go out only in the
 * second.
 */
#include "host/composers/services.h"

#include "analytics/analytics_builder.h"
#include "analytics/analytics_logger.h"
#include "analytics/event_counter.h"
#include "analytics/sinks/firebase_analytics_sink.h"
#include "analytics/standard_decorators.h"
#include "analytics/upload/halvester_analytics_sink.h"
#include "base/context.h"
#include "base/waits.h"
#include "debug/analytics_debugger_sink.h"
#include "engine/storage/folders.h"
#include "foundation/app/command_line.h"
#include "foundation/app/session_decorators.h"
#include "host/remote_configs.h"

namespace host {

RemoteConfigComposer::RemoteConfigComposer(foundation::ILoggerFactory& loggerFactory,
                                           liveops::IFileDownloader& fileDownloader) {
  // The provider is created from this registry, so the configs go in first.
  RegisterRemoteConfigs(registry);
  provider = liveops::RemoteConfigProvider::Create(loggerFactory, registry, fileDownloader);
}

namespace {

// Sends what becomes of the remote settings.
class RemoteConfigEventListener : public liveops::IRemoteConfigAnalyticsEventListener {
 public:
  // Keeps only a reference, so the analytics object must outlive the listener.
  explicit RemoteConfigEventListener(analytics::IAnalytics& analytics) : analytics_(analytics) {}
  void OnConfigSaved(Text hash) override { analytics_.SendRemoteConfigSavedEvent(hash); }
  void OnConfigSaveFailed(Text errorMessage) override { analytics_.SendRemoteConfigSaveFailedEvent(errorMessage); }
  void OnConfigLoadFailed(std::string_view configType, Text errorMessage, Url url) override {
    // The type comes as a view that doesn't own its characters, so a string is made from it for
    // the event.
    analytics_.SendRemoteConfigLoadFailedEvent(std::string(configType), errorMessage, url);
  }
  void OnConfigValidationFailed(std::string_view configType, Text errorMessage, Url url) override {
    analytics_.SendRemoteConfigValidationFailedEvent(std::string(configType), errorMessage, url);
  }

 private:
  analytics::IAnalytics& analytics_;
};

// Turns the manager's notice of consent into an analytics event, so the manager needs to know only
// the listener interface.
class AdvertisingIdEventListener : public ads::IAdvertisingIdAnalyticsEventListener {
 public:
  explicit AdvertisingIdEventListener(analytics::IAnalytics& analytics) : analytics_(analytics) {}
  void OnAdvertisingIdConsentGranted() override { analytics_.SendAdvertisingIdConsentEvent(); }

 private:
  analytics::IAnalytics& analytics_;
};

}  // namespace

// With the parameter called itsAppInfo, appInfo in this list means the member. The initializer of
// connection reads it, so appInfo must be declared before connection.
AnalyticsComposer::AnalyticsComposer(foundation::ILoggerFactory& loggerFactory,
                                     const foundation::IAppInfoProvider& itsAppInfo,
                                     const foundation::IStartupTimeProvider& itsStartupTime,
                                     const foundation::IDeviceInfoProvider& deviceInfo,
                                     liveops::IRemoteConfigProvider& remoteConfigProvider,
                                     ads::IAdvertisingIdManager& itsAdvertisingIdManager)
    : appInfo(itsAppInfo),
      startupTime(itsStartupTime),
      advertisingIdManager(itsAdvertisingIdManager),
      config(remoteConfigProvider, analytics::AnalyticsRemoteConfig{}),
      firebaseConfig(remoteConfigProvider, analytics::HostFirebaseConfig{}),
      connection(appInfo.GameRuntimeUri().value_or(""), &loggerFactory, appInfo.SignatureKey()) {
  using namespace analytics;
  // One proxy is shared by the counter, the decorators and the two sinks built below, so they work
  // from the same config, data and connection. Several of its arguments are members of this
  // composer, which must be built before this body uses them.
  const auto proxy = std::make_shared<HostAnalyticsProxy>(appInfo, deviceInfo, dateTimeProvider, config, firebaseConfig,
                                                          data, connection, loggerFactory);
  const auto& folder = base::Context::Current().Get<engine::Folders>().persistent;
  // The callback captures the shared pointer by value, so the proxy stays alive for as long as the
  // counter keeps the callback. The user is asked for at each call and not fixed here.
  analytics = AnalyticsBuilder(proxy, std::make_shared<EventCounter>(folder, [proxy] { return proxy->UpdatingUser(); }))
                  .WithGlobalDecorators({std::make_shared<AnalyticsTrackerDecorator>(proxy),
                                         std::make_shared<GameRoundIdDecorator>(proxy)})
                  .WithMemoryInfoDecorators({std::make_shared<MemoryInfoDecorator>(proxy)})
                  .WithGlobalSinks({std::make_shared<HalvesterAnalyticsSink>(
                                        GetAnalyticsLogger<HalvesterAnalyticsSink>(loggerFactory), proxy),
                                    std::make_shared<FirebaseAnalyticsSink>(
                                        GetAnalyticsLogger<FirebaseAnalyticsSink>(loggerFactory), proxy)})
                  .Build();
  // Added after Build, so the sinks of a normal run are the same with or without this argument.
  if (foundation::CommandLine::Get("debug"))
    analytics->AddSinks({debug::AnalyticsDebuggerSink::Instance()}, {EventCategories::Global});
  // Made only now because both listeners need the finished analytics object. The managers get raw
  // pointers while the composer keeps ownership, so the listeners must live for as long as the
  // managers may call them.
  remoteConfigEventListener = std::make_unique<RemoteConfigEventListener>(*analytics);
  remoteConfigProvider.RegisterAnalyticsEventListener(remoteConfigEventListener.get());
  advertisingIdEventListener = std::make_unique<AdvertisingIdEventListener>(*analytics);
  advertisingIdManager.RegisterAnalyticsEventListener(advertisingIdEventListener.get());
}

// Starts analytics before sending anything through it. The events then go out in a fixed order:
// first open, if this is the first startup, then an update, if the version changed, then the start
// times.
void AnalyticsComposer::Init() {
  analytics->Init();
  if (appInfo.FirstStartup()) analytics->SendHostAppFirstOpenEvent();
  const auto version = appInfo.AppVersion(), previous = appInfo.PreviousAppVersion();
  // Any difference counts, so a step back to an older version is sent as well. Going from 1.4 to
  // 1.5, the event carries 1.4 as the previous version, and 1.5 both as the current one and as the
  // last argument.
  if (version != previous) {
    const auto now = version.ToString();
    analytics->SendHostAppUpdateEvent(previous.ToString(), now, analytics::VelmorScreenNames::AppStart, std::nullopt,
                                      now);
  }
  // Multiplied before the cast, so the thousandths survive: a realTime of 2.3456 gives 2345, where
  // casting first would give 2000. What is left of the fraction is cut off, not rounded.
  const auto engineTime = std::int64_t(base::Context::Current().Frames().realTime * 1000);
  const auto manual = startupTime.GetTimeSinceManualStartupMs(), process = startupTime.GetTimeSinceProcessLaunchMs();
  // The first startup sends its own start time event in place of the usual one, and it alone
  // reports on ad tracking.
  if (appInfo.FirstStartup()) {
    analytics->SendHostAppStartTimeFirstEvent(engineTime, manual, process);
    Detach(SendAdTracking());
  } else {
    analytics->SendHostAppStartTimeEvent(engineTime, manual, process);
  }
}

// Init detaches this and returns without the answer, so the event can come after others sent
// later. It uses analytics once the wait is over, so the composer must still exist then.
base::Task<> AnalyticsComposer::SendAdTracking() {
  const auto id = co_await advertisingIdManager.FetchAdvertisingId(10'000, true);
  // An empty id and ZeroAdvertisingId both count as limited tracking; with another id the opposite
  // event is sent.
  if (id.empty() || id == ads::AdvertisingIdConstants::ZeroAdvertisingId)
    analytics->SendHostAdTrackingLimitedEvent();
  else
    analytics->SendHostAdTrackingNotLimitedEvent();
}

// counters is not in this list, yet popupManager is built with it, so it must be declared above
// popupManager, as must config.
PopupsComposer::PopupsComposer(liveops::IRemoteConfigProvider& remoteConfig, foundation::ILoggerFactory& loggerFactory,
                               analytics::IAnalytics& analytics, AppInfoComposer& app, ads::GoogleCmpManager& googleCmp,
                               device::IPushNotifications& pushNotifications,
                               const device::ILocalisationService& localisation, ui::INativePopup& nativePopup)
    : texts(localisation, app.deviceInfoProvider),
      config(remoteConfig),
      pushConfig(remoteConfig),
      popupManager(counters, config, loggerFactory) {
  // The popups registered here all get the address of the same config member, so the composer must
  // not move while they use it.
  popupManager.RegisterPopup(std::make_shared<ads::GoogleCmpPopup>(&config, loggerFactory, analytics,
                                                                   app.dataRegulationsInfoProvider, googleCmp));
  popupManager.RegisterPopup(
      std::make_shared<device::PushNotificationsPopup>(&config, pushConfig, loggerFactory, pushNotifications));
  // Unlike the push popup before it, this one takes texts and the native popup, and does without
  // pushConfig.
  popupManager.RegisterPopup(std::make_shared<device::PushNotificationsRetryPopup>(
      &config, loggerFactory, pushNotifications, texts, nativePopup));
  popupManager.RegisterPopup(
      std::make_shared<ui::RateUsPopup>(&config, loggerFactory, ui::NativeReviewPlugin::Create()));
}

// The request builder is given the objects behind the two Create results, so neither result may be
// null. The members keep owning them, which is why they must be declared before the builder and
// outlive it.
GameServerComposer::GameServerComposer(foundation::ILoggerFactory& loggerFactory,
                                       const foundation::IDateTimeProvider& dateTimeProvider, AppInfoComposer& app,
                                       const foundation::ISessionInfoProvider& sessionInfo,
                                       ads::IAdvertisingIdManager& advertisingIdManager,
                                       liveops::IRemoteConfigProvider& remoteConfigProvider,
                                       analytics::IAnalytics& analytics, foundation::ILifecycleEvents& lifecycleEvents,
                                       analytics::IAttributionManager& attributionManager)
    : appSetIdProvider(liveops::server::AppSetDataProvider::Create()),
      crossPromotionDataProvider(liveops::server::CrossPromotionDataProvider::Create(loggerFactory)),
      requestBuilder(advertisingIdManager, *crossPromotionDataProvider, *appSetIdProvider, sessionInfo,
                     app.deviceInfoProvider, app.appInfoProvider, attributionManager),
      httpConnection(app.appInfoProvider.GameRuntimeUri().value_or(""), &loggerFactory,
                     app.appInfoProvider.SignatureKey(), "",
                     {{liveops::server::GameServerConstants::HostVersionHeader,
                       liveops::server::GameServerConstants::HostVersion}}),
      gameServer(std::make_shared<liveops::server::GameServer>(
          liveops::server::GameServer::Services{requestBuilder, httpConnection, remoteConfigProvider,
                                                app.appInfoProvider, analytics, dateTimeProvider,
                                                app.startupTimeProvider},
          loggerFactory, lifecycleEvents, advertisingIdManager, attributionManager)) {}

// data has no entry in this list and relies on its own initializer. It must be declared before
// sessionService, which is built with it.
SessionComposer::SessionComposer(foundation::ILifecycleEvents& lifecycleEvents, analytics::IAnalytics& analytics,
                                 const foundation::IDateTimeProvider& dateTimeProvider)
    : sessionService(data, dateTimeProvider, lifecycleEvents, analytics) {
  // Done in the constructor, so both decorators are in place before Initialize starts the service.
  analytics.AddDecorators({std::make_shared<foundation::SessionNumberDecorator>(sessionService),
                           std::make_shared<foundation::LastShownScreenDecorator>()},
                          {analytics::EventCategories::Global});
}

}  // namespace host
