/*
 * Holds notifications in two maps and moves them from scheduled to displayed when their time has
 * come. Send starts a coroutine that looks once a frame and ends when nothing is scheduled any
 * more. The permission is kept in the phone's preferences and read again at each posting, so a
 * change counts from the next one on. The part for the server's messages has no loop: it answers
 * within the call, through messages to a scene object.
 */
#include "sdk/notifications.h"

#include "base/busy.h"
#include "base/waits.h"
#include "engine/engine.h"
#include "engine/i_preferences.h"

namespace sdk {
namespace {

engine::IPreferences& PhoneSettings() { return base::Context::Current().Get<engine::IPreferences>(); }

void Tell(const char* operation, const std::string& text) {
  engine::Engine::Current().SendMessage("NotificationManagerCallbacksBehaviour", operation, text);
}

}  // namespace

std::shared_ptr<INotificationCenter> INotificationCenter::Simulated() {
  return std::make_shared<SimulatedNotificationCenter>();
}
std::shared_ptr<INotificationManager> INotificationManager::Simulated() {
  return std::make_shared<SimulatedNotificationManager>();
}

// ---- Posted by the app itself

void SimulatedNotificationCenter::Send(const PostedNotification& notification) {
  scheduled[notification.id] = notification;
  // A loop that is under way finds the new entry by itself; a second one beside it would be
  // needless.
  if (!isPosting_) Detach(PostInTime());
}

base::Task<> SimulatedNotificationCenter::PostInTime() {
  const base::Busy busy(isPosting_);
  while (!scheduled.empty()) {
    // The wait comes first, so even a notification that is already due is posted after Send has
    // returned.
    co_await base::NextFrame();
    PostDue();
  }
}

void SimulatedNotificationCenter::PostDue() {
  const auto& clock = base::Context::Current().Clock();
  // Goes through a copy, because the body erases from the map and those who hear received_ may
  // send or cancel.
  for (const auto& [id, due] : std::map(scheduled)) {
    const auto& notification = due.notification;
    // The fire time is in the phone's own zone: 09:00 in a zone two hours ahead of UTC is due at
    // 07:00 UTC.
    if (clock.UtcNow() < clock.Zone().ToUtc(notification.fireTime)) continue;
    // Moves on by one interval a pass. Due at 9:00, repeated hourly and first looked at 11:30, it
    // comes in three successive frames and then waits for 12:00.
    if (notification.repeatInterval > base::TimeSpan())
      scheduled[id].notification.fireTime += notification.repeatInterval;
    else
      scheduled.erase(id);
    // Stands after the rescheduling, so without permission or channel a single notification is
    // lost, while a repeated one gets another chance next time.
    if (UserPermissionToPost() != PermissionToPost::Allowed || !channels.contains(due.channel)) continue;
    displayed[id] = due;
    received_(due);
  }
}

void SimulatedNotificationCenter::Cancel(std::int32_t id) {
  scheduled.erase(id);
  displayed.erase(id);
}

void SimulatedNotificationCenter::CancelAll() {
  scheduled.clear();
  displayed.clear();
}

void SimulatedNotificationCenter::Tap(std::int32_t id) {
  // Throws std::out_of_range if nothing with this id is displayed. The copy outlives the erasing
  // below.
  lastIntent = displayed.at(id);
  if (lastIntent->notification.shouldAutoCancel) displayed.erase(id);
}

PermissionToPost SimulatedNotificationCenter::UserPermissionToPost() {
  return PermissionToPost(PhoneSettings().GetInt(permissionKey));
}

void SimulatedNotificationCenter::SetPermission(PermissionToPost permission) {
  PhoneSettings().SetInt(permissionKey, int(permission));
}

base::Task<PermissionToPost> SimulatedNotificationCenter::RequestPermission() {
  const bool isAllowed = !ask || co_await ask();
  SetPermission(isAllowed ? PermissionToPost::Allowed : PermissionToPost::Denied);
  co_return UserPermissionToPost();
}

void SimulatedNotificationCenter::OpenSettings() {
  ++settingsOpened;
  Detach(ChangeSettings());
}

// Another app than ours has the screen meanwhile.
base::Task<> SimulatedNotificationCenter::ChangeSettings() {
  engine::Engine::Current().SetFocused(false);
  co_await RequestPermission();
  engine::Engine::Current().SetFocused(false);  // the window may have been left and entered meanwhile
  engine::Engine::Current().SetFocused(true);
}

// ---- Sent by the app's server

void SimulatedNotificationManager::Receive(const std::string& message) { Tell("OnMessageReceived", message); }

void SimulatedNotificationManager::RequestToken() {
  ++requests;
  // Decided before the count goes down: with failures at 2, two requests fail and the third gets
  // the token.
  const bool fails = failures > 0;
  if (fails) --failures;
  Tell(fails ? "OnTokenFailedToReceive" : "OnTokenReceived", fails ? "" : token);
}

}  // namespace sdk
