/*
 * Checks how app state is stored and read back, along with deferred work and built-in records. The
 * tests share the pattern of writing through one object and reading through a second one over the
 * same save, which shows that a value was stored and not merely remembered.
 */
#include <gtest/gtest.h>

#include <thread>

#include "base/testing/context_test.h"
#include "foundation/testing/fake_session_info_provider.h"
#include "game/app/app_data.h"
#include "game/app/main_thread_dispatcher.h"
#include "game/app/resource_asset_data_source.h"
#include "game/app/save_data_source.h"
#include "game/app/session_length_provider.h"
#include "game/app/settings.h"
#include "game/app/tram_manager.h"
#include "game/kernel/save.h"

namespace game {
namespace {

// Each test gets a new fixture and so an empty save. Text throws if the key was never written,
// which also fails the test.
class AppTest : public base::testing::ContextTest {
 protected:
  std::string Text(std::string_view key) { return save_.Data()->at(std::string(key)); }

  DictionarySave save_;
};

TEST_F(AppTest, SettingsAreStoredAsTheyChange) {
  Settings settings(save_);
  EXPECT_EQ(settings.ScoreTarget(), ScoreTarget::Target250);
  EXPECT_FALSE(settings.HardModeEnabled());
  EXPECT_TRUE(settings.TramEnabled());
  // Setting the value that already holds must write nothing, so a default stays out of the save.
  settings.SetTramEnabled(true);
  EXPECT_TRUE(save_.Data()->empty());

  settings.SetScoreTarget(ScoreTarget::Target500);
  settings.SetCardSortingRule(CardSortingRule::HighFirst);
  EXPECT_EQ(Text("setting_score_target"), "500");
  Settings later(save_);
  EXPECT_EQ(later.ScoreTarget(), ScoreTarget::Target500);
  EXPECT_EQ(later.CardSortingRule(), CardSortingRule::HighFirst);

  // Zero is no valid target, so the setting falls back to its default instead of passing the
  // number on.
  save_.Set("setting_score_target", 0);
  EXPECT_EQ(Settings(save_).ScoreTarget(), ScoreTarget::Target250);
}

TEST_F(AppTest, AppDataKeepsAllButTheBotInThePlayersSeat) {
  AppData data(save_);
  data.SetBidTutorialCompleted(true);
  data.SetDebugLogLevel(foundation::LogLevel::Info);
  data.SetDebugBotReplacesPlayer(true);
  EXPECT_EQ(Text("bid_tutorial_shown"), "true");
  EXPECT_EQ(Text("debug_log_level"), "2");
  AppData later(save_);
  EXPECT_TRUE(later.BidTutorialCompleted());
  EXPECT_FALSE(later.TutorialCompleted());
  EXPECT_EQ(later.DebugLogLevel(), foundation::LogLevel::Info);
  // The bot switch was set to true above, yet it reads false here because it lasts no longer than
  // the object.
  EXPECT_FALSE(later.DebugBotReplacesPlayer());
}

TEST_F(AppTest, TheFunnelLengthAddsUpTheSessions) {
  foundation::testing::FakeSessionInfoProvider session;
  session.duration = base::TimeSpan::FromSeconds(90.5);
  SessionLengthProvider length(session, save_);
  EXPECT_EQ(length.GetSessionLengthString(), "90.50");
  // Saving adds the 90.5 seconds to the stored length. The shorter duration that follows stands
  // for a new session, which gives 90.5 + 10 = 100.5.
  length.SaveSessionLength();
  session.duration = base::TimeSpan::FromSeconds(10);
  EXPECT_FLOAT_EQ(length.GetSessionLength(), 100.5f);
}

TEST_F(AppTest, WorkForTheMainThreadRunsOnALaterFrameInItsOrder) {
  MainThreadDispatcher dispatcher;
  std::string ran;
  std::thread([&] {
    dispatcher.ExecuteOnMainThread([&] { ran += "a"; });
    // Both jobs are queued before join returns, so the empty string below shows that they wait for
    // a frame and not for the other thread. They run inside Step on the test's own thread, so the
    // string needs no lock.
    dispatcher.ExecuteOnMainThread([&] { ran += "b"; });
  }).join();
  EXPECT_EQ(ran, "");
  Step();
  EXPECT_EQ(ran, "ab");
}

TEST_F(AppTest, ASaveDataSourceTellsOfEachValue) {
  SaveDataSource<std::int32_t> source("answer", save_, 7);
  std::vector<std::int32_t> heard;
  auto subscription = source.Updated().Subscribe([&](std::int32_t value) { heard.push_back(value); });
  EXPECT_EQ(source.Load().result, 7);
  EXPECT_FALSE(source.Save(42).IsError());
  EXPECT_EQ(source.Load().result, 42);
  // Just the saved 42 is heard: neither load, with the default 7 or the stored value, notifies
  // subscribers.
  EXPECT_EQ(heard, std::vector{42});
}

TEST_F(AppTest, ABuiltInRecordMayBeMissing) {
  struct : engine::IResources {
    std::optional<std::string> LoadText(std::string_view path) const override {
      return path == "autocomplete" ? std::optional<std::string>(R"({"enabled": true})") : std::nullopt;
    }
  } resources;
  EXPECT_TRUE(ResourceAssetDataSource<TramConfig>("autocomplete", resources).Load().result.enabled);
  // A missing record yields the fallback passed in and counts as success, so callers need no error
  // path for it.
  auto missing = ResourceAssetDataSource<TramConfig>("none", resources, {.showToggle = true}).Load();
  EXPECT_TRUE(missing.result.showToggle);
  EXPECT_FALSE(missing.IsError());
}

}  // namespace
}  // namespace game
