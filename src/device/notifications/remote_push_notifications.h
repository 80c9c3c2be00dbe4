/*
 * Declares the Android receiver of remote notifications and the scene component that the phone
 * talks to. The component does nothing but turn calls by name into events;
 * AndroidRemotePushNotifications subscribes to them in Init, applies the permission and raises its
 * own events. Until Init has run, nothing arrives and the user id is empty, but the stored token
 * can already be read.
 */
#pragma once
#include <cstdint>

#include "device/notifications/host_push_notifications_proxy.h"
#include "device/notifications/i_notification_parts.h"
#include "engine/scene/component.h"

namespace device {

// Hears what the phone has to tell of the server's notifications: it sends that to the scene object of this name.
class NotificationManagerCallbacksBehaviour : public engine::Component {
 public:
  base::Event<const std::string&> messageReceived;
  base::Event<const std::string&> tokenReceived;
  base::Event<> tokenFailedToReceive;

  // This method and the two below are called by name from outside, under the names given in
  // RegisterComponents, so a rename has to be made there too.
  void OnMessageReceived(std::string json) { messageReceived(json); }
  void OnTokenReceived(std::string token) { tokenReceived(token); }
  void OnTokenFailedToReceive() { tokenFailedToReceive(); }
};
BOOST_DESCRIBE_STRUCT(NotificationManagerCallbacksBehaviour, (engine::Component), ())

class AndroidRemotePushNotifications final : public IRemotePushNotifications {
 public:
  AndroidRemotePushNotifications(HostPushNotificationsProxy& proxy, const IPushNotificationsPermissions& permissions,
                                 foundation::ILoggerFactory& loggerFactory);

  base::Event<const NotificationData&>& OnPushNotificationOpened() override { return opened_; }
  base::Event<const NotificationData&>& OnPushNotificationReceived() override { return received_; }
  base::Event<const std::string&>& OnPushTokenChanged() override { return tokenChanged_; }
  // Stored, so that it is there from the start.
  std::optional<std::string> PushToken() const override { return proxy_.GetPushNotificationsData().pushToken; }
  std::string UserId() const override { return userId_; }
  void Init() override;

 private:
  void Listen();
  void OnFocusChanged(bool hasFocus);
  void CheckOpened();
  void OnMessage(const std::string& json);
  void OnToken(const std::string& token);
  void OnTokenFailure();

  HostPushNotificationsProxy& proxy_;
  const IPushNotificationsPermissions& permissions_;
  foundation::ILogger& logger_;
  std::string userId_;
  // The id of the intent CheckOpened read last, kept to raise each opening once.
  std::int64_t lastHandledId_ = 0;
  // Counts failed token requests; it sets both the length of the next wait and the end of the
  // retries.
  int tokenFailures_ = 0;
  base::Event<const NotificationData&> opened_;
  base::Event<const NotificationData&> received_;
  base::Event<const std::string&> tokenChanged_;
  // The callbacks capture this and raise the events above. As the last member it is destroyed
  // before them.
  std::vector<base::Subscription> subscriptions_;
};

}  // namespace device
