#pragma once
#include <optional>
#include <string>

#include "base/context.h"
#include "base/date_time.h"
#include "engine/i_preferences.h"

namespace host {

// Earlier versions kept what the services know in the preferences and in files of their own. This moves it to where the
// services of today look for it, once and before they do. Nothing old is deleted.
class HostPersistentMigrator {
 public:
  static constexpr auto PerformedKey = "QLX_HostPersistentMigrationPerformed";

  void Migrate();

 private:
  bool MoveAll() const;
  void MoveSession() const;
  void MovePushNotifications() const;
  void MovePopups() const;
  void MoveConsent() const;
  void MoveAppInfo() const;
  void MoveAnalytics() const;
  void MoveEventQueue() const;
  void MoveRemoteConfig() const;

  // Nothing if it is missing or can't be read.
  std::optional<std::string> Text(const char* key) const;
  std::optional<base::DateTime> Date(const char* key) const;
  template <class T>
  T Json(const char* key) const;

  engine::IPreferences& preferences_ = base::Context::Current().Get<engine::IPreferences>();
};

}  // namespace host
