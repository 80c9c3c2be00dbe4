/*
 * Asks for permission to post, turns the phone's answer into a PermissionStatus and reports
 * changes. Init, each gain of focus and each finished request end in CheckForChange, which
 * compares with the status in the preferences; that is how a change made while the app was closed
 * is noticed.
 */
#include "device/notifications/permissions.h"

#include <stdexcept>

#include "device/notifications/phone.h"
#include "engine/i_preferences.h"
#include "sdk/notifications.h"

namespace device {
namespace {

PermissionStatus StatusOf(sdk::PermissionToPost permission) {
  switch (permission) {
    case sdk::PermissionToPost::NotRequested:
    case sdk::PermissionToPost::RequestPending:
      return PermissionStatus::NotDetermined;
    case sdk::PermissionToPost::Allowed:
      return PermissionStatus::Authorized;
    case sdk::PermissionToPost::Denied:
    case sdk::PermissionToPost::DeniedDontAskAgain:
    case sdk::PermissionToPost::NotificationsBlockedForApp:
      return PermissionStatus::Denied;
  }
  // Reached only by a value outside the cases above.
  throw std::out_of_range("status");
}

}  // namespace

void AndroidPushNotificationsPermissions::Init() {
  CheckForChange(PermissionStatus());
  focused_ = proxy_.ApplicationFocusEvent().Subscribe([this](bool hasFocus) {
    if (hasFocus) CheckForChange(PermissionStatus());
  });
}

// A new install may post on older phones; it counts only when the player was asked.
PermissionStatus AndroidPushNotificationsPermissions::PermissionStatus() const {
  if (!proxy_.GetPushNotificationsData().permissionWasRequested) return device::PermissionStatus::NotDetermined;
  return StatusOf(Phone<sdk::INotificationCenter>().UserPermissionToPost());
}

base::Task<PermissionStatus> AndroidPushNotificationsPermissions::RequestPermission() {
  auto data = proxy_.GetPushNotificationsData();
  data.permissionWasRequested = true;
  // Saved before the wait, because PermissionStatus() says NotDetermined until this is set, even
  // if the player has answered.
  proxy_.SetPushNotificationsData(std::move(data));
  const auto status = StatusOf(co_await Phone<sdk::INotificationCenter>().RequestPermission());
  CheckForChange(status);
  co_return status;
}

void AndroidPushNotificationsPermissions::CheckForChange(device::PermissionStatus status) {
  auto& preferences = base::Context::Current().Get<engine::IPreferences>();
  if (preferences.GetInt(CachedStatusKey) == int(status)) return;
  // Stored as a number, so reordering the enum would change what old values mean. It is written
  // before the event, so a subscriber that checks again finds no change.
  preferences.SetInt(CachedStatusKey, int(status));
  changed_(status);
}

}  // namespace device
