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
  game::GameFactory& GameFactory() { return modules.gameFactory.gameFactory; }
  game::HighBidSeedManager& HighBidSeedManager() { return modules.highBid.highBidSeedManager; }
  foundation::ILoggerFactory& LoggerFactory() { return modules.utilities.loggerFactory; }
  ui::IPopupManager& PopupManager() { return *modules.popups.popupManager; }
  liveops::IRemoteConfigProvider& RemoteConfigProvider() { return *modules.remoteConfig.provider; }
  game::ISave& Save() { return modules.save.save; }
  foundation::ISessionService& SessionService() { return modules.session.sessionService; }
  game::SessionLengthProvider& SessionLengthProvider() { return modules.sessionLength.sessionLengthProvider; }
  game::ISettings& Settings() { return modules.settings.settings; }

  Modules modules;
};

}  // namespace host
