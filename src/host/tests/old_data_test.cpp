/*
 * Checks how HostPersistentMigrator carries the preferences and files of an older version over to
 * the JSON files that the services read. A test fills the preferences in memory and a temporary
 * folder, calls Migrate and compares the results through Moved, which answers "none" for a file
 * that isn't there. PerformedKey in the preferences keeps a finished migration from running again,
 * while a step that failed gets another try at the next call.
 */
#include "host/old_data.h"

#include <gmock/gmock.h>

#include <fstream>

#include "base/json.h"
#include "base/testing/context_test.h"
#include "engine/storage/files.h"
#include "engine/storage/memory_preferences.h"
#include "foundation/testing/persistent_folder.h"

namespace host {
namespace {

struct OldDataTest : base::testing::ContextTest {
  // Members are initialized before this body runs, so preferences exists here although it is
  // declared further down. The test keeps its own pointer and can look into the store after the
  // migration.
  OldDataTest() { GetContext().Set<engine::IPreferences>(preferences); }

  void LeaveOldData() {
    preferences->SetInt("QLX_SessionNumber", 12);
    preferences->SetFloat("QLX_Session_TotalBreakLength", 2.5f);
    // The start carries an offset of one hour and the end is in UTC; the moved file has both in
    // UTC, so 20:00+01:00 becomes 19:00Z.
    preferences->SetString("QLX_SessionStartTime", "2026-01-14T20:00:00+01:00");
    preferences->SetString("QLX_SessionEndTime", "2026-01-14T19:30:00Z");
    preferences->SetInt("QLX_PushNotifications_Android_PermissionWasRequested", 1);
    preferences->SetString("LastRegisteredLocalPushNotificationsCategories", R"(["races"])");
    preferences->SetString("QLX_AndroidRemotePushNotifications_PushToken", "token");
    // The counters are JSON inside a string and become a real object in the new file.
    preferences->SetString("QLX_PopupManager_AppStartCount", R"({"GDPR": 9, "Rate_Us": 4})");
    preferences->SetInt("QLX_AdManager_GDPRConsentStatus", 1);
    preferences->SetInt("QLX_Application_AppStartCount", 9);
    preferences->SetString("QLX_Application_InstallDate", "2025-12-24T18:00:00Z");
    preferences->SetString("QLX_GameServer_ExternalId", "external");
    preferences->SetString("QLX_GameServer_InstallId", "install");
    preferences->SetString("QLX_GameServer_Token", "secret");
    preferences->SetInt("QLX_Analytics_EventCounter", 345);
    preferences->SetString("QLX_Analytics_GameRoundId", "round");
    engine::WriteFile(folder.Path() / "qlx_analytics_binary_queue", "events");
    // The old file wraps the configuration with a version; only what is under "value" is moved.
    engine::WriteFile(folder.Path() / "SimpleStorage/QLXAnalytics/remote_config.json",
                      R"({"version": 1, "value": {"debug": {"is_debug_mode": true}}})");
  }
  // Parsing and writing the text again evens out its layout, so the expected strings don't depend
  // on spaces or line breaks.
  std::string Moved(const char* path) const {
    const auto text = engine::ReadFile(folder.Path() / path);
    return text ? base::WriteJson(base::ParseJson(*text).value) : "none";
  }

