#include <gtest/gtest.h>

#include <thread>

#include "base/json.h"
#include "base/testing/context_test.h"
#include "game/app/app_data.h"
#include "game/app/feature_settings.h"
#include "game/app/main_thread_dispatcher.h"
#include "game/app/remote_configs.h"
#include "game/app/resource_asset_data_source.h"
#include "game/app/save_data_source.h"
#include "game/app/session_length_provider.h"
#include "game/app/settings.h"
#include "game/app/xp_config.h"
#include "game/kernel/save.h"

namespace game {
namespace {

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
  settings.SetTramEnabled(true);
  EXPECT_TRUE(save_.Data()->empty());

  settings.SetScoreTarget(ScoreTarget::Target500);
  settings.SetCardSortingRule(CardSortingRule::HighFirst);
  EXPECT_EQ(Text("setting_score_target"), "500");
  Settings later(save_);
  EXPECT_EQ(later.ScoreTarget(), ScoreTarget::Target500);
  EXPECT_EQ(later.CardSortingRule(), CardSortingRule::HighFirst);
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
  EXPECT_FALSE(later.DebugBotReplacesPlayer());
}

class Session : public foundation::ISessionInfoProvider {
 public:
  base::Event<>& SessionStarted() override { return event_; }
  base::Event<>& SessionEnded() override { return event_; }
  base::Event<>& SessionResumed() override { return event_; }
  std::int32_t SessionId() const override { return 1; }
  base::TimeSpan SessionDuration() const override { return duration; }
  base::TimeSpan SessionTotalBreakDuration() const override { return {}; }
  base::TimeSpan LifetimeSessionDuration() const override { return duration; }
  base::TimeSpan LifetimeSessionBreakDuration() const override { return {}; }

  base::TimeSpan duration = base::TimeSpan::FromSeconds(90.5);

 private:
  base::Event<> event_;
};

TEST_F(AppTest, TheFunnelLengthAddsUpTheSessions) {
  Session session;
  SessionLengthProvider length(session, save_);
  EXPECT_EQ(length.GetSessionLengthString(), "90.50");
  length.SaveSessionLength();
  session.duration = base::TimeSpan::FromSeconds(10);
  EXPECT_FLOAT_EQ(length.GetSessionLength(), 100.5f);
}

TEST_F(AppTest, WorkForTheMainThreadRunsOnALaterFrameInItsOrder) {
  MainThreadDispatcher dispatcher;
  std::string ran;
  std::thread([&] {
    dispatcher.ExecuteOnMainThread([&] { ran += "a"; });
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
  EXPECT_EQ(heard, std::vector{42});
}

TEST_F(AppTest, ABuiltInRecordMayBeMissing) {
  struct : engine::IResources {
    std::optional<std::string> LoadText(std::string_view path) const override {
      return path == "haptics" ? std::optional<std::string>(R"({"enabled": true})") : std::nullopt;
    }
  } resources;
  EXPECT_TRUE(ResourceAssetDataSource<HapticConfig>("haptics", resources).Load().result.enabled);
  auto missing = ResourceAssetDataSource<HapticConfig>("none", resources, {.defaultToggleValue = true}).Load();
  EXPECT_TRUE(missing.result.defaultToggleValue);
  EXPECT_FALSE(missing.IsError());
}

class RemoteConfigsTest : public ::testing::Test {
 protected:
  RemoteConfigsTest() { RegisterRemoteConfigs(registry_); }

  template <class T>
  const liveops::RemoteConfigDefinition& DefinitionOf() const {
    return *std::ranges::find(registry_.ConfigDefinitions(), std::type_index(typeid(T)),
                              &liveops::RemoteConfigDefinition::configType);
  }
  template <class T>
  T Read(std::string_view text) const {
    base::Problems problems;
    auto config = DefinitionOf<T>().read(base::ParseJson(text).value, problems);
    EXPECT_EQ(base::TextOf(problems), "");
    return *std::static_pointer_cast<T>(config);
  }

  liveops::RemoteConfigRegistry registry_;
};

TEST_F(RemoteConfigsTest, RecordsAreReadByTheirRemoteNames) {
  EXPECT_EQ(DefinitionOf<BidHintPowerUpConfig>().key, "hint_bid_powerup_settings");
  auto hints = Read<BidHintPowerUpConfig>(
      R"({"enabled": true, "rewarded_enabled": true, "initial_amount": 2, "count_per_ad": 1, "more": 0})");
  EXPECT_TRUE(hints.enabled && hints.rewardedEnabled);
  EXPECT_EQ(hints.free, 2);
  EXPECT_EQ(hints.countPerAd, 1);

  EXPECT_EQ(DefinitionOf<HighBidProbabilityConfig>().key, "");
  EXPECT_EQ(Read<HighBidProbabilityConfig>(R"({"high_bid_seed_probability": 100})").probability, 100);
  EXPECT_FALSE(Read<PlayerIconAnimationEnabledConfig>(R"({"enabled": true})").enabled);
}

TEST_F(RemoteConfigsTest, ExperienceNeedsItsLevelsAndClassicRewards) {
  auto xp = Read<XpConfig>(R"({"user_xp_enabled": true,
      "levels_xp_config": [{"level_index": 2, "xp_to_unlock": 50, "rewards": [{"internal_id": "hint", "quantity": 3}]}],
      "classic_250_game_xp_reward": {"id": 1, "quantity": 5000000000}})");
  EXPECT_TRUE(xp.enabled);
  EXPECT_EQ(xp.levelConfigs->at(0).rewards.at(0).quantity, 3);
  EXPECT_EQ(xp.classicGameRewardTwoHundredFifty->quantity, 5000000000);
  EXPECT_FALSE(xp.classicGameRewardTwoHundredFifty->rewards);

  foundation::ValidationResult result;
  DefinitionOf<XpConfig>().validate(&xp, result);
  EXPECT_EQ(result.Errors(), std::vector<std::string>{"ClassicGameRewardFiveHundred is null"});
}

}  // namespace
}  // namespace game
