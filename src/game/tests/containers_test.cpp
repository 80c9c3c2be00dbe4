/*
 * Pins down how a container treats types, absent values and copies.
 */
#include "game/kernel/containers.h"

#include <gtest/gtest.h>

#include "game/hint_config.h"
#include "game/vocabulary.h"

namespace game {
namespace {

TEST(KeyContainer, FindsAValueOnlyAsItsOwnType) {
  Config config;
  config.Set("seed", 5);
  config.Set("target", ScoreTarget::Target500);
  config.Set("source", "App_Start");
  config.Set("absent", Value());

  EXPECT_EQ(config.Get<int>("seed", 7), 5);
  EXPECT_FALSE(config.ContainsKey<std::int64_t>("seed"));
  // The stored 5 isn't turned into a bool; true is the fallback passed in.
  EXPECT_TRUE(config.Get<bool>("seed", true));
  EXPECT_EQ(config.Get<int>("target", 1), 1);
  EXPECT_FALSE(config.ContainsKey<CardSortingRule>("target"));
  EXPECT_EQ(config.Get<ScoreTarget>("target"), ScoreTarget::Target500);
  EXPECT_EQ(config.Get<std::string>("source"), "App_Start");
  // An absent value keeps its key but matches no type.
  EXPECT_TRUE(config.ContainsKey("absent"));
  EXPECT_FALSE(config.ContainsKey<std::string>("absent"));

  // Unlike Get, TryGet converts: the enum gives its number, 500. A missing key gives nullopt, and
  // a value that can't be converted throws.
  EXPECT_EQ(config.TryGet<int>("target"), 500);
  EXPECT_EQ(config.TryGet<CardSortingRule>("missing"), std::nullopt);
  EXPECT_THROW(config.TryGet<bool>("seed"), std::logic_error);
  EXPECT_THROW(config.Add("seed", 6), std::invalid_argument);
}

TEST(KeyContainer, SharesObjectsAndFindsThemByTheirBases) {
  auto table = std::make_shared<BotHintConfig>();
  Config config;
  config.Set("bot_config", table);
  config.Set("tricks", std::vector<int>{1});
  // The copy has its own keys but shares the objects, so the push_back through it below also shows
  // in the source.
  Config copy = config;

  EXPECT_EQ(copy.Get<IBotHintConfig>("bot_config"), table);
  EXPECT_EQ(copy.Get<BotHardHintConfig>("bot_config"), nullptr);
  copy.Find<std::vector<int>>("tricks")->push_back(2);
  EXPECT_EQ(config.Get<std::vector<int>>("tricks").size(), 2u);

  EXPECT_EQ(*config.ValueOf("bot_config"), *copy.ValueOf("bot_config"));
  // Objects compare by identity: a second config built the same way is unequal, and setting it
  // leaves the source's entry alone.
  copy.Set("bot_config", std::make_shared<BotHintConfig>());
  EXPECT_NE(*config.ValueOf("bot_config"), *copy.ValueOf("bot_config"));
  EXPECT_TRUE(copy.Remove("tricks"));
  EXPECT_EQ(config.Keys(), (std::vector<std::string>{"bot_config", "tricks"}));
}

}  // namespace
}  // namespace game
