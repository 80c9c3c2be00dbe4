/*
 * Brings what an older install left in the preferences and in files to the places where the
 * services read it today. Migrate runs the steps through MoveAll and sets PerformedKey only when
 * all of them succeed; otherwise the next start runs every step again, including those that had
 * succeeded. So each step has to bear repetition, and the two Write functions and the checks for
 * existing files see to that. The steps read old values through Text, Date and Json, which turn a
 * missing key into nothing or an empty value.
 */
#include "host/old_data.h"

#include <filesystem>

#include "analytics/host_analytics_proxy.h"
#include "base/attempt.h"
#include "base/json.h"
#include "device/notifications/host_push_notifications_proxy.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "foundation/app/app_info_provider.h"
#include "foundation/app/session_service.h"
#include "foundation/data/file_data_source.h"
#include "ui/popups/popup_manager.h"

namespace host {
namespace {

bool IsThere(const char* path) { return std::filesystem::exists(foundation::PersistentPath(path)); }

// After a power failure, too, the text is on the disk when the preferences say that there is no second time.
void WriteText(const char* path, const std::string& text) {
  foundation::TextFile(foundation::PersistentPath(path)).Replace(text, engine::SafeFrom::PowerFailure);
}

// What is there was moved before, or the services of today have written what is newer, such as another consent.
template <class T>
void Write(const char* path, const T& record) {
  // Only the file's existence counts, not its content. A step that is run again therefore leaves
  // alone what its first run or a service has written.
  if (!IsThere(path)) WriteText(path, foundation::JsonSerializer::ToText(record, true));
}

// The same for a record that counts something. Where its step had failed, the services of today have begun at one, and
// with a new install's id.
template <class T>
void Write(const char* path, const T& record, std::int32_t T::* count) {
  // The higher count has the longer history, and its record is kept whole, ids included. If the
  // old data counts 120 and today's file 1, the old record replaces it. If the services have since
  // gone on to 121, a repeated step changes nothing. At a tie the old record is written.
  const auto today = foundation::PersistentDataSource<T>(path).Load().result;
  if (today.*count <= record.*count) WriteText(path, foundation::JsonSerializer::ToText(record, true));
}

}  // namespace

// A step that fails, or is killed in the middle, is tried again at the next start.
void HostPersistentMigrator::Migrate() {
  if (preferences_.GetInt(PerformedKey) == 1) return;
  // The old counter of starts is the sign of an old install. Without it no step runs, and the
  // migration is marked as performed at once.
  const bool isOldInstall = preferences_.HasKey("QLX_Application_AppStartCount");
  if (!isOldInstall || MoveAll()) preferences_.SetInt(PerformedKey, 1);
}

bool HostPersistentMigrator::MoveAll() const {
  using Self = HostPersistentMigrator;
  // The results are gathered with &=, which doesn't stop at a false: after a failed step the
  // others still run, and only the final answer remembers the failure.
  bool haveSucceeded = true;
  for (const auto step : {&Self::MoveSession, &Self::MovePushNotifications, &Self::MovePopups, &Self::MoveConsent,
                          &Self::MoveAppInfo, &Self::MoveAnalytics, &Self::MoveEventQueue, &Self::MoveRemoteConfig})
    haveSucceeded &= base::Attempt("Moving the data of an older version", [&] { (this->*step)(); });
  return haveSucceeded;
}

// ---- The steps

// One date without the other would make a session of two thousand years.
void HostPersistentMigrator::MoveSession() const {
  foundation::SessionInfoData data;
  data.sessionId = preferences_.GetInt("QLX_SessionNumber");
  data.sessionTotalBreakDurationInSeconds = preferences_.GetFloat("QLX_Session_TotalBreakLength");
  const auto start = Date("QLX_SessionStartTime"), end = Date("QLX_SessionEndTime");
  // With only one of the two dates, both stay as the record has them by default, while the number
  // and the break length are still taken over.
  if (start && end) {
    data.sessionStartTime = *start;
    data.sessionLastTime = *end;
  }
  Write(foundation::SessionConstants::SessionInfoDataPath, data, &foundation::SessionInfoData::sessionId);
}

void HostPersistentMigrator::MovePushNotifications() const {
  device::HostPushNotificationsData data;
  // A missing list becomes an empty one, not a failure of the step.
  data.registeredCategoryIds = Json<std::vector<std::string>>("LastRegisteredLocalPushNotificationsCategories");
  data.permissionWasRequested = preferences_.GetInt("QLX_PushNotifications_Android_PermissionWasRequested") == 1;
  data.pushToken = Text("QLX_AndroidRemotePushNotifications_PushToken");
  Write(device::HostPushNotificationsProxy::DataPath, data);
}

void HostPersistentMigrator::MovePopups() const {
  using Counts = decltype(ui::PopupsData::appStartsSinceRegistration);
  // The type comes from today's field, so the old text is read in just the shape that is written
  // again.
  Write(ui::PopupsConstants::AppStartCountersDataPath, ui::PopupsData{Json<Counts>("QLX_PopupManager_AppStartCount")});
}

void HostPersistentMigrator::MoveConsent() const {
  constexpr auto key = "QLX_AdManager_GDPRConsentStatus";
  using Status = foundation::GdprConsentStatus;
  const auto answer = preferences_.GetInt(key) == 1 ? Status::Accepted : Status::Denied;
  // The key's presence is asked separately, so that a player who was never asked doesn't count as
  // one who refused. No key gives NotDetermined, a stored 1 gives Accepted, and a stored 0, like
  // any other number, gives Denied.
  Write(foundation::DataRegulationsInfoData::Path,
        foundation::DataRegulationsInfoData{preferences_.HasKey(key) ? answer : Status::NotDetermined});
}

// What is missing is as in a new install.
void HostPersistentMigrator::MoveAppInfo() const {
  // The record starts as a new one, and old values are laid over it. The date and the two ids
  // replace the new ones only if they can be read; the count of starts and the token are taken as
  // they are.
  auto data = foundation::AppInfoData::New();
  data.installDate = Date("QLX_Application_InstallDate").value_or(data.installDate);
  data.appStartCount = preferences_.GetInt("QLX_Application_AppStartCount");
  if (const auto id = Text("QLX_GameServer_ExternalId")) data.externalId = id;
  if (const auto id = Text("QLX_GameServer_InstallId")) data.installId = id;
  data.gameServerToken = Text("QLX_GameServer_Token");
  Write(foundation::AppInfoData::Path, data, &foundation::AppInfoData::appStartCount);
}

void HostPersistentMigrator::MoveAnalytics() const {
  using Data = analytics::HostAnalyticsData;
  // The event counter decides for the round's id, too: both are written together or not at all.
  Write(analytics::HostAnalyticsProxy::DataPath,
        Data{.gameRoundId = preferences_.GetString("QLX_Analytics_GameRoundId"),
             .eventCounter = preferences_.GetInt("QLX_Analytics_EventCounter")},
        &Data::eventCounter);
}

void HostPersistentMigrator::MoveEventQueue() const {
  constexpr auto old = "qlx_analytics_binary_queue", today = "new_qlx_analytics_binary_queue";
  // The queue is moved as it is, without being read. A queue that stands at today's place is not
  // replaced. After the move the old name is gone, so a repeated step finds nothing to do; if the
  // move fails, rename throws and the step counts as failed.
  if (IsThere(old) && !IsThere(today))
    std::filesystem::rename(foundation::PersistentPath(old), foundation::PersistentPath(today));
}

void HostPersistentMigrator::MoveRemoteConfig() const {
  constexpr auto today = "RemoteConfig/RemoteConfig.json";
  const auto text = engine::ReadFile(foundation::PersistentPath("SimpleStorage/QLXAnalytics/remote_config.json"));
  if (!text || IsThere(today)) return;
  const auto document = base::ParseJson(*text).value;
  // Only the object under "value" is kept, without its wrapping: {"value": {"a": 1}} is written as
  // {"a": 1}. Anything else gives a warning and no exception, so a damaged file doesn't make the
  // whole migration run again at every start.
  if (const auto* config = base::FindPart(document, "value"); config && config->is_object())
    WriteText(today, base::WriteJson(*config));
  else
    base::Context::Current().Log().Warning("The remote settings of an older version are damaged");
}

// ---- The old preferences

std::optional<std::string> HostPersistentMigrator::Text(const char* key) const {
  auto text = preferences_.GetString(key);
  // An empty text counts as missing, which lets callers keep their defaults with a plain test.
  return text.empty() ? std::nullopt : std::optional(std::move(text));
}

std::optional<base::DateTime> HostPersistentMigrator::Date(const char* key) const {
  // The old text is taken as local time in the clock's zone and handed on as UTC. A text that
  // can't be parsed gives nothing, as a missing one does.
  const auto date = base::DateTime::Parse(preferences_.GetString(key));
  return date ? std::optional(base::Context::Current().Clock().Zone().ToUtc(*date)) : std::nullopt;
}

template <class T>
T HostPersistentMigrator::Json(const char* key) const {
  // A missing or empty text gives T(), for the vector of MovePushNotifications an empty one.
  const auto text = Text(key);
  return text ? base::ReadText<T>(*text).value : T();
}

}  // namespace host
