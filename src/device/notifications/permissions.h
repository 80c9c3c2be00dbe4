/*
 * Gives PushNotifications and the remote part the phone's notification permission through a common
 * interface: the status can be read, asked for and listened to. Listeners hang on changed_. The
 * proxy is held by reference, so it has to outlive this object.
 */
#pragma once
#include "device/notifications/host_push_notifications_proxy.h"
#include "device/notifications/i_notification_parts.h"

namespace device {

class AndroidPushNotificationsPermissions final : public IPushNotificationsPermissions {
 public:
  // The status that everybody was told of last.
  static constexpr auto CachedStatusKey = "QLX_PushNotifications_CachedPermissionStatus";

  explicit AndroidPushNotificationsPermissions(HostPushNotificationsProxy& proxy) : proxy_(proxy) {}

  base::Event<device::PermissionStatus>& PermissionStatusChanged() override { return changed_; }
  base::Task<device::PermissionStatus> RequestPermission() override;
  device::PermissionStatus PermissionStatus() const override;
  void Init() override;

 private:
  void CheckForChange(device::PermissionStatus status);

  HostPushNotificationsProxy& proxy_;
  base::Event<device::PermissionStatus> changed_;
  base::Subscription focused_;
};

}  // namespace device
