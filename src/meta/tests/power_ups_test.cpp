/*
 * Follows items from the inventory into the game and back: free amounts come from the settings,
 * aids such as hints, a changed hand or a replayed round spend them, and rewarded ads bring more.
 * The fixture puts a player together with settings that a test can change and with seats that
 * wait, so the tests bid and play for every seat. Saving a setting takes effect at once, while one
 * whose record is merely changed is read at the next Restart, which keeps the saved data.
 */
#include <gtest/gtest.h>

#include <limits>

#include "ads/no_ads.h"
#include "base/testing/context_test.h"
#include "game/persistence/data_strings.h"
#include "game/rules/core_add_on.h"
#include "game/testing/waiting_seats.h"
#include "meta/power_ups/rewarded_ad_item_provider.h"
#include "meta/testing/player.h"

namespace meta {
namespace {

using game::testing::WaitingSeats;

TEST(InventoryTest, KeepsLargeAmountsAndForgetsWhatIsSpent) {
  game::DictionarySave save;
  Inventory inventory(save);
  std::vector<std::int64_t> heard;
  auto subscription =
      inventory.OnItemQuantityChanged().Subscribe([&](auto, auto quantity) { heard.push_back(quantity); });

  // More than 32 bits can hold, so neither the sum nor the saved text may pass through a smaller
  // type.
  inventory.Receive("xp", 5'000'000'000);
  inventory.Receive("change_hand", 2);
  EXPECT_EQ(Inventory(save).QuantityOf("xp"), 5'000'000'000);

  EXPECT_EQ(inventory.Withdraw("change_hand", 3), 2);  // more than there is takes nothing
  // Withdraw returns what is left. An item that comes down to nothing loses its entry in the save
  // instead of being kept as 0.
  EXPECT_EQ(inventory.Withdraw("change_hand", 2), 0);
  EXPECT_FALSE(save.ContainsKey("inventory_change_hand_quantity"));
  EXPECT_EQ(inventory.Withdraw("change_hand", 1), 0);
  inventory.Set("xp", 7);
  inventory.Set("xp", 0);
  // The 7 is missing: storing an amount with Set doesn't tell the subscribers of it, while
  // receiving does.
  EXPECT_EQ(heard, (std::vector<std::int64_t>{5'000'000'000, 2, 2, 0}));
  EXPECT_EQ(save.Data()->size(), 0);

  // A negative amount in the save is read as nothing, so it can't become a debt that later gifts
  // have to fill.
  save.Set("inventory_change_hand_quantity", -5);
  EXPECT_EQ(Inventory(save).QuantityOf("change_hand"), 0);

  constexpr auto most = std::numeric_limits<std::int64_t>::max();
  inventory.Set("xp", 7);
  EXPECT_EQ(inventory.Receive("xp", -most), 7) << "no gift takes anything away";
  // With 7 in stock the sum would overflow, so it stops at the largest value.
  EXPECT_EQ(inventory.Receive("xp", most), most);
}

class PowerUpsTest : public base::testing::ContextTest {
 protected:
  PowerUpsTest() { Restart(); }

  void Restart() {
    // The game goes before the player whose app made it, and the saved data is fetched before that
    // player is gone. The old player is destroyed before the new one is built, so the two are
    // never alive together.
    game_.reset();
    auto texts = player_ ? player_->app.save.Data() : std::make_shared<testing::Player::Texts>();
    player_.reset();
    player_ = std::make_unique<testing::Player>(remote_, company_, texts);
    Step();
  }
  void StartGame() {
    game_ = player_->app.CreateGame(7);
    game_->start();
  }
  template <class TAction, class... Input>
  bool Do(const Input&... input) {
    // Acts for seat 0, the player. An action that the game refuses returns no value, which gives
    // false.
    return game_->actions.Execute<TAction>(0, input...).has_value();
  }
  const game::ISpadesCoreAddOn& Core() const { return CoreOf(*game_); }
  std::int32_t Turn() const { return Core().GetCurrentRound()->Turn(); }
  // Bids 3 for whoever's turn it is and does nothing if the seat is already on turn. It needs a
  // running auction, or the turn would not come round.
  void BidUntil(std::int32_t seat) {
    while (Turn() != seat) game_->actions.Execute<game::BidAction>(Turn(), game::BidInput{game::Bid(3)});
  }
  void BidAll() {
    while (!Core().IsAuctionFinished()) game_->actions.Execute<game::BidAction>(Turn(), game::BidInput{game::Bid(3)});
  }
  void PlayRound() {
    // Plays the first card allowed for each seat in turn. The auction has to be finished before,
    // see BidAll.
    while (!Core().IsRoundFinished(*Core().GetCurrentRound()))
      game_->actions.Execute<game::PlayAction>(Turn(), game::PlayInput{Core().AvailableCards(Turn()).front()});
  }
  std::string LastEvent() const { return player_->analytics.Texts().back(); }

  ads::NoAds noAds_;
  // Settings and seats are declared before the player that uses them, so they are destroyed after
  // it.
  testing::RemoteSettings remote_;
  WaitingSeats company_;
  std::unique_ptr<testing::Player> player_;
  std::shared_ptr<game::Game> game_;
};

TEST_F(PowerUpsTest, InitialAmountsAreGivenOnceAndGrowWithTheSettings) {
  auto counted = [](int free) { return ReplayRoundConfig{{.enabled = true, .rewardedEnabled = true, .free = free}}; };
  struct {
    const char* change;
    ReplayRoundConfig settings;
    // Just growth is given. From 2, raising to 5 adds 3, and lowering takes nothing back. Coming
    // from unlimited to 9 gives nothing, but 9 is then the new measure, so 10 adds one and makes
    // 6.
    std::int64_t expected;
  } steps[] = {{"raised", counted(5), 5},
               {"lowered", counted(3), 5},
               {"absent", {}, 5},
               {"back", counted(5), 5},
               {"free for all", {{.enabled = true}}, 5},
               {"counted again", counted(9), 5},
               {"raised again", counted(10), 6}};
  EXPECT_EQ(player_->inventory.QuantityOf("replay_round"), 2);
  for (auto& [change, settings, expected] : steps) {
    remote_.replayRound.Save(settings);
    EXPECT_EQ(player_->inventory.QuantityOf("replay_round"), expected) << change;
  }
  Restart();
  EXPECT_EQ(player_->inventory.QuantityOf("replay_round"), 6);
  EXPECT_TRUE(player_->analytics.events.empty());
}

TEST_F(PowerUpsTest, HintsAreGivenAnewWheneverTheyBeginToBeCounted) {
  const auto counted = remote_.bidHint.record;
  const BidHintPowerUpConfig unlimited{{.enabled = true}};
  EXPECT_EQ(player_->inventory.QuantityOf("hint_bid"), 2);
  remote_.bidHint.Save(unlimited);
  StartGame();
  BidUntil(0);
  // Three hints with two in stock: while they are unlimited the stock stays as it is, and the
  // event carries no balance.
  for (int i = 0; i < 3; ++i) EXPECT_TRUE(Do<game::BidHintAction>(game::BidHintInput{}));
  EXPECT_EQ(LastEvent(),
            "Item_Transaction {argument_type: amount, argument_value: -1, screen_name: null} "
            "{itemtype: hint_bid, balance: null, type: in_game}");
  EXPECT_EQ(player_->inventory.QuantityOf("hint_bid"), 2);

  remote_.bidHint.Save(counted);
  // Unlike the replays above, hints are given again when counting resumes: the 2 left and 2 new
  // ones make 4.
  EXPECT_EQ(player_->inventory.QuantityOf("hint_bid"), 4);
  // The record is changed without saving, so the change is met at a start and not during a run.
  // Then nothing is given, and it stays at 4.
  remote_.bidHint.record = unlimited;
  Restart();
  remote_.bidHint.record = counted;
  Restart();
  EXPECT_EQ(player_->inventory.QuantityOf("hint_bid"), 4);
}

TEST_F(PowerUpsTest, AnAidCostsAnItemUntilNoneIsLeftAndAnAdBringsTheNext) {
  StartGame();
  // Expects a stock of two: both are spent, the third ask is refused, one ad brings one item, and
  // that is good for one more ask. The action comes as a type_identity because a lambda's argument
  // can carry a type but not be one.
  auto use = [&](auto action, auto input, std::string_view item, auto refill) {
    SCOPED_TRACE(item);
    auto ask = [&] { return Do<typename decltype(action)::type>(input); };
    EXPECT_TRUE(ask() && ask());
    EXPECT_EQ(player_->inventory.QuantityOf(item), 0);
    EXPECT_FALSE(ask());
    RewardedAdItemProvider ads(noAds_, item, refill, "placement");
    StepUntil(ads.RequestRewardedItem());
    EXPECT_EQ(player_->inventory.QuantityOf(item), 1);
    EXPECT_TRUE(ask());
    EXPECT_FALSE(ask());
  };
  auto hints = [&](auto type) { player_->hints.ReceiveRewarded(type); };

  BidUntil(0);
  use(std::type_identity<game::BidHintAction>(), game::BidHintInput{}, "hint_bid", hints);
  BidUntil(0);
  auto changeHand = [&](auto type) { player_->changeHand.ReceiveRewarded(type); };
  auto& addOn = *game_->rules.GetAddOn<IChangeHand>();
  EXPECT_TRUE(addOn.Available());
  for (int held : {2, 1}) {
    EXPECT_EQ(addOn.ItemsCount(), held);
    EXPECT_TRUE(Do<game::ChangeHandAction>(game::ChangeHandInput{}));
    // The bidding has to come round to seat 0 again before the hand can be changed a second time.
    BidUntil(0);
  }
  EXPECT_EQ(addOn.CanUse(), RewardedItemCheckResult::NotEnoughItems);
  EXPECT_FALSE(Do<game::ChangeHandAction>(game::ChangeHandInput{}));
  changeHand("change_hand");
  EXPECT_EQ(LastEvent(),
            "Item_Transaction {argument_type: amount, argument_value: 1, screen_name: Bid_popup} "
            "{itemtype: change_hand, balance: 1, type: ad}");
  EXPECT_TRUE(Do<game::ChangeHandAction>(game::ChangeHandInput{}));

  BidAll();
  use(std::type_identity<game::TrickHintAction>(), game::TrickHintInput{}, "hint_trick", hints);
}

TEST_F(PowerUpsTest, AnAdThatGivesNothingIsToldOfButForHints) {
  remote_.changeHand.record.countPerAd = remote_.bidHint.record.countPerAd = 0;
  Restart();
  player_->changeHand.ReceiveRewarded("change_hand");
  // The hints come last on purpose: if they sent an event for nothing, it would be the last one,
  // in place of the changed hand's.
  player_->hints.ReceiveRewarded("hint_bid");
  EXPECT_EQ(LastEvent(),
            "Item_Transaction {argument_type: amount, argument_value: 0, screen_name: Bid_popup} "
            "{itemtype: change_hand, balance: 2, type: ad}");
}

TEST_F(PowerUpsTest, AChangedHandComesFromTheBankOfTheDealerWhoDeals) {
  for (bool isBeginner : {false, true}) {
    StartGame();
    if (isBeginner) {
      player_->app.save.Set("seed_bank_index", 1);
      game_ = player_->app.Factory().CreateNormal(player_->app.Factory().CreateConfig("test"));
      game_->start();
    }
    BidUntil(0);
    auto dealer = Core().GetCurrentRound()->Dealer();
    // Read before the change, because the new round must use the seed at which the dealer's place
    // stood until then. Each dealer has a bank and a place of its own, and the dealer stays the
    // same.
    auto before = game::SeedBankIndicesFromString(player_->app.save.Get<std::string>("change_hand_seed_bank_index"));
    ASSERT_TRUE(Do<game::ChangeHandAction>(game::ChangeHandInput{}));

    EXPECT_EQ(Core().GetCurrentRound()->Dealer(), dealer);
    EXPECT_EQ(Core().GetCurrentRound()->Seed(), player_->changeHand.GetBank(dealer).seeds.at(before.at(dealer)));
    // The config is read anew on each call. The mark is there after the change and gone once the
    // round is played.
    auto changed = [&] { return game::GameConfig(game_->config).PlayersHintConfig()->player->changedHand; };
    EXPECT_TRUE(changed());
    BidAll();
    PlayRound();
    EXPECT_FALSE(changed());
  }
}

TEST_F(PowerUpsTest, BrokenBanksKeepNobodyWaiting) {
  remote_.changeHand.record.enabled = false;
  Restart();
  EXPECT_FALSE(StepUntil(player_->changeHand.ReadyTask()));
  player_->files.missing = "";
  ExpectException("no such file");
  remote_.changeHand.record.enabled = true;
  remote_.changeHand.Save(remote_.changeHand.record);
  // Loading that fails must still complete the task, with false, so that whoever waits for it goes
  // on.
  EXPECT_FALSE(StepUntil(player_->changeHand.ReadyTask()));
  EXPECT_FALSE(player_->changeHand.Available());

  // What has come once stays.
  for (const char* missing : {"hand_s", "hand_w"}) {
    // A different file is missing each time, so neither pass loads everything. The change becomes
    // available because what the first pass found is kept.
    player_->files.missing = missing;
    remote_.changeHand.Save(remote_.changeHand.record);
  }
  StepUntil([&] { return player_->changeHand.Available(); });
}

TEST_F(PowerUpsTest, PlayedCardsArePaidForOncePerGame) {
  StartGame();
  BidAll();
  auto& addOn = *game_->rules.GetAddOn<IPlayedCards>();
  EXPECT_EQ(addOn.ItemsCount(), 2);
  // No card has been played, so all 52 are out. This first look costs one of the two items, and
  // the next one is free and sends nothing.
  EXPECT_EQ(game_->actions.Execute<game::PlayedCardsAction>(0)->remainingCards.size(), 52);
  auto events = player_->analytics.events.size();
  EXPECT_TRUE(Do<game::PlayedCardsAction>());
  EXPECT_EQ(player_->analytics.events.size(), events);
  EXPECT_TRUE(addOn.Unlimited());
  EXPECT_EQ(player_->inventory.QuantityOf("played_cards"), 1);

  // That the game was paid for is kept with it: resumed after a restart, it shows the cards
  // without taking another item.
  Restart();
  game_ = player_->app.Factory().ResumeNormal();
  game_->start();
  EXPECT_TRUE(Do<game::PlayedCardsAction>());
  EXPECT_EQ(player_->inventory.QuantityOf("played_cards"), 1);
}

TEST_F(PowerUpsTest, AReplayedRoundHasTheSameCardsAndIsNotReplayedAgain) {
  StartGame();
  auto& addOn = *game_->rules.GetAddOn<IReplayRound>();
  // Kept from before the replay, to compare with the hand dealt again. The round number must stay
  // at 1 too.
  auto hand = Core().GetCurrentRound()->GetHand(0)->cards;
  BidAll();
  PlayRound();
  EXPECT_TRUE(addOn.IsAvailable());
  EXPECT_TRUE(Do<game::ReplayRoundAction>());
  EXPECT_EQ(Core().GetCurrentRound()->GetHand(0)->cards, hand);
  EXPECT_EQ(Core().GetRoundNumber(), 1);
  EXPECT_FALSE(addOn.IsAvailable());
  EXPECT_EQ(LastEvent(), "Replay_Round_1 {} {}");

  BidAll();
  PlayRound();
  // The first replay brought the stock from 2 to 1, and this one brings it to 0. The third try
  // below finds none left.
  EXPECT_TRUE(Do<game::ReplayRoundAction>());
  EXPECT_EQ(LastEvent(),
            "Item_Transaction {argument_type: amount, argument_value: -1, screen_name: null} "
            "{itemtype: replay_round, balance: 0, type: in_game}");
  BidAll();
  PlayRound();
  EXPECT_FALSE(Do<game::ReplayRoundAction>());
}

// An ad that the test ends.
struct LongAd : ads::NoAds {
  base::Completion<bool> end;
  bool canShow = true;
  // The ad stays open until the test sets its end. When it can't be shown, the empty result says
  // so at once.
  ads::AdShowResult ShowRewardedVideo(std::string_view) override {
    if (canShow) return {true, end.Get()};
    return {};
  }
};

TEST_F(PowerUpsTest, AnAdEarnsOneItemHoweverOftenItIsAskedFor) {
  struct {
    const char* ad;
    bool canShow;
    bool isEarned;
    // An ad that could not be shown still earns the item, while one that was broken off doesn't.
    int expected;
  } cases[] = {{"watched", true, true, 1}, {"broken off", true, false, 0}, {"not available", false, false, 1}};
  for (auto& [ad, canShow, isEarned, expected] : cases) {
    SCOPED_TRACE(ad);
    LongAd ads;
    ads.canShow = canShow;
    int received = 0;
    RewardedAdItemProvider provider(ads, "hint_bid", [&](auto) { ++received; }, "rewarded_hint_bid");
    auto first = provider.RequestRewardedItem();
    if (canShow) {
      // While the first ad is running, a second request is turned away at once and earns nothing,
      // so a double tap can't give two items.
      auto second = provider.RequestRewardedItem();
      ASSERT_TRUE(second.IsCompleted());
      EXPECT_FALSE(second.Result().wasShown);
    }
    ads.end.Set(isEarned);
    StepUntil(first);
    EXPECT_EQ(received, expected);
  }

  LongAd broken;
  RewardedAdItemProvider provider(broken, "hint_bid", [](auto) {}, "rewarded_hint_bid");
  auto request = provider.RequestRewardedItem();
  broken.end.SetError(std::make_exception_ptr(std::runtime_error("the ad crashed")));
  EXPECT_THROW(StepUntil(request), std::runtime_error);
  // A crashed ad must not leave the provider busy. The next request meets the same stored error,
  // which shows that the ad was asked for again and the request was not turned away.
  EXPECT_TRUE(provider.HasCachedRewardedVideo());
  EXPECT_THROW(StepUntil(provider.RequestRewardedItem()), std::runtime_error);  // asks again
}

}  // namespace
}  // namespace meta
