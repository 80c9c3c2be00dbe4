#pragma once
#include "engine/scene/ref.h"
#include "host/composers/composer.h"
#include "host/composers/game.h"
#include "host/composers/services.h"
#include "host/waiting/composers.h"
#include "ui/tech_art_proxy.h"

namespace host {

// What only the first scene has.
struct SceneParts {
  engine::Ref<ui::ResourcesNavigationScreen> navigation;
  engine::Ref<ui::ScreenManager> screenManager;
  ui::ScreenTemplateNamesContainer screenTemplateNames;
};

// All that the app is composed of. The modules are made in this order, each from those above it, and started in the
// same order. Those in `waiting` do nothing yet.
struct Modules : Composition {
  explicit Modules(SceneParts itsScene) : scene(std::move(itsScene)) {}

  SceneParts scene;

  // clang-format off
  foundation::AppLifecycleComposer& appLifecycle = Make<foundation::AppLifecycleComposer>();
  NativePopupComposer& nativePopup = Make<NativePopupComposer>();
  waiting::AdvertisingIdComposer& advertisingId = Make<waiting::AdvertisingIdComposer>();
  waiting::GoogleCmpComposer& googleCmp = Make<waiting::GoogleCmpComposer>();
  UtilitiesComposer& utilities = Make<UtilitiesComposer>();
  SaveComposer& save = Make<SaveComposer>();
  RemoteConfigComposer& remoteConfig = Make<RemoteConfigComposer>(utilities.loggerFactory, utilities.fileDownloader);
  waiting::HapticFeedbackComposer& hapticFeedback = Make<waiting::HapticFeedbackComposer>();
  waiting::InventoryComposer& inventory = Make<waiting::InventoryComposer>();
  waiting::BaseInventoryCheckerComposer& baseInventoryChecker = Make<waiting::BaseInventoryCheckerComposer>();
  waiting::AchievementComposer& achievement = Make<waiting::AchievementComposer>();
  SettingsComposer& settings = Make<SettingsComposer>(save.save);
  AppDataComposer& appData = Make<AppDataComposer>(save.save);
  waiting::StatisticsComposer& statistics = Make<waiting::StatisticsComposer>();
  I2LocComposer& i2Loc = Make<I2LocComposer>();
  waiting::TramComposer& tram = Make<waiting::TramComposer>();
  HighBidComposer& highBid = Make<HighBidComposer>(*remoteConfig.provider, utilities.fileDownloader);
  waiting::RateUsComposer& rateUs = Make<waiting::RateUsComposer>();
  waiting::AvatarsCustomisationManagerComposer& avatars = Make<waiting::AvatarsCustomisationManagerComposer>();
  waiting::XpComposer& xp = Make<waiting::XpComposer>();
  DifficultyAdjustmentComposer& difficulty = Make<DifficultyAdjustmentComposer>(
      *remoteConfig.provider, utilities.loggerFactory, save.save, settings.settings);
  waiting::HapticComposer& haptic = Make<waiting::HapticComposer>();
  AppInfoComposer& appInfo = Make<AppInfoComposer>(
      *remoteConfig.provider, foundation::AppInfoProvider::Sources{
          advertisingId.AdvertisingId, [this] { return i2Loc.texts.CurrentLanguage(); }});
  AnalyticsComposer& analytics = Make<AnalyticsComposer>(
      utilities.loggerFactory, appInfo.appInfoProvider, appInfo.startupTimeProvider);
  waiting::CrashlyticsComposer& crashlytics = Make<waiting::CrashlyticsComposer>();
  waiting::OrdellComposer& ordell = Make<waiting::OrdellComposer>();
  waiting::VelmorAnalyticsComposer& velmorAnalytics = Make<waiting::VelmorAnalyticsComposer>();
  waiting::ChangeHandComposer& changeHand = Make<waiting::ChangeHandComposer>();
  SessionComposer& session = Make<SessionComposer>(
      appLifecycle.LifecycleEvents(), *analytics.analytics, utilities.dateTimeProvider);
  waiting::PlayedCardsComposer& playedCards = Make<waiting::PlayedCardsComposer>();
  waiting::PushNotificationsComposer& pushNotifications = Make<waiting::PushNotificationsComposer>();
  waiting::VelmorZendeskComposer& zendesk = Make<waiting::VelmorZendeskComposer>();
  waiting::ReplayRoundPowerupComposer& replayRound = Make<waiting::ReplayRoundPowerupComposer>();
  waiting::HintComposer& hint = Make<waiting::HintComposer>();
  waiting::EventSchedulerComposer& eventScheduler = Make<waiting::EventSchedulerComposer>();
  waiting::VelmorAdsComposer& ads = Make<waiting::VelmorAdsComposer>();
  SessionLengthProviderComposer& sessionLength = Make<SessionLengthProviderComposer>(session.sessionService, save.save);
  waiting::PopupsComposer& popups = Make<waiting::PopupsComposer>();
  waiting::AttributionComposer& attribution = Make<waiting::AttributionComposer>();
  waiting::LeaderboardsComposer& leaderboards = Make<waiting::LeaderboardsComposer>();
  ui::TechArtPackageComposer& techArt = Make<ui::TechArtPackageComposer>(
      remoteConfig.registry, *analytics.analytics, ads.adManager, *remoteConfig.provider);
  waiting::TelemetryComposer& telemetry = Make<waiting::TelemetryComposer>();
  waiting::VelmorLiveOpsComposer& liveOps = Make<waiting::VelmorLiveOpsComposer>();
  NavigationComposer& navigation = Make<NavigationComposer>(
      *scene.navigation, *scene.screenManager, scene.screenTemplateNames, ads.adManager, *analytics.analytics);
  waiting::GameServerComposer& gameServer = Make<waiting::GameServerComposer>();
  GameFactoryComposer& gameFactory = Make<GameFactoryComposer>(
      save.save, settings.settings, appData.appData, highBid.highBidSeedManager);
  waiting::VelmorPopupManagerComposer& velmorPopups = Make<waiting::VelmorPopupManagerComposer>();
  waiting::AppsflyerComposer& appsflyer = Make<waiting::AppsflyerComposer>();
  // clang-format on
};

}  // namespace host
