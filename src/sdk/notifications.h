#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/date_time.h"
#include "base/event.h"
#include "base/kept.h"
#include "base/task.h"

// The notifications of the phone: those that an app posts itself, and those that its server sends.
namespace sdk {

// ---- Posted by the app itself

// Whether the phone's owner lets the app post.
enum class PermissionToPost {
  NotRequested,
  Allowed,
  Denied,
  DeniedDontAskAgain,
  RequestPending,
  NotificationsBlockedForApp
};

// What belongs together, and can be switched off together.
struct NotificationChannel {
  std::string id;
  std::string name;
  std::string description;
  bool isImportant = false;  // its notifications show themselves at once
  bool canShowBadge = true;
  bool enablesVibration = true;
  bool enablesLights = false;
  bool canBypassDoNotDisturb = false;
};

struct Notification {
  std::string title;
  std::string text;
  std::string smallIcon;
  std::string largeIcon;
  base::DateTime fireTime;
  base::TimeSpan repeatInterval{};  // none: it comes once
  int number = 0;                   // on the badge
  bool shouldAutoCancel = false;    // it goes when it is tapped
  std::string intentData;           // what the app will want to know of it
};

struct PostedNotification {
  std::int32_t id = 0;
  std::string channel;
  Notification notification;
};

class INotificationCenter {
 public:
  virtual ~INotificationCenter() = default;

  virtual void RegisterChannel(const NotificationChannel& channel) = 0;
  virtual void DeleteChannel(const std::string& id) = 0;

  // In place of an earlier one with this id.
  virtual void Send(const PostedNotification& notification) = 0;
  virtual void Cancel(std::int32_t id) = 0;
  // Only if it has been shown.
  virtual void CancelDisplayed(std::int32_t id) = 0;
  virtual void CancelAll() = 0;
  virtual base::Event<const PostedNotification&>& Received() = 0;
  // The one whose tap brought the app to the front last.
  virtual std::optional<PostedNotification> LastIntent() = 0;

  virtual PermissionToPost UserPermissionToPost() = 0;
  // Ends with the owner's answer.
  virtual base::Task<PermissionToPost> RequestPermission() = 0;
  // Where the owner changes it.
  virtual void OpenSettings() = 0;

  static std::shared_ptr<INotificationCenter> Simulated();
};

// Shows to nobody what it is asked to post, but does it in time. What its owner has allowed lasts.
class SimulatedNotificationCenter final : public INotificationCenter, public base::Kept {
 public:
  static constexpr auto permissionKey = "phone.permission_to_post";

  std::map<std::string, NotificationChannel> channels;
  std::map<std::int32_t, PostedNotification> scheduled;
  std::map<std::int32_t, PostedNotification> displayed;
  std::optional<PostedNotification> lastIntent;
  std::function<base::Task<bool>()> ask;  // the owner; without it the answer is yes
  int settingsOpened = 0;

  // As its owner does, before the app comes to the front.
  void Tap(std::int32_t id);
  void SetPermission(PermissionToPost permission);

  void RegisterChannel(const NotificationChannel& channel) override { channels[channel.id] = channel; }
  void DeleteChannel(const std::string& id) override { channels.erase(id); }
  void Send(const PostedNotification& notification) override;
  void Cancel(std::int32_t id) override;
  void CancelDisplayed(std::int32_t id) override { displayed.erase(id); }
  void CancelAll() override;
  base::Event<const PostedNotification&>& Received() override { return received_; }
  std::optional<PostedNotification> LastIntent() override { return lastIntent; }
  PermissionToPost UserPermissionToPost() override;
  base::Task<PermissionToPost> RequestPermission() override;
  void OpenSettings() override;

 private:
  base::Task<> PostInTime();
  void PostDue();
  base::Task<> ChangeSettings();

  base::Event<const PostedNotification&> received_;
  bool isPosting_ = false;
};

// ---- Sent by the app's server

// What it has to tell comes as a message to the scene object NotificationManagerCallbacksBehaviour: OnMessageReceived,
// OnTokenReceived or OnTokenFailedToReceive. A notification is a JSON text.
class INotificationManager {
 public:
  virtual ~INotificationManager() = default;
  virtual void OnApplicationFocus(bool hasFocus) = 0;
  // Where the server can reach this phone.
  virtual void RequestToken() = 0;
  // The one whose tap brought the app to the front last.
  virtual std::optional<std::string> GetLastNotificationIntent() = 0;
  static std::shared_ptr<INotificationManager> Simulated();
};

struct SimulatedNotificationManager final : INotificationManager {
  std::string token = "simulated-push-token-1";
  int failures = 0;  // so many of the next requests for the token
  int requests = 0;
  bool hasFocus = false;
  std::optional<std::string> lastIntent;

  // While the app runs.
  static void Receive(const std::string& message);

  void OnApplicationFocus(bool isFocused) override { hasFocus = isFocused; }
  void RequestToken() override;
  std::optional<std::string> GetLastNotificationIntent() override { return lastIntent; }
};

}  // namespace sdk
