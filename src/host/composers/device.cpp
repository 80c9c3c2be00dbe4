/*
 * Builds the push notifications and registers a simulated notification centre with the engine's
 * plugins.
 */
#include "host/composers/device.h"

#include "engine/device/plugins.h"
#include "sdk/permission_dialog.h"

namespace host {

// data isn't in the list: its declaration gives its path and defaults, and it is ready before
// proxy takes it.
PushNotificationsComposer::PushNotificationsComposer(foundation::ILoggerFactory& loggerFactory,
                                                     const foundation::IAppInfoProvider& appInfo,
                                                     foundation::ILifecycleEvents& lifecycleEvents,
                                                     analytics::IAnalytics& analytics)
    : proxy(loggerFactory, appInfo, lifecycleEvents, data),
      local(proxy, loggerFactory),
      remote(proxy, permissions, loggerFactory),
      tokenSender(proxy, loggerFactory),
      pushNotifications(analytics, permissions, remote, local, tokenSender, loggerFactory) {
  const auto phone = std::make_shared<sdk::SimulatedNotificationCenter>();
  // Set before the centre is registered, so whoever finds it there can already ask the player.
  phone->ask = sdk::PermissionDialog::Ask;
  base::Context::Current().Get<engine::Plugins>().Set<sdk::INotificationCenter>(phone);
}

}  // namespace host
