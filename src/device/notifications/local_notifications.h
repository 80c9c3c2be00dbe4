/*
 * The Android side of the app's own notifications: requests go out to the phone, and what it
 * reports comes back as two events. Init makes the subscriptions that feed them and should run
 * once, as another call would subscribe again.
 */
#pragma once
#include <set>

#include "device/notifications/host_push_notifications_proxy.h"
#include "device/notifications/i_notification_parts.h"
#include "sdk/notifications.h"

namespace device {

class AndroidLocalNotifications final : public ILocalNotifications {
 public:
  AndroidLocalNotifications(HostPushNotificationsProxy& proxy, foundation::ILoggerFactory& loggerFactory);

  base::Event<const NotificationData&>& OnNotificationOpened() override { return opened_; }
  base::Event<const NotificationData&>& OnNotificationReceived() override { return received_; }
  void Init() override;
  // In place of those of the last time, also in another run.
  void SetupCategories(const std::vector<CategoryRequest>& categories) override;
  std::vector<std::string> ScheduleNotification(const NotificationRequest& request,
                                                const NotificationTimeRequest& time) override;
  void Cancel(const std::string& id) override;
  void CancelAll() override;

 private:
  void OnFocusChanged(bool hasFocus);
  void CheckOpened();
  void OnReceived(const sdk::PostedNotification& notification);
  NotificationData Convert(const sdk::PostedNotification& notification) const;
  std::int32_t NewId();

  HostPushNotificationsProxy& proxy_;
  foundation::ILogger& logger_;
  base::Event<const NotificationData&> opened_;
  base::Event<const NotificationData&> received_;
  // Id last reported as opened. NewId doesn't give out 0, so the initial value matches none of its
  // ids.
  std::int32_t lastHandledId_ = 0;
  // Ids given out by this object; cancelling doesn't free one for use again.
  std::set<std::int32_t> usedIds_;
  std::vector<base::Subscription> subscriptions_;
};

}  // namespace device
