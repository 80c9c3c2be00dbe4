/*
 * Checks what a hint costs and how free hints are handed out. One test registers the bid hint with
 * a game and executes it, comparing the item count, the add-on's answers and the analytics text.
 * The other starts a HintConfigManager over changing settings. There items_ serves both as the
 * inventory and as the record of what was received, and it outlives the managers.
 */
#include "bots/game/hint_features.h"

#include <gtest/gtest.h>

#include "analytics/testing/recording_analytics.h"
#include "base/testing/context_test.h"
#include "bots/game/hint_config_manager.h"
#include "bots/testing/items.h"
#include "foundation/testing/memory_data_source.h"

namespace bots {
namespace {

struct FixedHint : game::IHint {
  game::Bid SuggestBid(std::int32_t) override { return game::Bid(4); }
  game::Card SuggestCard(std::int32_t) override { return {}; }
};

class HintFeaturesTest : public base::testing::ContextTest {
 protected:
  testing::Items items_;
  analytics::testing::RecordingAnalytics analytics_;
};

TEST_F(HintFeaturesTest, AHintCostsAnItemUnlessHintsAreFree) {
  for (const bool isCounted : {true, false}) {
    // Two items pay for two hints when they are counted: the first leaves 1, the second 0, and the
    // third is refused. Free hints leave the 2 alone, and their balance is reported as null.
    items_.quantities = {{"hint_bid", 2}};
    auto game = std::make_shared<game::Game>(std::make_shared<game::Config>());
    game->rules.Register(std::make_shared<FixedHint>());
    game->Register(
        game::Config(),
        std::make_shared<BidHintFeature>(
            items_, game::BidHintPowerUpConfig{{.enabled = true, .rewardedEnabled = isCounted}}, analytics_));
    game->actions.Enable<game::BidHintAction>();
    const auto& addOn = *game->rules.GetAddOn<BidHintAddOn>();
    const auto ask = [&] { return game->actions.Execute<game::BidHintAction>(0, game::BidHintInput{}).has_value(); };

    EXPECT_EQ(addOn.GetHintCount(), isCounted ? 2 : 0);
    EXPECT_TRUE(ask());
    EXPECT_EQ(items_.QuantityOf("hint_bid"), isCounted ? 1 : 2);
    EXPECT_EQ(analytics_.Texts().back(),
              std::string("Item_Transaction {argument_type: amount, argument_value: -1, screen_name: null} "
                          "{itemtype: hint_bid, balance: ") +
                  (isCounted ? "1" : "null") + ", type: in_game}");
    EXPECT_TRUE(ask());
    EXPECT_EQ(ask(), !isCounted);
    EXPECT_EQ(addOn.CanUseBidHint(), isCounted ? BidHintCheckResult::NotEnoughItems : BidHintCheckResult::Ok);
  }
}

TEST_F(HintFeaturesTest, HintsArePromisedOnce) {
  foundation::testing::MemoryDataSource<game::BidHintPowerUpConfig> bid;
  foundation::testing::MemoryDataSource<game::TrickHintPowerUpConfig> trick;
  const auto settings = [](int free) {
    return game::BidHintPowerUpConfig{{.enabled = true, .rewardedEnabled = true, .free = free, .countPerAd = 2}};
  };
  const auto start = [&] {
    auto manager = std::make_unique<HintConfigManager>(bid, trick, items_, analytics_, items_);
    manager->Init();
    return manager;
  };
  bid.record = settings(2);
  auto manager = start();
  EXPECT_EQ(items_.quantities, (std::map<std::string_view, std::int64_t>{{"hint_bid", 2}}));
  // Raising the free hints from 2 to 3 adds only the one that is new, and lowering them to 1 takes
  // nothing back.
  bid.Save(settings(3));
  EXPECT_EQ(items_.QuantityOf("hint_bid"), 3);
  bid.Save(settings(1));
  // The old manager goes first, and the 9 is written without Save, so only the new manager's start
  // can act on it. It gives nothing, since the promise was already kept.
  manager.reset();
  bid.record = settings(9);
  manager = start();
  EXPECT_EQ(items_.QuantityOf("hint_bid"), 3);
  EXPECT_EQ(analytics_.events.size(), 2);

  // A reward for bids adds countPerAd, 3 + 2 = 5; the other two names add nothing.
  manager->ReceiveRewarded("hint_bid");
  manager->ReceiveRewarded("hint_trick");
  manager->ReceiveRewarded("xp");
  EXPECT_EQ(items_.quantities, (std::map<std::string_view, std::int64_t>{{"hint_bid", 5}}));
}

}  // namespace
}  // namespace bots
