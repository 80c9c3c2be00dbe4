// What the player hears, feels and reads, also while the app is closed.
#pragma once
#include "base/context.h"
#include "device/haptics/haptic_feedback_manager.h"
#include "device/localisation/localisation_service.h"
#include "device/notifications/local_notifications.h"
#include "device/notifications/permissions.h"
#include "device/notifications/push_notifications.h"
#include "device/notifications/remote_push_notifications.h"
#include "foundation/data/file_data_source.h"
#include "host/composers/composer.h"

namespace host {

// hapticFeedback is made from proxy, and proxy from data, so the three have to keep this order.
struct HapticFeedbackComposer {
  explicit HapticFeedbackComposer(foundation::ILoggerFactory& loggerFactory) : proxy(loggerFactory, data) {}
  // Puts the feedback into the context, so code that looks it up there has to run after this.
  void Initialize() { base::Context::Current().Set(hapticFeedback); }

  foundation::PersistentDataSource<device::HostHapticFeedbackData> data{device::HostHapticFeedbackProxy::DataPath};
  device::HostHapticFeedbackProxy proxy;
  std::shared_ptr<device::IHapticFeedback> hapticFeedback = device::HapticFeedbackFactory::Create(proxy);
};

// The constructor already hands the manager to the scene's provider, when it is complete but not
// yet started; Initialize starts it.
struct HapticComposer {
  // The scene's provider may be missing.
  HapticComposer(device::IHapticFeedback& hapticFeedback, liveops::IRemoteConfigProvider& remoteConfig,
                 game::ISettings& settings, game::ISave& save, device::HapticFeedbackProvider* provider)
      : config(remoteConfig, device::HapticConfig{}), manager(hapticFeedback, config, settings, save) {
    if (provider) provider->Initialize(manager);
  }
  void Initialize() { Start(manager); }

  ConfigSource<device::HapticConfig> config;
  device::HapticFeedbackManager manager;
};

// The service and the fetcher are given the same engine::Texts. The fetcher is also made from
// proxy and stored, so it stays last.
struct I2LocComposer {
  I2LocComposer(liveops::IRemoteConfigProvider& remoteConfig, liveops::IFileDownloader& fileDownloader)
      : config(remoteConfig), fetchedTexts(texts, proxy, fileDownloader, stored) {}
  void Initialize() { Start(fetchedTexts); }

  // Taken from the context while the composer is made, so the engine's texts must be there by
  // then.
  engine::Texts& texts = base::Context::Current().Get<engine::Texts>();
  device::LocalisationService i2LocService{texts};
  ConfigSource<device::LocalizationConfigInfo> config;
  // Made from config, so it has to stay below it.
  device::HostLocalisationProxy proxy{config};
  foundation::PersistentRawDataSource stored{device::FetchedTexts::StoredPath};
  device::FetchedTexts fetchedTexts;
};

// The constructor also registers the notification centre, so that is done before Initialize starts
// the notifications.
struct PushNotificationsComposer {
  using Proxy = device::HostPushNotificationsProxy;

  PushNotificationsComposer(foundation::ILoggerFactory& loggerFactory, const foundation::IAppInfoProvider& appInfo,
                            foundation::ILifecycleEvents& lifecycleEvents, analytics::IAnalytics& analytics);
  void Initialize() { Start(pushNotifications); }

  foundation::PersistentDataSource<device::HostPushNotificationsData> data{Proxy::DataPath, Proxy::DefaultData()};
  Proxy proxy;
  // Between proxy, from which it is made, and remote, which takes it.
  device::AndroidPushNotificationsPermissions permissions{proxy};
  device::AndroidLocalNotifications local;
  device::AndroidRemotePushNotifications remote;
  device::PushTokenSender tokenSender;
  // Last, because it is made from the permissions, both kinds of notifications and the token
  // sender.
  device::PushNotifications pushNotifications;
};

}  // namespace host
