/*
 * Checks how a seed manager loads its seed banks and how games then deal from them. The fixture
 * writes two small bank files to a temporary folder, and the loader reaches them through a fake
 * downloader that holds each request until its gate is opened. A fake remote source supplies the
 * probability, which has to be set before Init if banks are to be loaded. The last two tests go on
 * to whole games, checking the stored bank positions and the features chosen from the
 * configuration.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "base/testing/context_test.h"
#include "base/testing/temporary_folder.h"
#include "game/app/game_config.h"
#include "game/deal/dealer.h"
#include "game/deal/deck_factory.h"
#include "game/deal/high_bid_seed_manager.h"
#include "game/deal/round_features.h"
#include "game/kernel/save.h"
#include "game/rules/game_rules.h"

namespace game {
namespace {

class RemoteProbability : public foundation::IDataSource<HighBidProbabilityConfig> {
 public:
  base::Event<const HighBidProbabilityConfig&>& Updated() override { return updated_; }
  foundation::ActionResult<HighBidProbabilityConfig> Load() override { return {{probability}}; }
  // The assignment inside the braces stores the percentage as well as sending it, so a later Load
  // agrees with the event.
  void Update(std::int32_t percent) { updated_.Raise({probability = percent}); }

  std::int32_t probability = 0;

 private:
  base::Event<const HighBidProbabilityConfig&> updated_;
};

// Serves local files, once it is let.
class Downloader : public liveops::IFileDownloader {
 public:
  std::optional<std::string> GetFilePath(std::string url) override { return url; }
  base::Task<std::optional<std::string>> Download(std::string url, std::function<void(float)>) override {
    ++downloads;
    // The request is counted before the wait, so a download that is still held already shows in
    // the count.
    co_await open.Get();
    // Banks can fail in two ways here: this one throws, while a file that does not exist gives
    // nullopt.
    if (url.ends_with("_e.txt")) throw std::runtime_error("no connection");
    if (!std::filesystem::exists(url)) co_return std::nullopt;
    co_return url;
  }

  base::Completion<> open;
  int downloads = 0;
};

class HighBidTest : public base::testing::ContextTest {
 protected:
  HighBidTest() {
    std::filesystem::create_directories(folder_.Path() / "SeedBanks");
    std::ofstream(folder_.Path() / "SeedBanks/high_bid_seed_bank_s.txt") << "11\n12\n13\n";
    std::ofstream(folder_.Path() / "SeedBanks/high_bid_seed_bank_w.txt") << "21\n";
  }

  // The order of these members matters: the loader is built from the downloader and the folder's
  // path, and the manager from the remote source and the loader.
  base::testing::TemporaryFolder folder_;
  RemoteProbability remote_;
  Downloader downloader_;
  SeedBankLoader loader_{downloader_, folder_.Path()};
  HighBidSeedManager manager_{remote_, loader_};
};

TEST_F(HighBidTest, BanksThatCannotBeHadKeepNobodyWaiting) {
  remote_.probability = 100;
  manager_.Init();
  auto ready = manager_.ReadyTask();
  Step();
  EXPECT_FALSE(manager_.IsReady());
  EXPECT_FALSE(manager_.ShouldApply());
  EXPECT_FALSE(ready.IsCompleted());

  // The error is announced before the gate opens, because the download throws once it gets past
  // the gate.
  ExpectException("no connection");
  downloader_.open.Set();
  StepUntil(ready);
  EXPECT_TRUE(manager_.IsReady());
  EXPECT_TRUE(manager_.ShouldApply());
  EXPECT_EQ(manager_.GetBank(0).Size(), 3);
  // Banks that could not be had end up empty, and they neither hold back ReadyTask nor turn the
  // manager off.
  EXPECT_EQ(manager_.GetBank(2).Size(), 0);
  EXPECT_EQ(manager_.GetBank(3).Size(), 0);
}

TEST_F(HighBidTest, NothingIsLoadedOrWaitedForWhenTheProbabilityComesLate) {
  // The probability is still 0 here, so Init has nothing to load and the manager is ready at once.
  manager_.Init();
  EXPECT_TRUE(manager_.IsReady());
  remote_.Update(100);
  EXPECT_TRUE(manager_.Enabled());
  EXPECT_FALSE(manager_.IsReady());
  EXPECT_FALSE(manager_.ShouldApply());
  EXPECT_TRUE(manager_.ReadyTask().IsCompleted());
  EXPECT_EQ(downloader_.downloads, 0);
}

TEST_F(HighBidTest, EachDealerGoesOnInTheBankWhereTheLastGameStopped) {
  remote_.probability = 100;
  ExpectException("no connection");
  downloader_.open.Set();
  manager_.Init();
  StepUntil(manager_.ReadyTask());

  DictionarySave save;
  // The first number is the position in bank 0, which has three seeds. The first deck takes
  // seeds[2] and the position wraps to 0; the second takes seeds[0] and leaves 1.
  save.Set("high_bid_seed_bank_indices", "2:0:0:0");
  auto config = std::make_shared<Config>();
  config->Set(GameConfig::SeedKey, 1);  // south deals
  auto game = std::make_shared<Game>(config);
  game->Register(Config(), std::make_shared<HighBidRoundFeature>(save, manager_));
  EXPECT_EQ(game->rules.GetAddOn<IDeckFactory>()->CreateDeck().seed, manager_.GetBank(0).seeds[2]);
  EXPECT_EQ(save.Get<std::string>("high_bid_seed_bank_indices"), "0:0:0:0");
  EXPECT_EQ(game->rules.GetAddOn<IDeckFactory>()->CreateDeck().seed, manager_.GetBank(0).seeds[0]);
  EXPECT_EQ(save.Get<std::string>("high_bid_seed_bank_indices"), "1:0:0:0");
}

TEST_F(HighBidTest, TheConfigurationSaysWhatAGameIsDealtFromAndHowItEnds) {
  DictionarySave save;
  Settings settings(save);
  auto gameWith = [&](std::initializer_list<std::string_view> options) {
    auto config = std::make_shared<Config>();
    config->Set(GameConfig::ScoreKey, ScoreTarget::Target500);
    for (auto option : options) config->Set(option, true);
    auto game = std::make_shared<Game>(config);
    GameRules::ApplyNormalTo(*game, save, manager_, settings);
    return game;
  };
  auto plain = gameWith({});
  EXPECT_TRUE(plain->HasFeature<SeedRoundsFeature>());
  EXPECT_EQ(plain->rules.winConditions.size(), 1u);
  EXPECT_TRUE(gameWith({GameConfig::HighBidGameKey})->HasFeature<HighBidRoundFeature>());
  // Onboarding is asked for together with the high bid game and is expected to bring its own
  // rounds; the mercy rule adds the second win condition.
  auto onboarding = gameWith({GameConfig::HighBidGameKey, GameConfig::OnboardingSeedKey, GameConfig::MercyRuleKey});
  EXPECT_TRUE(onboarding->HasFeature<OnboardingRoundsFeature>());
  EXPECT_EQ(onboarding->rules.winConditions.size(), 2u);
}

}  // namespace
}  // namespace game
