/*
 * Receives remote notifications and push tokens on Android and turns them into the events of
 * IRemotePushNotifications. Incoming messages and tokens arrive through a component in the scene,
 * while opened notifications are fetched from the phone at the start and whenever focus returns.
 * Tokens are stored through the proxy before they are announced, and failed token requests are
 * repeated a few times.
 */
#include "device/notifications/remote_push_notifications.h"

#include "base/waits.h"
#include "device/notifications/phone.h"
#include "engine/engine.h"
#include "sdk/notifications.h"

namespace device {
namespace {

// As the phone gives it to the app.
struct Message {
  // Every level may be missing from the JSON; Convert then gives an empty payload instead of
  // failing.
  struct Data {
    std::optional<NotificationPayload> a;
  };
  // Stays -1 if the JSON has no id, and is then passed on as the text "-1".
  std::int64_t notificationId = -1;
  std::optional<std::string> channelId;
  std::optional<Data> data;
};
BOOST_DESCRIBE_STRUCT(Message::Data, (), (a))
BOOST_DESCRIBE_STRUCT(Message, (), (notificationId, channelId, data))

NotificationData Convert(Message message) {
  auto payload = message.data.value_or(Message::Data()).a.value_or(NotificationPayload());
  return {std::to_string(message.notificationId), std::move(message.channelId), std::move(payload)};
}

base::Task<> RequestTokenIn(double seconds) {
  co_await base::DelayRealtime(seconds);
  Phone<sdk::INotificationManager>().RequestToken();
}

}  // namespace

AndroidRemotePushNotifications::AndroidRemotePushNotifications(HostPushNotificationsProxy& proxy,
                                                               const IPushNotificationsPermissions& permissions,
                                                               foundation::ILoggerFactory& loggerFactory)
    : proxy_(proxy),
      permissions_(permissions),
      logger_(GetPushNotificationsLogger<AndroidRemotePushNotifications>(loggerFactory)) {}

void AndroidRemotePushNotifications::Init() {
  // Set before anything can be raised, so that listeners already find the user id.
  userId_ = proxy_.InstallId();
  Phone<sdk::INotificationManager>().OnApplicationFocus(true);
  // Has to precede RequestToken, or the answer could arrive with nobody subscribed.
  Listen();
  Phone<sdk::INotificationManager>().RequestToken();
  CheckOpened();
}

void AndroidRemotePushNotifications::Listen() {
  using Callbacks = NotificationManagerCallbacksBehaviour;
  auto& scene = engine::Engine::Current().Scene();
  auto* callbacks = scene.Find<Callbacks>();
  // An existing component is reused, so that messages have one receiver. A new one goes under
  // Lasting(), and its object's name is the address the phone sends to, so it must not be changed
  // alone.
  if (!callbacks) callbacks = &scene.Lasting().AddChild("NotificationManagerCallbacksBehaviour").Add<Callbacks>();
  subscriptions_.push_back(callbacks->messageReceived.Subscribe([this](const auto& json) { OnMessage(json); }));
  subscriptions_.push_back(callbacks->tokenReceived.Subscribe([this](const auto& token) { OnToken(token); }));
  subscriptions_.push_back(callbacks->tokenFailedToReceive.Subscribe([this] { OnTokenFailure(); }));
  subscriptions_.push_back(
      proxy_.ApplicationFocusEvent().Subscribe([this](bool hasFocus) { OnFocusChanged(hasFocus); }));
}

// ---- Notifications

void AndroidRemotePushNotifications::OnFocusChanged(bool hasFocus) {
  Phone<sdk::INotificationManager>().OnApplicationFocus(hasFocus);
  // Opening a notification can bring a running app back to the front, so each return of focus is a
  // reason to look again.
  if (hasFocus) CheckOpened();
}

void AndroidRemotePushNotifications::CheckOpened() {
  const auto json = Phone<sdk::INotificationManager>().GetLastNotificationIntent();
  if (!json) return;
  auto message = ReadIntentData<Message>(*json, logger_);
  // The phone may return the same intent at each look, so the id is remembered and compared in one
  // step. With id 7 at the start, the exchange gives 0 and the event is raised; at the next focus
  // it gives 7 and nothing happens.
  if (std::exchange(lastHandledId_, message.notificationId) != message.notificationId)
    opened_(Convert(std::move(message)));
}

void AndroidRemotePushNotifications::OnMessage(const std::string& json) {
  const auto status = permissions_.PermissionStatus();
  // The message is parsed only when the status allows it to be passed on.
  if (status == PermissionStatus::Authorized) return received_(Convert(ReadIntentData<Message>(json, logger_)));
  if (auto* info = logger_.Info())
    info->Log("Skipping OnPushNotificationReceived, permission status: " + base::EnumText(status));
}

// ---- The token

void AndroidRemotePushNotifications::OnToken(const std::string& token) {
  // The stored data is read, changed and written back whole, so that its other fields survive.
  // This comes before the event, so that a listener calling PushToken() gets the new token.
  auto data = proxy_.GetPushNotificationsData();
  data.pushToken = token;
  proxy_.SetPushNotificationsData(std::move(data));
  tokenChanged_(token);
}

void AndroidRemotePushNotifications::OnTokenFailure() {
  constexpr int mostRetries = 3;
  constexpr double secondsMore = 3;  // each time
  // The wait grows with each failure: 3, 6 and then 9 seconds. A fourth failure starts no further
  // request.
  if (tokenFailures_ < mostRetries) Detach(RequestTokenIn(secondsMore * ++tokenFailures_));
}

}  // namespace device
