/*
 * Checks how values turn into text in a save and come back. One save writes to a fake preference
 * store whose raw texts can be inspected, the other to a plain map that several saves can share.
 * The tests cover the exact text of each kind of value, reading with a type that does not fit, and
 * a configuration whose entries must return with their types.
 */
#include "game/kernel/save.h"

#include <gtest/gtest.h>

#include "base/context.h"
#include "game/hint_config.h"
#include "game/kernel/containers.h"
#include "game/vocabulary.h"

namespace game {
namespace {

// Only the texts; the save uses nothing else.
class Preferences : public engine::IPreferences {
 public:
  bool HasKey(std::string_view key) const override { return texts.contains(key); }
  std::string GetString(std::string_view key, std::string_view otherwise) const override {
    auto found = texts.find(key);
    return found == texts.end() ? std::string(otherwise) : found->second;
  }
  std::int32_t GetInt(std::string_view, std::int32_t otherwise) const override { return otherwise; }
  float GetFloat(std::string_view, float otherwise) const override { return otherwise; }
  void SetString(std::string_view key, std::string_view value) override { texts[std::string(key)] = value; }
  void SetInt(std::string_view, std::int32_t) override {}
  void SetFloat(std::string_view, float) override {}
  void DeleteKey(std::string_view key) override { texts.erase(std::string(key)); }
  void DeleteAll() override { texts.clear(); }
  void Save() override {}

  DictionarySave::Texts texts;
};

TEST(Save, KeepsEveryValueAsCompactText) {
  Preferences preferences;
  PrefsSave save(preferences);
  // Each call overwrites the same key and returns the raw text that was stored.
  auto textOf = [&](const auto& value) {
    save.Set("key", value);
    return preferences.texts["key"];
  };
  EXPECT_EQ(textOf("w"), "\"w\"");
  EXPECT_EQ(textOf(3), "3");
  EXPECT_EQ(textOf(true), "true");
  // A float keeps its decimal place, so it differs from the text of a whole number.
  EXPECT_EQ(textOf(-1.0f), "-1.0");
  EXPECT_EQ(textOf(ScoreTarget::Target500), "500");
  EXPECT_EQ(textOf(std::map<std::string, std::string>{{"dealer", "w"}, {"seed", "7"}}), R"({"dealer":"w","seed":"7"})");
  // Parts of the table that are not set are still written, as null.
  EXPECT_EQ(textOf(BotHintConfig()), R"({"partner":null,"loh_opponent":null,"roh_opponent":null,"player":null})");

  BotHintConfig table;
  table.player.emplace().changedHand = true;
  save.Set("bots", table);
  EXPECT_EQ(save.Get<BotHintConfig>("bots").player, table.player);
}

TEST(Save, ReadsWhatFitsAndReportsTheRest) {
  // The context is made first, so that the errors the save reports land in a log the test can
  // read.
  base::Context context;
  DictionarySave save;
  EXPECT_EQ(save.Get<int>("seed", 7), 7);
  EXPECT_TRUE(save.TryAdd("seed", 3));
  // TryAdd leaves an existing value alone, so 3 stays.
  EXPECT_FALSE(save.TryAdd("seed", 4));
  EXPECT_EQ(save.Get<int>("seed"), 3);
  EXPECT_EQ(save.Get<std::string>("seed"), "3");
  EXPECT_EQ(context.Log().Lines().size(), 0u);

  // A map cannot be read as a number: the caller gets its fallback 7, one error is logged, and the
  // stored text stays.
  save.Set("seed", std::map<std::string, std::string>{{"a", "b"}});
  EXPECT_EQ(save.Get<int>("seed", 7), 7);
  EXPECT_EQ(context.Log().Count(base::ConsoleLevel::Error), 1u);
  EXPECT_TRUE(save.ContainsKey("seed"));

  // Both saves work on the same map, so what one removes is gone for the other too.
  DictionarySave replay(save.Data());
  EXPECT_TRUE(replay.Remove("seed"));
  EXPECT_FALSE(save.Remove("seed"));
}

TEST(Save, AConfigurationComesBackWithItsTypes) {
  auto table = std::make_shared<BotHintConfig>();
  table->partner.emplace().tryTakeEmErrorChance = 30;
  Config config;
  // An entry without a value still counts as an entry and has to come back as absent, not
  // disappear.
  config.Set("source", Value());
  config.Set("bot_config", table);
  config.Set("seed", 4711);
  config.Set("target_score", ScoreTarget::Target500);
  config.Set("dda_adjustment", DdaAdjustment::Decrease);
  config.Set("player_icons_animations", true);
  config.Set("hard_mode_enabled", true);

  DictionarySave save;
  save.Set("config", config);
  auto read = save.Get<Config>("config");
  EXPECT_EQ(read.Count(), config.Count());
  EXPECT_TRUE(read.ContainsKey("source") && read.ValueOf("source")->IsAbsent());
  for (auto key : {"seed", "target_score", "dda_adjustment", "player_icons_animations"})
    EXPECT_EQ(*read.ValueOf(key), *config.ValueOf(key)) << key;
  // The table went in as a BotHintConfig. With hard_mode_enabled set, it is expected back as a
  // BotHardHintConfig with the same content.
  ASSERT_TRUE(read.Get<BotHardHintConfig>("bot_config"));
  EXPECT_EQ(read.Get<IBotHintConfig>("bot_config")->partner, table->partner);
}

}  // namespace
}  // namespace game
