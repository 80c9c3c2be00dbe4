/*
 * Gives the rest of the app one object from which its services can be fetched. Constructing a Host
 * builds the modules out of the scene's parts, and Initialize then starts them as a separate step,
 * so in between the services can be reached but have not been started. The accessors store
 * nothing: they reach through the composer that holds the service and return a reference, often
 * typed as an interface. Such a reference should be used only while the Host lives.
 */
#pragma once
#include "host/modules.h"

namespace host {

// The services of the app by their names, each the only one of its kind.
class Host {
 public:
  // The parts are moved on, so the caller's SceneParts is spent afterwards. The modules have all
  // been made when this returns.
  explicit Host(SceneParts scene) : modules(std::move(scene)) {}
  // The logger comes straight from the default factory, which is also the one that LoggerFactory()
  // returns.
  void Initialize() { modules.Initialize(foundation::LoggerFactory::Default().GetLogger({"QLXSDK", "Host"})); }

  // Many methods here bear the name of the type they return. Inside the class the bare name means
  // the method, so the type needs its namespace in front.
  meta::AchievementManager& AchievementManager() { return modules.achievement.manager; }
  ads::IAdManager& AdManager() { return modules.ads.adManager; }
  ads::IAdvertisingIdManager& AdvertisingIdManager() { return modules.advertisingId.advertisingIdManager; }
  // The composer holds this one by pointer, and it is dereferenced without a check, so the
  // composer's constructor must have set it. The same goes for the other accessors that return
  // with a star.
  analytics::IAnalytics& Analytics() { return *modules.analytics.analytics; }
  analytics::GameEventDecorators& AnalyticsDecorators() { return modules.velmorAnalytics.decorators; }
  game::AppData& AppData() { return modules.appData.appData; }
  foundation::IAppInfoProvider& AppInfoProvider() { return modules.appInfo.appInfoProvider; }
  analytics::AppsflyerManager& AppsflyerManager() { return modules.appsflyer.appsflyerManager; }
  analytics::IAttributionManager& AttributionManager() { return *modules.attribution.attributionManager; }
  meta::AvatarsCustomisationManager& AvatarsCustomisationManager() { return modules.avatars.manager; }
  meta::InitialAmountReceiveChecker& BaseInventoryChecker() { return modules.baseInventoryChecker.checker; }
  meta::ChangeHandPowerUpManager& ChangeHandPowerUpManager() { return modules.changeHand.manager; }
  liveops::events::ICompletedEventRepository& CompletedEventRepository() {
    return modules.eventScheduler.completedEventRepository;
  }
  analytics::ICrashlytics& Crashlytics() { return modules.crashlytics.crashlytics; }
  foundation::IDataRegulationsInfoProvider& DataRegulationsInfoProvider() {
    return modules.appInfo.dataRegulationsInfoProvider;
  }
  // The module took this provider from the base context, so the Host does not own what it returns
  // here.
  foundation::IDateTimeProvider& DateTimeProvider() { return modules.utilities.dateTimeProvider; }
  foundation::IDeviceInfoProvider& DeviceInfoProvider() { return modules.appInfo.deviceInfoProvider; }
  bots::DynamicDifficultyAdjustmentManager& DifficultyAdjustmentManager() { return modules.difficulty.manager; }
  liveops::events::IEventRepository& EventRepository() { return modules.eventScheduler.eventRepository; }
  liveops::events::IEventScheduler& EventScheduler() { return modules.eventScheduler.eventScheduler; }
  liveops::events::IEventService& EventService() { return *modules.eventScheduler.eventService; }
  liveops::IFileDownloader& FileDownloader() { return modules.utilities.fileDownloader; }
  game::GameFactory& GameFactory() { return modules.gameFactory.gameFactory; }
  // The reference takes no share in the server's lifetime. By the time the composer is gone,
  // Destroy has been called on the server.
  liveops::IGameServer& GameServer() { return *modules.gameServer.gameServer; }
  ads::GoogleCmpManager& GoogleCmpManager() { return modules.googleCmp.manager; }
  device::IHapticFeedback& HapticFeedback() { return *modules.hapticFeedback.hapticFeedback; }
  // Not the object that HapticFeedback() returns, but a manager from another module that was made
  // with it.
  device::HapticFeedbackManager& HapticFeedbackManager() { return modules.haptic.manager; }
  meta::HintConfigManager& HintConfigManager() { return modules.hint.manager; }
  game::HighBidSeedManager& HighBidSeedManager() { return modules.highBid.highBidSeedManager; }
  device::ILocalisationService& I2LocService() { return modules.i2Loc.i2LocService; }
  meta::IInventory& Inventory() { return modules.inventory.inventory; }
  leaderboards::ILeaderboards& Leaderboards() { return modules.leaderboards.leaderboards; }
  foundation::ILifecycleEvents& LifecycleEvents() { return modules.appLifecycle.LifecycleEvents(); }
  foundation::ILoggerFactory& LoggerFactory() { return modules.utilities.loggerFactory; }
  ui::INativePopup& NativePopup() { return *modules.nativePopup.nativePopup; }
  ui::INavigation& Navigation() { return modules.navigation.navigation; }
  liveops::events::IOnboardingManager& OnboardingManager() { return modules.eventScheduler.onboardingManager; }
  liveops::events::Ordell& Ordell() { return modules.ordell.ordell; }
  meta::PlayedCardsConfigManager& PlayedCardsManager() { return modules.playedCards.manager; }
  ui::IPopupManager& PopupManager() { return modules.popups.popupManager; }
  // The same object as PopupManager(), seen through its debugging interface.
  ui::IPopupManagerDebugger& PopupManagerDebugger() { return modules.popups.popupManager; }
  device::IPushNotifications& PushNotifications() { return modules.pushNotifications.pushNotifications; }
  meta::RateUsFlowController& RateUsFlowController() { return modules.rateUs.manager; }
  liveops::IRemoteConfigProvider& RemoteConfigProvider() { return *modules.remoteConfig.provider; }
  meta::ReplayRoundPowerupManager& ReplayRoundPowerupManager() { return modules.replayRound.manager; }
  game::ISave& Save() { return modules.save.save; }
  foundation::ISessionInfoProvider& SessionInfoProvider() { return modules.session.sessionService; }
  // The same object as SessionInfoProvider(), seen through another interface.
  foundation::ISessionService& SessionService() { return modules.session.sessionService; }
  game::SessionLengthProvider& SessionLengthProvider() { return modules.sessionLength.sessionLengthProvider; }
  game::ISettings& Settings() { return modules.settings.settings; }
  foundation::IStartupTimeProvider& StartupTimeProvider() { return modules.appInfo.startupTimeProvider; }
  meta::IStatistics& Statistics() { return modules.statistics.statistics; }
  analytics::Telemetry& Telemetry() { return modules.telemetry.telemetry; }
  foundation::ITickableService& TickableService() { return modules.appLifecycle.TickableService(); }
  game::TramManager& TramManager() { return modules.tram.manager; }
  campaigns::VelmorLiveOps& VelmorLiveOps() { return modules.liveOps.velmorLiveOps; }
  meta::XpConfigManager& XpConfigManager() { return modules.xp.manager; }
  support::VelmorZendeskManager& ZendeskManager() { return modules.zendesk.zendeskManager; }

  // Some modules are given lambdas that hold the address of this object, so it has to stay where
  // it was built.
  Modules modules;
};

}  // namespace host
