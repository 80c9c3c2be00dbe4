// What the whole program costs while nobody touches it: how many frames of ten seconds a window would have to draw, and
// how many milliseconds the main thread works in them. 200 ms are 2 % of a processor core.

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <fstream>
#include <iostream>

#include "base/testing/temporary_folder.h"
#include "engine/graphics/only_changes.h"
#include "engine/graphics/recording_display.h"
#include "game/app/debug_game_factory.h"
#include "game/model/round.h"
#include "game/persistence/game_saver.h"
#include "host/program.h"
#include "host/testing/robot.h"

namespace {

// Without pixels, but as thrifty as the window.
using Window = engine::OnlyChanges<engine::RecordingDisplay>;

// The program of a player who has agreed, with these preferences.
class Player {
 public:
  // The program reads these files while it starts, so they are written before Start. Each stream
  // is a temporary that closes at the end of its statement.
  explicit Player(const std::string& preferences) {
    std::filesystem::create_directory(data_.Path() / "AppInfo");
    std::ofstream(data_.Path() / "AppInfo/DataRegulationsInfoData.json") << R"({"gdpr_consent_status": 1})";
    std::ofstream(data_.Path() / "preferences.json") << preferences;
    Start();
  }

  // Looked up at each call, as Start replaces the whole program: a reference kept from before it
  // would dangle.
  host::Application& Application() { return *program_->Engine().Scene().Find<host::Application>(); }
  table::DefaultGameScreen& Table() {
    return dynamic_cast<table::DefaultGameScreen&>(*Application().navigation->Top());
  }

  // Also restarts the program on the same data. The old one is destroyed first, so two never share
  // the folder.
  void Start() {
    program_.reset();
    auto window = std::make_unique<Window>();
    // Taken before the move, which leaves the unique_ptr empty; the program owns the window from
    // then on.
    window_ = window.get();
    program_ = std::make_unique<host::Program>(
        engine::Folders{std::filesystem::absolute("assets"), {}, data_.Path()}, std::span<char* const>(),
        std::move(window),
        base::ContextOptions{std::make_shared<base::ManualClock>(), std::make_shared<base::RepeatableRandom>(1), 0});
    robot_.emplace(program_->Engine(), 1, host::testing::RobotHabits{.sideways = 0, .backKey = 0, .pause = 0});
    Wait(5);
  }
  void PlayUntil(const std::function<bool(const game::Game&)>& isReached) {
    robot_->PlayUntil([&] { return isReached(*Application().Controller().game); });
  }
  // Counts frames instead of reading a clock: ten seconds are 600 steps, however long these take.
  void Wait(int seconds) {
    for (int frame = 0; frame < seconds * 60; ++frame) program_->Engine().Step();
  }
  int FramesDrawn() const { return window_->FrameCount(); }

 private:
  // Declared first and so destroyed last: the folder outlives the program that keeps its files
  // there.
  base::testing::TemporaryFolder data_;
  std::unique_ptr<host::Program> program_;
  Window* window_ = nullptr;
  std::optional<host::testing::Robot> robot_;
};

void Rest(benchmark::State& state, const char* preferences, void (*go)(Player&)) {
  setenv("SDL_AUDIODRIVER", "none", 1);
  Player player(preferences);
  go(player);
  player.Wait(30);  // whatever has begun comes to its end
  // Read only after go, because a restart within it makes a new window with a count of its own. If
  // 30 of the next 600 steps draw, the counter says 30.
  const int before = player.FramesDrawn();
  for (auto _ : state) player.Wait(10);
  state.counters["drawn"] = double(player.FramesDrawn() - before) / double(state.iterations());
}

constexpr auto experienced = R"({"tutorial_completed":"true","bid_tutorial_shown":"true"})";
constexpr auto inARace = R"({"tutorial_completed":"true","bid_tutorial_shown":"true","inventory_xp_quantity":"5000"})";

// Needs at least one round, since it looks at the last. Tricks that are null or empty count as not
// reached.
bool IsInTrick(const game::Game& game) {
  const auto* tricks = game::GameModel(*game.model).Rounds()->back()->Tricks();
  return tricks && !tricks->empty();
}

// One iteration, or the library would call Rest repeatedly to find a number of its own, each time
// with a new player and all the waiting.
#define REST(name, ...) BENCHMARK_CAPTURE(Rest, name, __VA_ARGS__)->Unit(benchmark::kMillisecond)->Iterations(1)

REST(tutorial, "{}", [](Player&) {});
REST(bid, experienced, [](Player&) {});
REST(card, experienced, [](Player& player) { player.PlayUntil(&IsInTrick); });
REST(settings, experienced, [](Player& player) { player.Table().OnSettingsButtonPressed(); });
REST(race, inARace, [](Player& player) {
  Detach(player.Application().OnNewGame("next"));
  player.Wait(5);
  player.Table().Elements().leaderboard.leaderboardButton->Click();
});
// Saves a game that is one card away from its end, then restarts the program to go on from there.
// The reference to the host ends with that restart and mustn't be used after it.
REST(result, experienced, [](Player& player) {
  auto& host = player.Application().Host();
  const auto game = game::DebugGameFactory(host.GameFactory()).From250GameOneCardWinAway();
  game::GameSaver(host.Save()).SaveNew(*game->model, *game->config);
  player.Start();
  player.PlayUntil([](const game::Game& game) { return game.rules.IsFinished(); });
});

}  // namespace
