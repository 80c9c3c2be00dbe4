/*
 * Builds the event pipeline, crash reporting and attribution, and sends the opening events of a
 * run. AnalyticsComposer makes one proxy, which the counter, the decorators and the sinks share,
 * and turns reports from the remote settings and the advertising id into events. The attribution
 * composers add their sinks to the analytics they are given, so they have to be made before Init
 * sends anything. The advertising id is fetched in detached coroutines, and the start of the app
 * goes on meanwhile.
 */
#include "host/composers/analytics.h"

#include "analytics/analytics_builder.h"
#include "analytics/analytics_logger.h"
#include "analytics/event_counter.h"
#include "analytics/i_event_names.h"
#include "analytics/sinks/firebase_analytics_sink.h"
#include "analytics/standard_decorators.h"
#include "analytics/upload/halvester_analytics_sink.h"
#include "base/context.h"
#include "debug/analytics_debugger_sink.h"
#include "engine/storage/folders.h"
#include "foundation/app/command_line.h"

namespace host {
namespace {

// Sends what becomes of the remote settings.
class RemoteConfigEventListener : public liveops::IRemoteConfigAnalyticsEventListener {
 public:
  // Keeps a reference, so the analytics must outlive the listener.
  explicit RemoteConfigEventListener(analytics::IAnalytics& analytics) : analytics_(analytics) {}
  void OnConfigSaved(Text hash) override { analytics_.SendRemoteConfigSavedEvent(hash); }
  void OnConfigSaveFailed(Text errorMessage) override { analytics_.SendRemoteConfigSaveFailedEvent(errorMessage); }
  void OnConfigLoadFailed(std::string_view configType, Text errorMessage, Url url) override {
    analytics_.SendRemoteConfigLoadFailedEvent(std::string(configType), errorMessage, url);
  }
  void OnConfigValidationFailed(std::string_view configType, Text errorMessage, Url url) override {
    analytics_.SendRemoteConfigValidationFailedEvent(std::string(configType), errorMessage, url);
  }

 private:
  analytics::IAnalytics& analytics_;
};

// Sends an event when consent to the advertising id is granted. It, too, only refers to the
// analytics.
class AdvertisingIdEventListener : public ads::IAdvertisingIdAnalyticsEventListener {
 public:
  explicit AdvertisingIdEventListener(analytics::IAnalytics& analytics) : analytics_(analytics) {}
  void OnAdvertisingIdConsentGranted() override { analytics_.SendAdvertisingIdConsentEvent(); }

 private:
  analytics::IAnalytics& analytics_;
};

// Filled with push_back because a unique_ptr can't be copied out of an initializer list.
std::vector<std::unique_ptr<analytics::ICrashlyticsSink>> CrashReporters(foundation::ILoggerFactory& loggerFactory) {
  std::vector<std::unique_ptr<analytics::ICrashlyticsSink>> sinks;
  sinks.push_back(std::make_unique<analytics::FirebaseCrashlyticsSink>(loggerFactory));
  sinks.push_back(std::make_unique<analytics::EngineCrashReportSink>(loggerFactory));
  return sinks;
}

}  // namespace

// appInfo in this list is the member, which is declared before connection and so is already set
// when connection reads it. A missing runtime address becomes an empty string, so the connection
// is made all the same.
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
  // Its users hold this proxy by shared pointer, so it lives as long as the last of them. The
  // lambda for the counter holds it as well, and asks for the updating user when it is called, not
  // while the pipeline is built.
  const auto proxy = std::make_shared<HostAnalyticsProxy>(appInfo, deviceInfo, dateTimeProvider, config, firebaseConfig,
                                                          data, connection, loggerFactory);
  const auto& folder = base::Context::Current().Get<engine::Folders>().persistent;
  analytics = AnalyticsBuilder(proxy, std::make_shared<EventCounter>(folder, [proxy] { return proxy->UpdatingUser(); }))
                  .WithGlobalDecorators({std::make_shared<AnalyticsTrackerDecorator>(proxy),
                                         std::make_shared<GameRoundIdDecorator>(proxy)})
                  .WithMemoryInfoDecorators({std::make_shared<MemoryInfoDecorator>(proxy)})
                  .WithGlobalSinks({std::make_shared<HalvesterAnalyticsSink>(
                                        GetAnalyticsLogger<HalvesterAnalyticsSink>(loggerFactory), proxy),
                                    std::make_shared<FirebaseAnalyticsSink>(
                                        GetAnalyticsLogger<FirebaseAnalyticsSink>(loggerFactory), proxy)})
                  .Build();
  // Added after Build, on top of the sinks that are there in any run.
  if (foundation::CommandLine::Get("debug"))
    analytics->AddSinks({debug::AnalyticsDebuggerSink::Instance()}, {EventCategories::Global});
  // The provider gets a plain pointer and the composer keeps the ownership, so the listener has to
  // stay in its member for as long as the provider may call it. The same holds for the advertising
  // id's listener below.
  remoteConfigEventListener = std::make_unique<RemoteConfigEventListener>(*analytics);
  remoteConfigProvider.RegisterAnalyticsEventListener(remoteConfigEventListener.get());
  advertisingIdEventListener = std::make_unique<AdvertisingIdEventListener>(*analytics);
  advertisingIdManager.RegisterAnalyticsEventListener(advertisingIdEventListener.get());
}

