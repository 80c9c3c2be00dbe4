/*
 * Plays whole games with nobody at the screen. The constructor gives the game factory a config
 * source and a downloader that have nothing to offer, and CreateGame lets the factory build a game
 * from a seed, with the debug player as a bot. Play registers a view that answers a finished round
 * by going on, then steps the current context, where those answers wait, until the game is over or
 * the round limit is reached.
 */
#include "game/app/headless_app.h"

#include <optional>
#include <string>
#include <utility>

#include "base/context.h"
#include "game/app/game_config.h"
#include "game/deal/seed_bank_loader.h"
#include "game/flow/game_state.h"
#include "game/flow/view_commands.h"

namespace game {
namespace {

class NoHighBids : public foundation::IDataSource<HighBidProbabilityConfig> {
 public:
  base::Event<const HighBidProbabilityConfig&>& Updated() override { return updated_; }
  foundation::ActionResult<HighBidProbabilityConfig> Load() override { return {}; }

 private:
  base::Event<const HighBidProbabilityConfig&> updated_;
};

class NoDownloads : public liveops::IFileDownloader {
 public:
  std::optional<std::string> GetFilePath(std::string) override { return std::nullopt; }
  base::Task<std::optional<std::string>> Download(std::string, std::function<void(float)>) override {
    return base::Task<std::optional<std::string>>::FromResult(std::nullopt);
  }
};

// A person who only ever wants to go on.
class ImpatientView : public ICommandHandler<RoundFinishedCommand>, public ICommandHandler<GameFinishedCommand> {
 public:
  explicit ImpatientView(Game& game) : person_(game.input.GetController(Players::SouthSeat)) { game.Register(*this); }

  void OnCommand(const RoundFinishedCommand&) override {
    ++rounds;
    // Posted, so the answer waits for the context. It holds person_ and not this, because the view
    // is a local of Play and may be gone before the answer runs. FinishAction is sent only if
    // NewRoundAction is refused.
    base::Context::Current().Post(
        [person = person_] { person->Send<NewRoundAction>() || person->Send<FinishAction>(); });
  }
  void OnCommand(const GameFinishedCommand&) override { isOver = true; }

  int rounds = 0;
  bool isOver = false;

 private:
  std::shared_ptr<PlayerController> person_;
};

}  // namespace

// The order counts: loader takes downloads, and highBidSeedManager takes highBids and loader, so
// they must be built before it and destroyed after it.
struct HeadlessApp::Neighbours {
  NoHighBids highBids;
  NoDownloads downloads;
  SeedBankLoader loader{downloads, "/"};
  HighBidSeedManager highBidSeedManager{highBids, loader};
};

HeadlessApp::HeadlessApp(IGameServices& services, std::shared_ptr<DictionarySave::Texts> texts)
    : save(std::move(texts)),
      neighbours_(std::make_unique<Neighbours>()),
      factory_(std::make_unique<GameFactory>(save, settings, appData, neighbours_->highBidSeedManager, services)) {}

// Defined here, where Neighbours is complete, because unique_ptr needs the whole type to delete
// it.
HeadlessApp::~HeadlessApp() = default;

std::shared_ptr<Game> HeadlessApp::CreateGame(std::int32_t seed) {
  // With the position at the bank's size, IsOnboardingRoundsEnabled() is false.
  save.Set("seed_bank_index", SeedBank::OnboardingSeedBank().Size());  // past a player's first rounds
  auto config = Factory().CreateConfig("headless");
  config->Set(GameConfig::SeedKey, seed);
  config->Set(GameConfig::DebugPlayerIsBotKey, true);
  return Factory().CreateNormal(std::move(config));
}

GameResult HeadlessApp::Play(Game& game, int mostRounds) {
  ImpatientView view(game);
  game.start();
  while (!view.isOver && view.rounds < mostRounds) base::Context::Current().Step();
  if (!view.isOver) game.leave();
  return ResultOf(game);
}

}  // namespace game
