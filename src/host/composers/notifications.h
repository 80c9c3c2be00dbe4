// What the phone shows while the app is closed.
#pragma once
#include "device/notifications/local_notifications.h"
#include "device/notifications/permissions.h"
#include "device/notifications/push_notifications.h"
#include "device/notifications/remote_push_notifications.h"
#include "foundation/data/file_data_source.h"
#include "host/composers/composer.h"

namespace host {

// Members build on one another from the top down: data comes first, and permissions is made from
// proxy. Keep that order, since members are built as they are declared, whatever the order in a
// constructor's list.
struct PushNotificationsComposer {
  using Proxy = device::HostPushNotificationsProxy;

  PushNotificationsComposer(foundation::ILoggerFactory& loggerFactory, const foundation::IAppInfoProvider& appInfo,
                            foundation::ILifecycleEvents& lifecycleEvents, analytics::IAnalytics& analytics);
  void Initialize() { Start(pushNotifications); }

  // The path and the default data both come from Proxy, so the stored data is described in one
  // place.
  foundation::PersistentDataSource<device::HostPushNotificationsData> data{Proxy::DataPath, Proxy::DefaultData()};
  Proxy proxy;
  device::AndroidPushNotificationsPermissions permissions{proxy};
  device::AndroidLocalNotifications local;
  device::AndroidRemotePushNotifications remote;
  device::PushTokenSender tokenSender;
  device::PushNotifications pushNotifications;
};

}  // namespace host