// Initialises the analytics before the first event goes out. A first run sends the open event, the
// first start time and the state of ad tracking; a later run sends the ordinary start time
// instead.
void AnalyticsComposer::Init() {
  analytics->Init();
  if (appInfo.FirstStartup()) analytics->SendHostAppFirstOpenEvent();
  const auto version = appInfo.AppVersion(), previous = appInfo.PreviousAppVersion();
  // If 1.4.0 ran before and 1.5.0 runs now, the event gets 1.4.0 as the previous version and 1.5.0
  // twice, as the current version and as the last argument. An unchanged version sends no update.
  if (version != previous) {
    const auto now = version.ToString();
    analytics->SendHostAppUpdateEvent(previous.ToString(), now, analytics::VelmorScreenNames::AppStart, std::nullopt,
                                      now);
  }
  // The first time would be the engine's, but its clock stands still in the first frame, in which all this happens.
  const auto manual = startupTime.GetTimeSinceManualStartupMs(), process = startupTime.GetTimeSinceProcessLaunchMs();
  // manual fills the first two places: with 800 ms since the manual start and 1200 ms since the
  // process launch, the event gets 800, 800 and 1200.
  if (appInfo.FirstStartup()) {
    analytics->SendHostAppStartTimeFirstEvent(manual, manual, process);
    Detach(SendAdTracking());
  } else {
    analytics->SendHostAppStartTimeEvent(manual, manual, process);
  }
}

// Goes on when the fetch has an answer, and uses the composer's analytics then, so the composer
// must still exist. An empty id counts as limited tracking, as does the ZeroAdvertisingId
// constant; another id counts as not limited.
base::Task<> AnalyticsComposer::SendAdTracking() {
  const auto id = co_await advertisingIdManager.FetchAdvertisingId(10'000, true);
  if (id.empty() || id == ads::AdvertisingIdConstants::ZeroAdvertisingId)
    analytics->SendHostAdTrackingLimitedEvent();
  else
    analytics->SendHostAdTrackingNotLimitedEvent();
}

CrashlyticsComposer::CrashlyticsComposer(foundation::ILoggerFactory& loggerFactory,
                                         const foundation::IAppInfoProvider& itsAppInfo,
                                         ads::IAdvertisingIdManager& itsAdvertisingIdManager)
    : appInfo(itsAppInfo), advertisingIdManager(itsAdvertisingIdManager), crashlytics(CrashReporters(loggerFactory)) {}

// The first two values are set at once, the third when the fetch returns. A crash before that is
// reported without this run's idfa.
base::Task<> CrashlyticsComposer::SetMetadata() {
  crashlytics.SetMetadata("external_id", appInfo.ExternalId());
  crashlytics.SetMetadata("idfv", appInfo.Idfv());
  crashlytics.SetMetadata("idfa", co_await advertisingIdManager.FetchAdvertisingId(10'000, true));
}

// config and data are declared above the manager, so both exist when it is made from them. data is
// absent from this list because its declaration already gives its path.
AttributionComposer::AttributionComposer(liveops::IRemoteConfigProvider& remoteConfig,
                                         const foundation::IAppInfoProvider& appInfo, analytics::PushToken pushToken,
                                         foundation::ILoggerFactory& loggerFactory, analytics::IAnalytics& analytics)
    : config(remoteConfig),
      attributionManager(std::make_shared<analytics::AdjustAttributionManager>(loggerFactory, appInfo,
                                                                               std::move(pushToken), config, data)) {
  // The manager is a sink itself. It is handed over as a shared pointer, so the composer and the
  // analytics can both hold it.
  analytics.AddSinks({attributionManager}, {analytics::EventCategories::Global});
}

// Both settings records are made before the manager that takes them. The push token is moved into
// the manager and is not to be read in here afterwards.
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
  // Unlike the Adjust manager, this one isn't added directly: a sink made from it joins the
  // analytics.
  analytics.AddSinks({std::make_shared<analytics::AppsflyerSink>(appsflyerManager)},
                     {analytics::EventCategories::Global});
}

}  // namespace host
