#pragma once
#include <algorithm>
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/date_time.h"
#include "base/event.h"
#include "base/event_value.h"
#include "base/task.h"

namespace device {

// Whether the player lets the app post notifications. This phone knows the first three.
enum class PermissionStatus : std::int32_t { NotDetermined, Denied, Authorized, Provisional, Ephemeral };
BOOST_DESCRIBE_ENUM(PermissionStatus, NotDetermined, Denied, Authorized, Provisional, Ephemeral)

using NotificationPayload = base::EventValues;

// One that arrived or was tapped.
struct NotificationData {
  std::string notificationId;
  std::optional<std::string> categoryId{};
  NotificationPayload payload{};
};

// One that the app wants to post on this phone itself.
struct NotificationRequest {
  std::string categoryId;
  std::string title;
  std::string body;
  std::optional<NotificationPayload> payload{};
  bool showBadge = true;
  std::string largeIconId{};
  std::string smallIconId{};

  // ---- Not for this phone
  std::string subtitle{};
  bool showInForeground = false;
  std::string bigPicturePath{};
};

struct NotificationTimeRequest {
  static constexpr int MaximumAvailableNotificationsCount = 50;

  // Once; a date alone says it all.
  NotificationTimeRequest(base::DateTime fire) : fireDate(fire), showCount(1) {}
  // Again and again, until it is cancelled.
  NotificationTimeRequest(base::DateTime fire, base::TimeSpan interval) : fireDate(fire), repeatInterval(interval) {}
  NotificationTimeRequest(base::DateTime fire, base::TimeSpan interval, int count)
      : fireDate(fire), repeatInterval(interval), showCount(std::clamp(count, 1, MaximumAvailableNotificationsCount)) {}

  bool IsRepeatable() const { return showCount == 0; }

  base::DateTime fireDate;
  base::TimeSpan repeatInterval;
  int showCount = 0;
};

// The player can switch off each category for itself, in the phone's settings.
struct CategoryRequest {
  explicit CategoryRequest(const std::string& id) : categoryId(id), categoryName(id), categoryDescription(id) {}

  std::string categoryId;
  std::string categoryName;
  std::string categoryDescription;
  bool showInForeground = false;
  bool showBadge = true;
};

// Notifications from the server and from the app itself, and the player's permission for both.
class IPushNotifications {
 public:
  virtual ~IPushNotifications() = default;

  // A new subscriber is told at once of the one that was opened last.
  virtual base::Event<const NotificationData&>& OnPushNotificationOpened() = 0;
  virtual base::Event<PermissionStatus>& OnPermissionStatusChanged() = 0;
  // Where the server can reach this phone. Empty or nothing until the phone has told it.
  virtual std::optional<std::string> PushToken() const = 0;
  virtual std::string UserId() const = 0;
  virtual device::PermissionStatus PermissionStatus() const = 0;
  virtual void Init() = 0;

  virtual void SetupCategories(const std::vector<CategoryRequest>& categories) = 0;
  // The ids by which they can be cancelled.
  virtual std::vector<std::string> ScheduleNotification(const NotificationRequest& request,
                                                        const NotificationTimeRequest& time) = 0;
  virtual void Cancel(const std::string& id) = 0;
  virtual void CancelAll() = 0;

  // Whether the player allows them in the end.
  virtual base::Task<bool> AskForPermissionsAsync() = 0;
  virtual void OpenNativeNotificationSettings() = 0;
};

}  // namespace device
