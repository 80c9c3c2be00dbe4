/*
 * Times the game's rules without a screen: a whole game played by the app, and single actions
 * given from outside. For the second, NobodyPlays puts a plain controller on each computer seat,
 * so the loop itself decides what is done.
 */
#include <benchmark/benchmark.h>

#include "base/context.h"
#include "game/app/headless_app.h"
#include "game/rules/core_add_on.h"

namespace {

void AWholeGame(benchmark::State& state) {
  base::Context context;
  game::NoGameServices services;
  game::HeadlessApp app(services);
  for (auto _ : state) benchmark::DoNotOptimize(app.Play(*app.CreateGame(7)));
}
BENCHMARK(AWholeGame)->Unit(benchmark::kMillisecond);

// All seats wait to be told.
struct NobodyPlays : game::NoGameServices {
  std::shared_ptr<game::PlayerController> MakeComputerSeat(std::int32_t seat, game::Game& game) override {
    return std::make_shared<game::PlayerController>(seat, game);
  }
};

// One bid or card with all that follows from it: the save, the commands, the question to the next seat.
void APlayerAction(benchmark::State& state) {
  base::Context context;
  NobodyPlays services;
  game::HeadlessApp app(services);
  auto game = app.CreateGame(7);
  game->start();
  for (auto _ : state) {
    // Asked for anew each time, because the game it belongs to is replaced at the end of a round.
    auto& core = *game->rules.GetAddOn<game::ISpadesCoreAddOn>();
    auto seat = core.GetCurrentRound()->Turn();
    // Whether bids or cards are due is not asked: a bid of 3 is tried first, and only if it is
    // refused does the seat play its first allowed card.
    if (game->actions.Execute<game::BidAction>(seat, game::BidInput{game::Bid(3)})) continue;
    if (game->actions.Execute<game::PlayAction>(seat, game::PlayInput{core.AvailableCards(seat).front()})) {
      if (!core.IsRoundFinished(*core.GetCurrentRound())) continue;
    }
    // Reached when a round is over or neither action was accepted. The new game starts from the
    // same seed and is not timed.
    state.PauseTiming();
    game = app.CreateGame(7);
    game->start();
    state.ResumeTiming();
  }
}
BENCHMARK(APlayerAction)->Unit(benchmark::kMicrosecond);

}  // namespace
