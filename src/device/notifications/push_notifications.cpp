/*
 * Ties permission, remote and local notifications together and passes what they tell on to
 * analytics, the server and the app. Init subscribes to the parts and starts them; from then on
 * their events drive the private handlers. Token and permission changes both end in
 * PushTokenSender, which drops repeats. Opened notifications are also kept for subscribers that
 * come later.
 */
#include "device/notifications/push_notifications.h"

#include "base/attempt.h"
#include "device/notifications/phone.h"
#include "sdk/notifications.h"

namespace device {
namespace {

// Which of the server's texts it was; nothing for the app's own.
std::optional<std::string> TemplateIdOf(const NotificationData& notification) {
  // A payload without this key gives nullopt, and the analytics event is still sent, just without
  // a template.
  const auto found = notification.payload.find("template_id");
  return found == notification.payload.end() ? std::nullopt : std::optional(found->second.ToText());
}

}  // namespace

// ---- The server

PushTokenSender::PushTokenSender(HostPushNotificationsProxy& proxy, foundation::ILoggerFactory& loggerFactory)
    : proxy_(proxy), logger_(GetPushNotificationsLogger<PushTokenSender>(loggerFactory)) {}

void PushTokenSender::SendPushToken(std::optional<std::string> token, PermissionStatus status) {
  // Token and status are compared as a pair, so the same token goes out again once the status
  // differs. The starting values count as sent: no token with NotDetermined makes no request.
  if (token == lastToken_ && status == lastStatus_) return;
  // Copied, not moved, because the token is still needed for the request below.
  lastToken_ = token;
  lastStatus_ = status;
  if (auto* info = logger_.Info()) info->Log("Sending push token, permission status: " + base::EnumText(status));
  proxy_.SendPushTokenRequest(std::move(token), status);
}

// ---- The whole

PushNotifications::PushNotifications(analytics::IAnalytics& analytics, IPushNotificationsPermissions& permissions,
                                     IRemotePushNotifications& remote, ILocalNotifications& local,
                                     PushTokenSender& tokenSender, foundation::ILoggerFactory& loggerFactory)
    : analytics_(analytics),
      permissions_(permissions),
      remote_(remote),
      local_(local),
      tokenSender_(tokenSender),
      logger_(GetPushNotificationsLogger<PushNotifications>(loggerFactory)) {}

void PushNotifications::Init() {
  LogInfo("Init in progress");
  const auto keep = [this](base::Subscription subscription) { subscriptions_.push_back(std::move(subscription)); };
  const auto opened = [this](const NotificationData& notification) { OnOpened(notification); };
  const auto received = [this](const NotificationData& notification) { OnReceived(notification); };
  // Each part is subscribed to before its own Init, since Init may already raise events. The
  // Android remote part, for one, looks for an opened notification while it starts, and that would
  // otherwise miss OnOpened.
  keep(remote_.OnPushTokenChanged().Subscribe([this](const auto& token) { OnTokenChanged(token); }));
  keep(permissions_.PermissionStatusChanged().Subscribe([this](auto status) { PermissionObserver(status); }));
  permissions_.Init();
  keep(local_.OnNotificationReceived().Subscribe(received));
  keep(local_.OnNotificationOpened().Subscribe(opened));
  local_.Init();
  keep(remote_.OnPushNotificationReceived().Subscribe(received));
  keep(remote_.OnPushNotificationOpened().Subscribe(opened));
  remote_.Init();
  // Comes last, when the parts have started, so that the server learns the present state even if
  // no event follows.
  tokenSender_.SendPushToken(PushToken(), PermissionStatus());
}

void PushNotifications::OnTokenChanged(const std::string& token) {
  const auto status = PermissionStatus();
  // While permission is denied a new token is held back. It isn't lost: PermissionObserver reads
  // the stored one through PushToken() when the status becomes Authorized.
  if (status != device::PermissionStatus::Denied) tokenSender_.SendPushToken(token, status);
}

void PushNotifications::PermissionObserver(device::PermissionStatus status) {
  LogInfo("Permission status changed to " + base::EnumText(status));
  permissionChanged_(status);
  // Denied sends an empty token along with the status, Authorized sends the current one. Other
  // statuses reach the app's subscribers but neither analytics nor the server from here.
  if (status == device::PermissionStatus::Denied) {
    analytics_.SendPushNotificationPermissionDeniedEvent();
    tokenSender_.SendPushToken(std::nullopt, status);
  } else if (status == device::PermissionStatus::Authorized) {
    analytics_.SendPushNotificationPermissionAuthorizedEvent();
    tokenSender_.SendPushToken(PushToken(), status);
  }
}

void PushNotifications::OnOpened(const NotificationData& notification) {
  LogInfo("Push Notification Opened.");
  analytics_.SendPushNotificationOpenedEvent(TemplateIdOf(notification));
  // Stored before the event is raised, because opened_ hands this value to subscribers that come
  // later.
  lastOpened_ = notification;
  opened_(notification);
}

void PushNotifications::OnReceived(const NotificationData& notification) {
  const auto status = PermissionStatus();
  // Local and remote notifications both come through here, and without one of these two statuses
  // they are neither logged nor counted.
  if (status != device::PermissionStatus::Authorized && status != device::PermissionStatus::Provisional) return;
  LogInfo("Push Notification Received");
  analytics_.SendPushNotificationReceivedEvent(TemplateIdOf(notification));
}

// ---- The permission

base::Task<bool> PushNotifications::AskForPermissionsAsync() {
  LogInfo("Request notification permission");
  // Provisional counts as false here, though OnReceived accepts it.
  co_return co_await permissions_.RequestPermission() == device::PermissionStatus::Authorized;
}

void PushNotifications::OpenNativeNotificationSettings() {
  base::Attempt("The phone's settings of notifications", [] { Phone<sdk::INotificationCenter>().OpenSettings(); });
}

void PushNotifications::LogInfo(const std::string& message) const {
  if (auto* info = logger_.Info()) info->Log(message);
}

}  // namespace device
