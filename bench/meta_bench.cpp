/*
 * Times a single action and the end of a game, each for a player with all features and for one
 * without. Table sets up the player and deals; the benchmarks then bid and play for whichever seat
 * has the turn, since the company at the table only waits. What lies between the timed steps, such
 * as new rounds and new games, is done while the clock is paused.
 */
#include <benchmark/benchmark.h>

#include "base/context.h"
#include "game/flow/game_events.h"
#include "game/rules/core_add_on.h"
#include "game/rules/scoring.h"
#include "game/testing/waiting_seats.h"
#include "meta/testing/player.h"

// What the player's progress adds to a game: compare each with and without.
namespace {

struct Table {
  // Without features, two places in the factory get a feature that does nothing, and the remote
  // settings are overwritten with default ones. This has to happen before Deal, which creates the
  // first game.
  explicit Table(bool withFeatures) {
    if (!withFeatures) {
      for (auto place : {game::FeaturePlace::GameStat, game::FeaturePlace::AchievementTracker})
        player.app.Factory().SetFeature(place, [] { return std::make_shared<Nothing>(); });
      remote.xp.Save({});
      remote.changeHand.Save({});
      remote.replayRound.Save({});
      remote.playedCards.Save({});
      remote.bidHint.Save({});
      remote.trickHint.Save({});
    }
    Deal();
  }

  // Fills a feature's place without registering anything with the game.
  struct Nothing : game::IFeature {
    void Register(const game::Config&, game::Game&) override {}
  };

  // The seed is fixed, so each game begins with the same deal, with features or without.
  void Deal() {
    game = player.app.CreateGame(7);
    game->start();
  }
  const game::ISpadesCoreAddOn& Core() const { return *game->rules.GetAddOn<game::ISpadesCoreAddOn>(); }
  bool Act() {
    auto seat = Core().GetCurrentRound()->Turn();
    // A card is played only if the bid is refused, so the caller need not know which of the two is
    // due.
    return game->actions.Execute<game::BidAction>(seat, game::BidInput{game::Bid(3)}) ||
           game->actions.Execute<game::PlayAction>(seat, game::PlayInput{Core().AvailableCards(seat).front()});
  }
  bool IsRoundOver() const { return Core().IsRoundFinished(*Core().GetCurrentRound()); }

  base::Context context;
  meta::testing::RemoteSettings remote;
  game::testing::WaitingSeats company;
  // Built from remote and company, so it has to be declared after them.
  meta::testing::Player player{remote, company};
  std::shared_ptr<game::Game> game;
};

void AnAction(benchmark::State& state) {
  Table table(state.range(0));
  for (auto _ : state) {
    table.Act();
    if (!table.IsRoundOver()) continue;
    state.PauseTiming();
    table.game->actions.Execute<game::NewRoundAction>(0);
    // A new game is dealt when this one is finished or has come to its sixth round, which keeps
    // the timed actions among the early rounds.
    if (table.game->rules.IsFinished() || table.Core().GetRoundNumber() > 5) table.Deal();
    state.ResumeTiming();
  }
}
BENCHMARK(AnAction)->ArgName("features")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// From the last trick's result on: the player confirms, and everything is counted, rewarded and saved.
void TheEndOfAGame(benchmark::State& state) {
  Table table(state.range(0));
  for (auto _ : state) {
    state.PauseTiming();
    table.Deal();
    // Plays the whole game unseen by the clock. A new round is asked for only while the game is
    // not finished.
    while (!table.game->rules.IsFinished()) {
      while (!table.IsRoundOver()) table.Act();
      if (!table.game->rules.IsFinished()) table.game->actions.Execute<game::NewRoundAction>(0);
    }
    state.ResumeTiming();
    // The only step that is timed here.
    table.game->actions.Execute<game::FinishAction>(0);
  }
}
BENCHMARK(TheEndOfAGame)->ArgName("features")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
