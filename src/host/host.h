#pragma once
#include "host/modules.h"

namespace host {

// The services of the app, each the only one of its kind.
class Host {
 public:
  explicit Host(SceneParts scene) : modules(std::move(scene)) {}
  void Initialize() { modules.Initialize(foundation::LoggerFactory::Default().GetLogger({"QLXSDK", "Host"})); }

  ads::IAdManager& AdManager() { return modules.ads.adManager; }
  analytics::IAnalytics& Analytics() { return *modules.analytics.analytics; }
  game::AppData& AppData() { return modules.appData.appData; }
  foundation::IAppInfoProvider& AppInfoProvider() { return modules.appInfo.appInfoProvider; }
  meta::AvatarsCustomisationManager& AvatarsCustomisationManager() { return modules.avatars.manager; }
  meta::ChangeHandPowerUpManager& ChangeHandPowerUpManager() { return modules.changeHand.manager; }
  game::GameFactory& GameFactory() { return modules.gameFactory.gameFactory; }
  device::HapticFeedbackManager& HapticFeedbackManager() { return modules.haptic.manager; }
  bots::HintConfigManager& HintConfigManager() { return modules.hint.manager; }
  game::HighBidSeedManager& HighBidSeedManager() { return modules.highBid.highBidSeedManager; }
  foundation::ILoggerFactory& LoggerFactory() { return modules.utilities.loggerFactory; }
  meta::PlayedCardsConfigManager& PlayedCardsManager() { return modules.playedCards.manager; }
  ui::IPopupManager& PopupManager() { return modules.popups.popupManager; }
  meta::RateUsFlowController& RateUsFlowController() { return modules.rateUs.controller; }
  liveops::IRemoteConfigProvider& RemoteConfigProvider() { return *modules.remoteConfig.provider; }
  meta::ReplayRoundPowerupManager& ReplayRoundPowerupManager() { return modules.replayRound.manager; }
  game::ISave& Save() { return modules.save.save; }
  foundation::ISessionService& SessionService() { return modules.session.sessionService; }
  game::SessionLengthProvider& SessionLengthProvider() { return modules.sessionLength.sessionLengthProvider; }
  game::ISettings& Settings() { return modules.settings.settings; }
  meta::IStatistics& Statistics() { return modules.statistics.statistics; }
  game::TramManager& TramManager() { return modules.tram.tramManager; }

  Modules modules;
};

}  // namespace host
