/*
 * Decides by permission status which of two popups may appear, and what follows from it. The first
 * is for players who are still undecided and leads to the phone's own question; the second is for
 * those who refused and leads to the settings. Their statuses don't overlap, so for one status at
 * most one of them passes. Both get the status and the follow-up action from IPushNotifications.
 */
#include "device/notifications/push_notifications_popups.h"

#include <algorithm>
#include <boost/algorithm/string/join.hpp>

#include "base/record_json.h"

namespace device {
namespace {

bool IsOneOf(PermissionStatus status, std::initializer_list<PermissionStatus> expected, foundation::ILogger& logger) {
  // The list of names is built only if info logging is on; the result doesn't depend on it. Denied
  // against NotDetermined and Provisional, for example, is logged with both names and gives false.
  if (auto* info = logger.Info()) {
    std::vector<std::string> names;
    for (const auto each : expected) names.push_back(base::EnumText(each));
    info->Log("PermissionStatus: " + base::EnumText(status) + " should be in [" + boost::join(names, ", ") + "]");
  }
  return std::ranges::find(expected, status) != expected.end();
}

}  // namespace

// ---- Who hasn't decided yet

PushNotificationsPopup::PushNotificationsPopup(ConfigSource* popupConfigDataSource, Config& config,
                                               foundation::ILoggerFactory& loggerFactory,
                                               IPushNotifications& pushNotifications)
    : Popup(popupConfigDataSource),
      config_(config),
      pushNotifications_(pushNotifications),
      logger_(ui::GetPopupsLogger<PushNotificationsPopup>(loggerFactory)) {}

bool PushNotificationsPopup::ShouldShow(const ui::TriggerCondition& condition) {
  // The general conditions come first: if they fail, the status is neither read nor logged.
  // Provisional still counts as undecided, so such players can be asked for the full permission.
  return Popup::ShouldShow(condition) &&
         IsOneOf(pushNotifications_.PermissionStatus(),
                 {PermissionStatus::NotDetermined, PermissionStatus::Provisional}, logger_);
}

base::Task<> PushNotificationsPopup::Show(std::string) {
  // With the setting off, the explainer is skipped and the phone asks at once. With it on, a false
  // answer ends here and the phone's question isn't used up. The setting is loaded anew at each
  // showing.
  if (config_.Load().result.shouldShowPushPreemptivePopup && !co_await ShowExplainerPopup()) co_return;
  co_await pushNotifications_.AskForPermissionsAsync();
}

// ---- Who said no

PushNotificationsRetryPopup::PushNotificationsRetryPopup(ConfigSource* popupConfigDataSource,
                                                         foundation::ILoggerFactory& loggerFactory,
                                                         IPushNotifications& pushNotifications,
                                                         const ui::ILocalizationHelper& texts,
                                                         ui::INativePopup& nativePopup)
    : Popup(popupConfigDataSource),
      pushNotifications_(pushNotifications),
      texts_(texts),
      nativePopup_(nativePopup),
      logger_(ui::GetPopupsLogger<PushNotificationsRetryPopup>(loggerFactory)) {}

bool PushNotificationsRetryPopup::ShouldShow(const ui::TriggerCondition& condition) {
  return Popup::ShouldShow(condition) &&
         IsOneOf(pushNotifications_.PermissionStatus(), {PermissionStatus::Denied}, logger_);
}

base::Task<> PushNotificationsRetryPopup::Show(std::string) {
  // The English texts are handed over as the fallback for missing translations. Anything but a yes
  // leaves everything as it was.
  const bool wantsToChange = co_await nativePopup_.ShowPopup(
      Text("title", "Notifications not Available"),
      Text("body", "You have previously denied Notifications. Please go to settings to enable."),
      Text("yes", "Settings"), Text("no", "Cancel"));
  if (wantsToChange) pushNotifications_.OpenNativeNotificationSettings();
}

std::string PushNotificationsRetryPopup::Text(const std::string& part, const std::string& otherwise) const {
  // The part completes the key: "title" becomes "Native/PushRetryOptIn_title". Changing a part in
  // Show therefore changes the key that is looked up.
  return texts_.GetLocalizedString("Native/PushRetryOptIn_" + part, "", false, otherwise);
}

}  // namespace device
