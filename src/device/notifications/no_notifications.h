/*
 * Lets code that uses notifications run unchanged where there are none. Calls are accepted and
 * post nothing, the events can be subscribed to but aren't raised here, and permission reads as
 * authorized, so nothing waits for a player's consent.
 */
#pragma once
#include "device/notifications/i_notification_parts.h"

// For platforms without notifications.
namespace device {

class DummyLocalNotifications final : public ILocalNotifications {
 public:
  // What the last SetupCategories asked for, open to be read back; the class itself makes no use
  // of it.
  std::vector<CategoryRequest> categories;

  base::Event<const NotificationData&>& OnNotificationOpened() override { return never_; }
  base::Event<const NotificationData&>& OnNotificationReceived() override { return never_; }
  void Init() override {}
  void SetupCategories(const std::vector<CategoryRequest>& requested) override { categories = requested; }
  std::vector<std::string> ScheduleNotification(const NotificationRequest&, const NotificationTimeRequest&) override {
    // No ids, as nothing was posted that could be cancelled.
    return {};
  }
  void Cancel(const std::string&) override {}
  void CancelAll() override {}

 private:
  // One event serves both getters because neither is raised. It is a member since they return a
  // reference.
  base::Event<const NotificationData&> never_;
};

class DummyRemotePushNotifications final : public IRemotePushNotifications {
 public:
  base::Event<const NotificationData&>& OnPushNotificationOpened() override { return never_; }
  base::Event<const NotificationData&>& OnPushNotificationReceived() override { return never_; }
  base::Event<const std::string&>& OnPushTokenChanged() override { return noToken_; }
  std::optional<std::string> PushToken() const override { return std::nullopt; }
  std::string UserId() const override { return {}; }
  void Init() override {}

 private:
  base::Event<const NotificationData&> never_;
  base::Event<const std::string&> noToken_;
};

// Nobody has to be asked.
class DummyPushNotificationsPermissions final : public IPushNotificationsPermissions {
 public:
  base::Event<device::PermissionStatus>& PermissionStatusChanged() override { return never_; }
  base::Task<device::PermissionStatus> RequestPermission() override {
    // Already finished when returned, and taken from PermissionStatus() so that asking and looking
    // agree.
    return base::Task<device::PermissionStatus>::FromResult(PermissionStatus());
  }
  device::PermissionStatus PermissionStatus() const override { return device::PermissionStatus::Authorized; }
  void Init() override {}

 private:
  base::Event<device::PermissionStatus> never_;
};

}  // namespace device
