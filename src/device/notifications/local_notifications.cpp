/*
 * Posts the app's own notifications through the phone's notification center, keeps its channels in
 * step with the categories, and reports which notifications arrived or were opened. An opened one
 * is found by reading the last intent, in Init and at each gain of focus; an arriving one comes by
 * the center's event. Both go through Convert, and lastHandledId_ keeps one just reported as
 * opened from being reported as received too.
 */
#include "device/notifications/local_notifications.h"

#include <algorithm>
#include <limits>

#include "base/number_in.h"
#include "device/notifications/phone.h"

namespace device {
namespace {

// Of messages that came while nobody had asked for a channel.
constexpr std::string_view lastingChannel = "fcm_fallback_notification_channel";
// NewId starts at 1, so this can't be the id of a notification scheduled here.
constexpr std::int32_t unknownId = -1;

// The category's id becomes the channel's, which is why SetupCategories can delete channels by the
// recorded category ids.
sdk::NotificationChannel ChannelOf(const CategoryRequest& category) {
  return {.id = category.categoryId,
          .name = category.categoryName,
          .description = category.categoryDescription,
          .isImportant = category.showInForeground,
          .canShowBadge = category.showBadge};
}

}  // namespace

AndroidLocalNotifications::AndroidLocalNotifications(HostPushNotificationsProxy& proxy,
                                                     foundation::ILoggerFactory& loggerFactory)
    : proxy_(proxy), logger_(GetPushNotificationsLogger<AndroidLocalNotifications>(loggerFactory)) {}

// ---- What becomes of them

void AndroidLocalNotifications::Init() {
  subscriptions_.push_back(
      Phone<sdk::INotificationCenter>().Received().Subscribe([this](const auto& posted) { OnReceived(posted); }));
  subscriptions_.push_back(
      proxy_.ApplicationFocusEvent().Subscribe([this](bool hasFocus) { OnFocusChanged(hasFocus); }));
  // An intent may already be waiting, with no change of focus still to come that would reveal it.
  CheckOpened();
}

void AndroidLocalNotifications::OnFocusChanged(bool hasFocus) {
  if (!hasFocus) return;
  CheckOpened();
  Phone<sdk::INotificationCenter>().CancelDisplayed(unknownId);
}

void AndroidLocalNotifications::CheckOpened() {
  const auto intent = Phone<sdk::INotificationCenter>().LastIntent();
  // The same intent can still be the last one at the next gain of focus; comparing ids reports it
  // once.
  if (!intent || intent->id == lastHandledId_) return;
  // Set before the event is raised, so a subscriber whose work leads back here finds it handled.
  lastHandledId_ = intent->id;
  Phone<sdk::INotificationCenter>().Cancel(intent->id);
  opened_(Convert(*intent));
}

void AndroidLocalNotifications::OnReceived(const sdk::PostedNotification& notification) {
  if (notification.id != lastHandledId_) received_(Convert(notification));
}

NotificationData AndroidLocalNotifications::Convert(const sdk::PostedNotification& notification) const {
  const auto& text = notification.notification.intentData;
  // ScheduleNotification writes empty text for a request without a payload, so empty text is no
  // reading error here.
  return {.notificationId = std::to_string(notification.id),
          .categoryId = notification.channel,
          .payload = text.empty() ? NotificationPayload() : ReadIntentData<NotificationPayload>(text, logger_)};
}

// ---- Categories

void AndroidLocalNotifications::SetupCategories(const std::vector<CategoryRequest>& categories) {
  // An empty list is refused rather than read as a wish to delete all channels; channels and
  // record stay as they were.
  if (categories.empty()) {
    if (auto* error = logger_.Error()) error->Log("You should specify at least one category");
    return;
  }
  auto data = proxy_.GetPushNotificationsData();
  const auto isKept = [&](const std::string& id) {
    return id == lastingChannel || std::ranges::find(categories, id, &CategoryRequest::categoryId) != categories.end();
  };
  // The exchange empties the copied list while the loop walks the old one. With "a" and "b"
  // recorded and "b" and "c" requested, "a" is deleted, "b" is registered again without being
  // deleted, and "c" is new.
  for (const auto& id : std::exchange(data.registeredCategoryIds, {}))
    if (!isKept(id)) Phone<sdk::INotificationCenter>().DeleteChannel(id);
  for (const auto& category : categories) {
    Phone<sdk::INotificationCenter>().RegisterChannel(ChannelOf(category));
    data.registeredCategoryIds.push_back(category.categoryId);
  }
  proxy_.SetPushNotificationsData(std::move(data));
}

// ---- Posting

std::vector<std::string> AndroidLocalNotifications::ScheduleNotification(const NotificationRequest& request,
                                                                         const NotificationTimeRequest& time) {
  sdk::Notification notification{.title = request.title,
                                 .text = request.body,
                                 .smallIcon = request.smallIconId,
                                 .largeIcon = request.largeIconId,
                                 .fireTime = time.fireDate,
                                 .number = request.showBadge ? 1 : 0,
                                 .shouldAutoCancel = true,
                                 .intentData = request.payload ? base::WriteText(*request.payload) : ""};
  if (time.IsRepeatable()) notification.repeatInterval = time.repeatInterval;

  std::vector<std::string> ids;
  // A repeating request has a count of 0 and is sent once, with the interval left to the phone. A
  // count of 3 is sent as three notifications with their own ids: at the fire date, one interval
  // later and two intervals later.
  for (int i = 0; i < std::max(time.showCount, 1); ++i) {
    const auto id = NewId();
    Phone<sdk::INotificationCenter>().Send({id, request.categoryId, notification});
    ids.push_back(std::to_string(id));
    notification.fireTime += time.repeatInterval;
  }
  return ids;
}

// Of two with one id, the phone keeps the later.
std::int32_t AndroidLocalNotifications::NewId() {
  // usedIds_ starts empty in each run and doesn't know ids from earlier ones. Counting up from 1
  // would soon meet those again; a random draw makes that unlikely.
  while (true) {
    const auto id = base::Context::Current().Randomness().Next(1, std::numeric_limits<std::int32_t>::max());
    if (usedIds_.insert(id).second) return id;
  }
}

void AndroidLocalNotifications::Cancel(const std::string& id) {
  // Returns for a number, so the error below is only for text that isn't one; "abc" is logged and
  // cancels nothing.
  if (const auto number = base::NumberIn<std::int32_t>(id)) return Phone<sdk::INotificationCenter>().Cancel(*number);
  if (auto* error = logger_.Error())
    error->Log("Failed to cancel notification with id '" + id +
               "'. Please use int parsable identifiers to cancel notifications on android");
}

void AndroidLocalNotifications::CancelAll() { Phone<sdk::INotificationCenter>().CancelAll(); }

}  // namespace device
