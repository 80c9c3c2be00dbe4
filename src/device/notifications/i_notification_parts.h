#pragma once
#include "device/notifications/i_push_notifications.h"

// What notifications consist of. Each part has a second implementation for platforms that lack it.
namespace device {

// Those that the app posts itself.
class ILocalNotifications {
 public:
  virtual ~ILocalNotifications() = default;
  virtual base::Event<const NotificationData&>& OnNotificationOpened() = 0;
  virtual base::Event<const NotificationData&>& OnNotificationReceived() = 0;
  virtual void Init() = 0;
  virtual void SetupCategories(const std::vector<CategoryRequest>& categories) = 0;
  virtual std::vector<std::string> ScheduleNotification(const NotificationRequest& request,
                                                        const NotificationTimeRequest& time) = 0;
  virtual void Cancel(const std::string& id) = 0;
  virtual void CancelAll() = 0;
};

// Those that the server sends.
class IRemotePushNotifications {
 public:
  virtual ~IRemotePushNotifications() = default;
  virtual base::Event<const NotificationData&>& OnPushNotificationOpened() = 0;
  virtual base::Event<const NotificationData&>& OnPushNotificationReceived() = 0;
  virtual base::Event<const std::string&>& OnPushTokenChanged() = 0;
  virtual std::optional<std::string> PushToken() const = 0;
  virtual std::string UserId() const = 0;
  virtual void Init() = 0;
};

class IPushNotificationsPermissions {
 public:
  virtual ~IPushNotificationsPermissions() = default;
  // Once for each change, also one that was made while the app was closed.
  virtual base::Event<device::PermissionStatus>& PermissionStatusChanged() = 0;
  virtual base::Task<device::PermissionStatus> RequestPermission() = 0;
  virtual device::PermissionStatus PermissionStatus() const = 0;
  virtual void Init() = 0;
};

}  // namespace device
