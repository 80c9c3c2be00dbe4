/*
 * Declares the app's single entry to notifications and the sender that keeps the server informed.
 * PushNotifications owns none of its parts: it forwards scheduling and cancelling to the local
 * one, token and user id to the remote one, and the status to the permissions. What it owns is the
 * two events for the app, the last opened notification and its subscriptions, so the referenced
 * parts must outlive it.
 */
#pragma once
#include "analytics/i_analytics.h"
#include "device/notifications/host_push_notifications_proxy.h"
#include "device/notifications/i_notification_parts.h"

namespace device {

// Tells the server where it can reach this phone, and whether it may.
class PushTokenSender {
 public:
  PushTokenSender(HostPushNotificationsProxy& proxy, foundation::ILoggerFactory& loggerFactory);
  // Nothing is sent twice in a row.
  void SendPushToken(std::optional<std::string> token, PermissionStatus status);

 private:
  HostPushNotificationsProxy& proxy_;
  foundation::ILogger& logger_;
  // Together with lastStatus_ this is the last pair handed to the proxy. It lives in memory, so a
  // new sender starts without knowledge of earlier requests.
  std::optional<std::string> lastToken_;
  PermissionStatus lastStatus_ = PermissionStatus::NotDetermined;
};

class PushNotifications final : public IPushNotifications {
 public:
  PushNotifications(analytics::IAnalytics& analytics, IPushNotificationsPermissions& permissions,
                    IRemotePushNotifications& remote, ILocalNotifications& local, PushTokenSender& tokenSender,
                    foundation::ILoggerFactory& loggerFactory);

  base::Event<const NotificationData&>& OnPushNotificationOpened() override { return opened_; }
  base::Event<device::PermissionStatus>& OnPermissionStatusChanged() override { return permissionChanged_; }
  std::optional<std::string> PushToken() const override { return remote_.PushToken(); }
  std::string UserId() const override { return remote_.UserId(); }
  // The type is written with its namespace because inside the class the plain name means this
  // method.
  device::PermissionStatus PermissionStatus() const override { return permissions_.PermissionStatus(); }
  void Init() override;

  void SetupCategories(const std::vector<CategoryRequest>& categories) override { local_.SetupCategories(categories); }
  std::vector<std::string> ScheduleNotification(const NotificationRequest& request,
                                                const NotificationTimeRequest& time) override {
    return local_.ScheduleNotification(request, time);
  }
  void Cancel(const std::string& id) override { local_.Cancel(id); }
  void CancelAll() override { local_.CancelAll(); }

  base::Task<bool> AskForPermissionsAsync() override;
  void OpenNativeNotificationSettings() override;

 private:
  void OnTokenChanged(const std::string& token);
  void PermissionObserver(device::PermissionStatus status);
  void OnOpened(const NotificationData& notification);
  void OnReceived(const NotificationData& notification);
  void LogInfo(const std::string& message) const;

  analytics::IAnalytics& analytics_;
  IPushNotificationsPermissions& permissions_;
  IRemotePushNotifications& remote_;
  ILocalNotifications& local_;
  PushTokenSender& tokenSender_;
  foundation::ILogger& logger_;
  std::optional<NotificationData> lastOpened_;
  // Gives a subscriber the last opened notification, if there is one. A notification that started
  // the app is opened during Init, perhaps before the app listens, and would be missed otherwise.
  base::Event<const NotificationData&> opened_{[this](const auto& subscriber) {
    if (lastOpened_) subscriber(*lastOpened_);
  }};
  base::Event<device::PermissionStatus> permissionChanged_;
  // Their callbacks capture this. Declared last, they are destroyed first, while the members used
  // by the handlers still exist.
  std::vector<base::Subscription> subscriptions_;
};

}  // namespace device
