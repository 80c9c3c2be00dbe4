/*
 * Times one deal together with making its deck; the seed rises from 1, while game and dealer are
 * made once.
 */
#include <benchmark/benchmark.h>

#include "game/deal/dealer.h"
#include "game/deal/deck_factory.h"
#include "game/kernel/game.h"

namespace {

void DealARound(benchmark::State& state) {
  game::Game game(std::make_shared<game::Config>());
  game::DealerAddOn dealer(game);
  std::int32_t seed = 0;
  for (auto _ : state) benchmark::DoNotOptimize(dealer.Deal(0, game::SeedDeckCreator::CreateDeck(++seed).deck));
}
BENCHMARK(DealARound);

}  // namespace
