// Screens, and the popups that come between games.
#pragma once
#include <memory>

#include "ads/consent/google_cmp_popup.h"
#include "device/notifications/push_notifications_popups.h"
#include "host/composers/foundation.h"
#include "ui/native_popup.h"
#include "ui/popups/popup_manager.h"
#include "ui/popups/rate_us_popup.h"
#include "ui/screens/resources_navigation_screen.h"

namespace host {

struct NativePopupComposer : Composer {
  std::unique_ptr<ui::INativePopup> nativePopup = ui::NativePopupFactory::Create();
};

struct NavigationComposer : Composer {
  NavigationComposer(ui::ResourcesNavigationScreen& navigation, ui::ScreenManager& screenManager,
                     ui::ScreenTemplateNamesContainer screenTemplateNames, ads::IAdManager& adManager,
                     analytics::IAnalytics& analytics);
  // The scene's own screen, only borrowed: the constructor sets it up, and Host hands it out as
  // the navigation service.
  ui::ResourcesNavigationScreen& navigation;
};

// What the remote settings may want at the start of a game. In this order they are asked.
struct PopupsComposer : Composer {
  PopupsComposer(liveops::IRemoteConfigProvider& remoteConfig, foundation::ILoggerFactory& loggerFactory,
                 analytics::IAnalytics& analytics, AppInfoComposer& app, ads::GoogleCmpManager& googleCmp,
                 device::IPushNotifications& pushNotifications, const device::ILocalisationService& localisation,
                 ui::INativePopup& nativePopup);

  ui::LocalizationHelper texts;
  // Counters and config go to the constructor of popupManager, so both have to be declared above
  // it; further down, they would be handed over before they were built.
  foundation::PersistentDataSource<ui::PopupsData> counters{ui::PopupsConstants::AppStartCountersDataPath};
  ConfigSource<ui::PopupTriggerConfig> config;
  ConfigSource<device::PushNotificationsPopupConfig> pushConfig;
  // Declared last, so it is destroyed first. The popups registered with it were given config,
  // pushConfig and texts from above, and these still exist while it goes.
  ui::PopupManager popupManager;
};

}  // namespace host
