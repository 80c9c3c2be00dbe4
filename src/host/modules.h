/*
 * Builds the app's web of services while a single Modules object is being constructed. The
 * constructor stores the parts that come from the scene; then the initialisers of the fields run
 * from top to bottom, and the Make calls take services out of composers made higher up. A field's
 * place in the class is thus its place in the build, and one declared further down would be read
 * before it is bound. The private helpers bundle services that several modules share and are held
 * to the same rule. Where a value is wanted only later, a lambda is passed that looks it up when
 * called.
 */
#pragma once
#include "engine/scene/ref.h"
#include "foundation/app/lifecycle_events.h"
#include "host/composers/ads.h"
#include "host/composers/analytics.h"
#include "host/composers/campaigns.h"
#include "host/composers/device.h"
#include "host/composers/foundation.h"
#include "host/composers/game.h"
#include "host/composers/leaderboards.h"
#include "host/composers/liveops.h"
#include "host/composers/meta.h"
#include "host/composers/support.h"
#include "host/composers/ui.h"
#include "liveops/events/composers.h"
#include "ui/tech_art_proxy.h"

namespace host {

// What only the first scene has.
struct SceneParts {
  // Dereferenced, like screenManager, when the navigation module is made, so both must refer to
  // something by then.
  engine::Ref<ui::ResourcesNavigationScreen> navigation;
  engine::Ref<ui::ScreenManager> screenManager;
  ui::ScreenTemplateNamesContainer screenTemplateNames;
  engine::Ref<ads::AdBlocker> adBlocker;
  device::HapticFeedbackProvider* hapticFeedbackProvider = nullptr;  // may be missing
};

// All that the app is composed of. The modules are made in this order, each from those above it, and started in the
// same order.
struct Modules : Composition {
  explicit Modules(SceneParts itsScene);

  // Has to stay above the modules: the haptic, ads and navigation modules are given parts of it
  // while they are being made.
  SceneParts scene;

