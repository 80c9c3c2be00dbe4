/*
 * Fits the navigation screen and the start popups with the services they need. The navigation
 * constructor sets up a screen that it is given; the popup constructor first builds its texts,
 * settings and popup manager, then makes four popups and registers them one by one.
 */
#include "host/composers/ui.h"

namespace host {

NavigationComposer::NavigationComposer(ui::ResourcesNavigationScreen& itsNavigation, ui::ScreenManager& screenManager,
                                       ui::ScreenTemplateNamesContainer screenTemplateNames, ads::IAdManager& adManager,
                                       analytics::IAnalytics& analytics)
    : navigation(itsNavigation) {
  // The names were taken by value, so they can be moved into the provider. It is set before Init,
  // so the screen already has it by then.
  navigation.SetScreenTemplateProvider(
      std::make_shared<ui::UiScreenTemplateProviderFromResources>(std::move(screenTemplateNames)));
  navigation.Init(adManager, analytics, screenManager);
}

PopupsComposer::PopupsComposer(liveops::IRemoteConfigProvider& remoteConfig, foundation::ILoggerFactory& loggerFactory,
                               analytics::IAnalytics& analytics, AppInfoComposer& app, ads::GoogleCmpManager& googleCmp,
                               device::IPushNotifications& pushNotifications,
                               const device::ILocalisationService& localisation, ui::INativePopup& nativePopup)
    : texts(localisation, app.deviceInfoProvider),
      config(remoteConfig),
      pushConfig(remoteConfig),
      popupManager(counters, config, loggerFactory) {
  // The popups get the address of config, a field of this composer, so they must not be used after
  // it is gone.
  popupManager.RegisterPopup(std::make_shared<ads::GoogleCmpPopup>(&config, loggerFactory, analytics,
                                                                   app.dataRegulationsInfoProvider, googleCmp));
  popupManager.RegisterPopup(
      std::make_shared<device::PushNotificationsPopup>(&config, pushConfig, loggerFactory, pushNotifications));
  popupManager.RegisterPopup(std::make_shared<device::PushNotificationsRetryPopup>(
      &config, loggerFactory, pushNotifications, texts, nativePopup));
  popupManager.RegisterPopup(
      std::make_shared<ui::RateUsPopup>(&config, loggerFactory, ui::NativeReviewPlugin::Create()));
}

}  // namespace host
