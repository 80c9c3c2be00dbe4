/*
 * Puts together a whole player for tests: the remote settings, the managers that read them, the
 * inventory and save beneath, and an app that plays without a screen. The player is itself the
 * app's game services: it answers for the feature switches and passes requests for computer seats
 * and hints on to the company it was given. The constructor first builds all members, then
 * initializes the managers, and last adds the features to the app's factory. A test can change a
 * remote setting afterwards, since the settings live outside the player.
 */
#pragma once
#include <filesystem>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

#include "analytics/testing/recording_analytics.h"
#include "base/context.h"
#include "foundation/testing/context_dates.h"
#include "foundation/testing/memory_data_source.h"
#include "game/app/headless_app.h"
#include "meta/game_features.h"
#include "meta/inventory.h"
#include "meta/progress/statistics.h"
#include "sdk/simulated_games_service.h"

namespace meta::testing {

template <class T>
using Remote = foundation::testing::MemoryDataSource<T>;

// Everything is on and has to be earned: two of each aid to begin with, one for each advertisement.
struct RemoteSettings {
  template <class TConfig>
  static TConfig Counted() {
    // The outer braces are the config and the inner ones its first part, which holds the fields
    // shared by the aids. That is why one template serves them all.
    return {{.enabled = true, .rewardedEnabled = true, .free = 2, .countPerAd = 1}};
  }
  // Each entry gives a first level and the points that every level from there on costs, until the
  // next entry takes over. A cost of 0 marks the top.
  static XpConfig Curve(std::vector<XpLevelConfig> levels) {
    XpConfig config;
    config.enabled = true;
    config.levelConfigs = std::move(levels);
    config.classicGameRewardTwoHundredFifty.emplace().quantity = 150;
    config.classicGameRewardFiveHundred.emplace().quantity = 250;
    return config;
  }

  Remote<BidHintPowerUpConfig> bidHint{Counted<BidHintPowerUpConfig>()};
  Remote<TrickHintPowerUpConfig> trickHint{Counted<TrickHintPowerUpConfig>()};
  Remote<ChangeHandPowerupConfig> changeHand{Counted<ChangeHandPowerupConfig>()};
  Remote<ReplayRoundConfig> replayRound{Counted<ReplayRoundConfig>()};
  Remote<PlayedCardsPowerupConfig> playedCards{Counted<PlayedCardsPowerupConfig>()};
  // Levels 1 and 2 cost 100 each, levels 3 and 4 cost 150 each, so level 5, the top, is reached at
  // 500.
  Remote<XpConfig> xp{Curve({{1, 100, {}}, {3, 150, {}}, {5, 0, {}}})};
  Remote<AvatarsCustomisationConfig> avatars{{.enabled = true}};
};

// The files that come with the app, for whoever runs in the project's folder.
struct LocalFiles : liveops::IFileDownloader {
  std::optional<std::string> missing;  // what the names of those have in common that aren't there

  std::optional<std::string> GetFilePath(std::string url) override { return url; }
  base::Task<std::optional<std::string>> Download(std::string url, std::function<void(float)>) override {
    // A file counts as missing when its name contains this text anywhere; with no text set, every
    // download succeeds. The url is handed back unchanged as the path, so nothing is copied or
    // fetched.
    if (missing && url.find(*missing) != url.npos) throw std::runtime_error("no such file");
    co_return url;
  }
};

struct SilentLogger : foundation::ILogger {
  foundation::ILogHandler* Error() override { return nullptr; }
  foundation::ILogHandler* Warning() override { return nullptr; }
  foundation::ILogHandler* Info() override { return nullptr; }
  foundation::ILogHandler* Verbose() override { return nullptr; }
};

using foundation::testing::ContextDates;

// A player with all that this room keeps for one, and an app without a screen to play in. Another one over the same
// texts is the same player after a restart.
class Player : private game::NoGameServices {
 public:
  using Texts = game::DictionarySave::Texts;

  // The other seats are for `company` to fill.
  Player(RemoteSettings& remote, game::IGameServices& company, std::shared_ptr<Texts> texts = std::make_shared<Texts>())
      : app(*this, std::move(texts)),
        hints(remote.bidHint, remote.trickHint, powerUpServices),
        experience(remote.xp, inventory, app.save),
        changeHand(remote.changeHand, powerUpServices, seedBankLoader),
        replayRound(remote.replayRound, powerUpServices, app.save),
        playedCards(remote.playedCards, powerUpServices, app.save),
        avatars(remote.avatars, avatarsBank, avatarsState),
        company_(company) {
    // The managers are initialized here and not in the initializer list because by now every
    // member exists, including those declared after them.
    hints.Init();
    experience.Init();
    changeHand.Init();
    replayRound.Init();
    playedCards.Init();
    avatars.Initialize();
    achievements.Init();
    // Comes last, so that what the factory makes with these features meets managers that are
    // already initialized.
    features.AddTo(app.Factory());
  }

  // Has to be declared first, because the members below are built from app.save. It receives this
  // object as its services while those members don't exist yet, so its constructor must not ask
  // for the switches, which read features.
  game::HeadlessApp app;
  analytics::testing::RecordingAnalytics analytics;
  sdk::SimulatedGamesService gamesService;
  SilentLogger logger;
  ContextDates dates;
  LocalFiles files;
  // The path is made absolute when the player is built, so the project's folder must be the
  // working directory at that moment. The loader uses files, which therefore stands above it.
  game::SeedBankLoader seedBankLoader{files, std::filesystem::absolute("assets/streaming").string()};

  Inventory inventory{app.save};
  InitialAmountReceiveChecker receivedAmounts{app.save};
  PowerUpServices powerUpServices{inventory, receivedAmounts, analytics};
  PersistentStatistics statistics{app.save};
  AchievementManager achievements{app.save, gamesService, logger, dates};
  HintConfigManager hints;
  XpConfigManager experience;
  ChangeHandPowerUpManager changeHand;
  ReplayRoundPowerupManager replayRound;
  PlayedCardsConfigManager playedCards;
  Remote<AvatarsBank> avatarsBank{{{{"default", "faces/avatar_default"}, {"luna", "faces/avatar_luna"}}}};
  Remote<AvatarsCustomisationManagerState> avatarsState;
  AvatarsCustomisationManager avatars;
  NoUserAttributes userAttributes;
  // Declared after everything that it is given. A new manager has to be placed above this line
  // before it can be passed in here.
  GameFeatures features{app.save,     analytics, userAttributes, inventory,  statistics,  experience,
                        achievements, avatars,   hints,          changeHand, replayRound, playedCards};

 private:
  std::shared_ptr<game::PlayerController> MakeComputerSeat(std::int32_t seat, game::Game& game) override {
    return company_.MakeComputerSeat(seat, game);
  }
  std::shared_ptr<game::IHint> MakeHint(game::Game& game) override { return company_.MakeHint(game); }
  // Worked out anew at each call and not kept, so the answer comes from what the features say at
  // that moment.
  game::FeatureSwitches Switches() const override {
    game::FeatureSwitches switches;
    features.AddTo(switches);
    return switches;
  }

  // Belongs to the caller and has to outlive the player, since seats and hints are asked of it
  // during the games.
  game::IGameServices& company_;
};

}  // namespace meta::testing