  // Make comes from the Composition base, which is complete before these fields are initialised.
  // The fields are references, so their own end destroys no module.
  foundation::AppLifecycleComposer& appLifecycle = Make<foundation::AppLifecycleComposer>();
  NativePopupComposer& nativePopup = Make<NativePopupComposer>();
  AdvertisingIdComposer& advertisingId = Make<AdvertisingIdComposer>();
  GoogleCmpComposer& googleCmp = Make<GoogleCmpComposer>();
  UtilitiesComposer& utilities = Make<UtilitiesComposer>();
  // This and the next are short names for services that many modules below take. They are bound
  // through utilities, so they have to follow it.
  foundation::ILoggerFactory& loggers = utilities.loggerFactory;
  liveops::IFileDownloader& downloader = utilities.fileDownloader;
  SaveComposer& save = Make<SaveComposer>();
  RemoteConfigComposer& remoteConfig = Make<RemoteConfigComposer>(loggers, downloader);
  // Bound to the object itself, not to the pointer that owns it: replacing provider later would
  // leave this reference, and the modules that were given it, without an object.
  liveops::IRemoteConfigProvider& remote = *remoteConfig.provider;
  HapticFeedbackComposer& hapticFeedback = Make<HapticFeedbackComposer>(loggers);
  InventoryComposer& inventory = Make<InventoryComposer>(save.save);
  BaseInventoryCheckerComposer& baseInventoryChecker = Make<BaseInventoryCheckerComposer>(save.save);
  AchievementComposer& achievement = Make<AchievementComposer>(loggers, save.save, utilities.dateTimeProvider);
  SettingsComposer& settings = Make<SettingsComposer>(save.save);
  AppDataComposer& appData = Make<AppDataComposer>(save.save);
  StatisticsComposer& statistics = Make<StatisticsComposer>(save.save);
  I2LocComposer& i2Loc = Make<I2LocComposer>(remote, downloader);
  TramComposer& tram = Make<TramComposer>(remote, save.save);
  HighBidComposer& highBid = Make<HighBidComposer>(remote, downloader);
  RateUsComposer& rateUs = Make<RateUsComposer>(remote, save.save);
  AvatarsCustomisationManagerComposer& avatars = Make<AvatarsCustomisationManagerComposer>(remote, save.save);
  XpComposer& xp = Make<XpComposer>(remote, inventory.inventory, save.save);
  DifficultyAdjustmentComposer& difficulty =
      Make<DifficultyAdjustmentComposer>(remote, loggers, save.save, settings.settings);
  HapticComposer& haptic = Make<HapticComposer>(*hapticFeedback.hapticFeedback, remote, settings.settings, save.save,
                                                scene.hapticFeedbackProvider);
  // The advertising id and the language are looked up anew at each call, so a change after
  // construction is seen. The two composers that the lambdas read are already made at this point.
  AppInfoComposer& appInfo = Make<AppInfoComposer>(
      remote,
      foundation::AppInfoProvider::Sources{[this] { return advertisingId.advertisingIdManager.AdvertisingId(); },
                                           [this] { return i2Loc.i2LocService.CurrentLanguageCode(); }});
  AnalyticsComposer& analytics =
      Make<AnalyticsComposer>(loggers, appInfo.appInfoProvider, appInfo.startupTimeProvider, appInfo.deviceInfoProvider,
                              remote, advertisingId.advertisingIdManager);
  analytics::IAnalytics& events = *analytics.analytics;
  CrashlyticsComposer& crashlytics =
      Make<CrashlyticsComposer>(loggers, appInfo.appInfoProvider, advertisingId.advertisingIdManager);
  liveops::events::OrdellComposer& ordell = Make<liveops::events::OrdellComposer>(appInfo.appInfoProvider, loggers);
  VelmorAnalyticsComposer& velmorAnalytics = Make<VelmorAnalyticsComposer>(events);
  // PowerUpServices() reads events, the inventory and the base inventory checker, so a module that
  // calls it can't move above those three.
  ChangeHandComposer& changeHand = Make<ChangeHandComposer>(remote, PowerUpServices(), highBid.loader);
  SessionComposer& session = Make<SessionComposer>(appLifecycle.LifecycleEvents(), events, utilities.dateTimeProvider);
  PlayedCardsComposer& playedCards = Make<PlayedCardsComposer>(remote, PowerUpServices(), save.save);
  PushNotificationsComposer& pushNotifications =
      Make<PushNotificationsComposer>(loggers, appInfo.appInfoProvider, appLifecycle.LifecycleEvents(), events);
  VelmorZendeskComposer& zendesk =
      Make<VelmorZendeskComposer>(appInfo.appInfoProvider, appInfo.deviceInfoProvider,
                                  advertisingId.advertisingIdManager, i2Loc.i2LocService, loggers, events);
  ReplayRoundPowerupComposer& replayRound = Make<ReplayRoundPowerupComposer>(remote, PowerUpServices(), save.save);
  HintComposer& hint = Make<HintComposer>(remote, PowerUpServices());
  liveops::events::EventSchedulerComposer& eventScheduler = Make<liveops::events::EventSchedulerComposer>(
      loggers, ordell.ordell, utilities.dateTimeProvider, appLifecycle.TickableService());
  VelmorAdsComposer& ads = Make<VelmorAdsComposer>(
      remote, appInfo.appInfoProvider, appLifecycle.LifecycleEvents(), advertisingId.advertisingIdManager,
      crashlytics.crashlytics, session.sessionService, downloader, utilities.dateTimeProvider, events, scene.adBlocker);
  SessionLengthProviderComposer& sessionLength = Make<SessionLengthProviderComposer>(session.sessionService, save.save);
  PopupsComposer& popups =
      Make<PopupsComposer>(remote, loggers, events, appInfo, googleCmp.manager, pushNotifications.pushNotifications,
                           i2Loc.i2LocService, *nativePopup.nativePopup);
  // ItsPushToken() gives a function and not a token, so no token has to be there yet when this
  // module is made.
  AttributionComposer& attribution =
      Make<AttributionComposer>(remote, appInfo.appInfoProvider, ItsPushToken(), loggers, events);
  LeaderboardsComposer& leaderboards =
      Make<LeaderboardsComposer>(eventScheduler, utilities.dateTimeProvider, loggers, events, inventory.inventory,
                                 xp.manager, save.save, remote, avatars.manager);
  ui::TechArtPackageComposer& techArt = Make<ui::TechArtPackageComposer>(events, ads.adManager, remote);
  // FirstStartup() is called once, here, and telemetry gets its answer; the services beside it are
  // passed as objects that can be asked later.
  TelemetryComposer& telemetry = Make<TelemetryComposer>(
      remote,
      analytics::TelemetryServices{events, ads.adManager, appLifecycle.LifecycleEvents(), appInfo.startupTimeProvider,
                                   loggers.GetLogger({"QLXSDK", "Telemetry"}), appInfo.appInfoProvider.FirstStartup()});
  VelmorLiveOpsComposer& liveOps = Make<VelmorLiveOpsComposer>(appInfo.appInfoProvider, ads.adManager, loggers);
  // The template names are passed on without a move, so scene keeps its own; the composer moves
  // from its copy.
  NavigationComposer& navigation = Make<NavigationComposer>(*scene.navigation, *scene.screenManager,
                                                            scene.screenTemplateNames, ads.adManager, events);
  GameServerComposer& gameServer = Make<GameServerComposer>(
      loggers, utilities.dateTimeProvider, appInfo, session.sessionService, advertisingId.advertisingIdManager, remote,
      events, appLifecycle.LifecycleEvents(), *attribution.attributionManager);
  // GameFeatures() and Tracking() gather services from many modules. The last made of these is
  // liveOps, so this has to stay below it.
  GameFactoryComposer& gameFactory =
      Make<GameFactoryComposer>(settings.settings, appData.appData, highBid.highBidSeedManager, difficulty.manager,
                                GameFeatures(), Tracking(), rateUs.manager, leaderboards.leaderboards, remote, loggers);
  VelmorPopupManagerComposer& velmorPopups =
      Make<VelmorPopupManagerComposer>(popups.popupManager, remote, appInfo.dataRegulationsInfoProvider, loggers,
                                       save.save, rateUs.manager, events, navigation.navigation);
  // Needs the server itself, so it has to follow gameServer, which in turn needs the attribution
  // module.
  AppsflyerComposer& appsflyer =
      Make<AppsflyerComposer>(remote, appInfo.appInfoProvider, advertisingId.advertisingIdManager, ItsPushToken(),
                              loggers, events, *gameServer.gameServer);

 private:
  // What several modules take together.
  analytics::PushToken ItsPushToken() const {
    // Asks for the token at each call. The lambda holds the address of this object, so it must not
    // be called once Modules is gone.
    return [this] { return pushNotifications.pushNotifications.PushToken(); };
  }
  meta::PowerUpServices PowerUpServices() const { return {inventory.inventory, baseInventoryChecker.checker, events}; }
  // The values are matched by position, so their order has to follow the order in which the
  // returned type takes them.
  meta::GameFeatures GameFeatures() const {
    return {save.save,
            events,
            liveOps.velmorLiveOps,
            inventory.inventory,
            statistics.statistics,
            xp.manager,
            achievement.manager,
            avatars.manager,
            hint.manager,
            changeHand.manager,
            replayRound.manager,
            playedCards.manager};
  }
  analytics::GameTracking Tracking() const {
    // Two groups in nested braces: seven values for the first and three for the second, with
    // events and the save in both.
    return {{events, save.save, appLifecycle.LifecycleEvents(), statistics.statistics, liveOps.velmorLiveOps,
             velmorAnalytics.decorators, settings.settings},
            {events, save.save, sessionLength.sessionLengthProvider}};
  }
};

}  // namespace host