  std::shared_ptr<engine::MemoryPreferences> preferences = std::make_shared<engine::MemoryPreferences>();
  foundation::testing::PersistentFolder folder;
};

TEST_F(OldDataTest, MovesToWhereTheServicesLookForIt) {
  LeaveOldData();
  HostPersistentMigrator().Migrate();
  // The break of 2.5 seconds comes from the old data, while the lifetime sums have no old value
  // and begin at 0.
  EXPECT_EQ(
      Moved("AppInfo/SessionInfoData.json"),
      R"({"session_id":12,"session_start_time":"2026-01-14T19:00:00Z","session_last_time":"2026-01-14T19:30:00Z",)"
      R"("session_total_break_duration_in_seconds":2.5,"lifetime_session_duration_in_seconds":0.0,)"
      R"("lifetime_session_break_duration_in_seconds":0.0})");
  EXPECT_EQ(Moved("PushNotifications/PushNotificationsData.json"),
            R"({"registered_category_ids":["races"],"permission_was_requested":true,"push_token":"token"})");
  EXPECT_EQ(Moved("Popups/AppStartCounters.json"), R"({"app_starts_since_registration":{"GDPR":9,"Rate_Us":4}})");
  EXPECT_EQ(Moved("AppInfo/DataRegulationsInfoData.json"), R"({"gdpr_consent_status":1})");
  EXPECT_EQ(Moved("AppInfo/AppInfoData.json"),
            R"({"install_date":"2025-12-24T18:00:00Z","app_start_count":9,"install_id":"install",)"
            R"("external_id":"external","game_server_token":"secret"})");
  EXPECT_EQ(Moved("Analytics/AnalyticsData.json"), R"({"game_round_id":"round","event_counter":345})");
  EXPECT_EQ(Moved("RemoteConfig/RemoteConfig.json"), R"({"debug":{"is_debug_mode":true}})");
  // The event queue is renamed rather than copied: its content is found under the new name and the
  // old file is gone. The old preferences, in contrast, are kept.
  EXPECT_EQ(engine::ReadFile(folder.Path() / "new_qlx_analytics_binary_queue"), "events");
  EXPECT_FALSE(std::filesystem::exists(folder.Path() / "qlx_analytics_binary_queue"));
  EXPECT_EQ(preferences->GetString("QLX_GameServer_InstallId"), "install") << "the old data stay";
}

TEST_F(OldDataTest, MovesOnce) {
  LeaveOldData();
  // With the key already set, Migrate leaves even complete old data alone.
  preferences->SetInt(HostPersistentMigrator::PerformedKey, 1);
  HostPersistentMigrator().Migrate();
  EXPECT_EQ(Moved("AppInfo/AppInfoData.json"), "none");
}

TEST_F(OldDataTest, AnInstallOfTodayStaysAsItIs) {
  // A session number alone is no sign of an older version. Nothing is written, but the key is set,
  // so later starts don't look again.
  preferences->SetInt("QLX_SessionNumber", 12);
  HostPersistentMigrator().Migrate();
  EXPECT_EQ(preferences->GetInt(HostPersistentMigrator::PerformedKey), 1);
  EXPECT_TRUE(std::filesystem::is_empty(folder.Path()));
}

TEST_F(OldDataTest, WhatIsMissingOrDamagedIsAsInANewInstall) {
  preferences->SetInt("QLX_Application_AppStartCount", 9);
  preferences->SetString("QLX_SessionStartTime", "2026-01-14T19:00:00Z");
  // One unreadable time is enough to lose the session's times: the start is valid, yet it comes
  // out as the year 1.
  preferences->SetString("QLX_SessionEndTime", "yesterday");
  // The object is cut off before its closing brace, so the counters start empty.
  preferences->SetString("QLX_PopupManager_AppStartCount", "{\"GDPR\": 9");
  preferences->SetString("LastRegisteredLocalPushNotificationsCategories", "races");
  // A status of 0 becomes 2 in the new file, while the 1 of the first test stays 1.
  preferences->SetInt("QLX_AdManager_GDPRConsentStatus", 0);
  engine::WriteFile(folder.Path() / "SimpleStorage/QLXAnalytics/remote_config.json", "{");
  HostPersistentMigrator().Migrate();
  EXPECT_THAT(Moved("AppInfo/SessionInfoData.json"), ::testing::HasSubstr(R"("session_start_time":"0001-01-01T)"));
  EXPECT_EQ(Moved("PushNotifications/PushNotificationsData.json"),
            R"({"registered_category_ids":[],"permission_was_requested":false})");
  EXPECT_EQ(Moved("Popups/AppStartCounters.json"), R"({"app_starts_since_registration":{}})");
  EXPECT_EQ(Moved("AppInfo/DataRegulationsInfoData.json"), R"({"gdpr_consent_status":2})");
  const auto app = base::ParseJson(Moved("AppInfo/AppInfoData.json")).value;
  EXPECT_EQ(app["install_date"], "2026-01-15T12:00:00Z");
  // The old data have no install id, so a new one is made with 36 characters, the length of a UUID
  // as text.
  EXPECT_EQ(app["install_id"].get<std::string>().size(), 36u);
  EXPECT_EQ(Moved("RemoteConfig/RemoteConfig.json"), "none");
}

// The services of today write their own files meanwhile.
TEST_F(OldDataTest, OnlyAStepThatHasFailedIsTriedAgain) {
  LeaveOldData();
  // A plain file stands where the folder AppInfo is needed, so writing into that folder fails
  // while steps for other folders succeed.
  engine::WriteFile(folder.Path() / "AppInfo", "in the way");
  ExpectException("Moving the data of an older version");
  HostPersistentMigrator().Migrate();
  EXPECT_NE(Moved("RemoteConfig/RemoteConfig.json"), "none") << "the other steps go on";
  std::filesystem::remove(folder.Path() / "AppInfo");
  // With the obstacle gone, these files stand for what the services have written between the two
  // attempts.
  engine::WriteFile(folder.Path() / "AppInfo/AppInfoData.json", R"({"app_start_count":1,"install_id":"another"})");
  engine::WriteFile(folder.Path() / "AppInfo/DataRegulationsInfoData.json", R"({"gdpr_consent_status":2})");
  engine::WriteFile(folder.Path() / "Analytics/AnalyticsData.json", R"({"event_counter":400})");

  HostPersistentMigrator().Migrate();
  // The step that failed runs again and puts the old id in place of "another", so the player keeps
  // the identity.
  EXPECT_THAT(Moved("AppInfo/AppInfoData.json"), ::testing::HasSubstr(R"("install_id":"install")"));
  EXPECT_EQ(Moved("AppInfo/DataRegulationsInfoData.json"), R"({"gdpr_consent_status":2})");
  // This step succeeded the first time and isn't repeated, or the counter would fall from 400 back
  // to 345.
  EXPECT_EQ(Moved("Analytics/AnalyticsData.json"), R"({"event_counter":400})");
  // The first attempt can't have set the key, or the second would have done nothing, as in
  // MovesOnce.
  EXPECT_EQ(preferences->GetInt(HostPersistentMigrator::PerformedKey), 1);
}

}  // namespace
}  // namespace host
