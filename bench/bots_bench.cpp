/*
 * Questions are gathered before the clock runs, by playing seeded tables on which the bots'
 * answers are carried out. The benchmarks for a bid and a card then go round these lists and time
 * only the answers. The last benchmark plays complete games through the headless app, with the
 * computer players as its services.
 */
#include <benchmark/benchmark.h>

#include "base/context.h"
#include "bots/game/computer_players.h"
#include "bots/testing/table.h"
#include "game/app/headless_app.h"

// How long a computer player thinks: one bid, and one card averaged over whole rounds. Each should stay below 20 µs.
// And how long four of them take over a whole game, without a screen: below 20 ms.

namespace {

using bots::SpadesBot;
using bots::testing::Table;

// A bot is made for one question from its options and trump suit, so the timed loops include its
// construction.
template <class State>
SpadesBot BotFor(const State& question) {
  return SpadesBot(question.options, question.trumpSuit);
}

// Gives 250 tables times 4 seats, 1000 questions. A seat's bid is made before the next seat is
// asked, so the later questions come from tables that already hold bids.
std::vector<SpadesBot::BidState> BidQuestions() {
  std::vector<SpadesBot::BidState> questions;
  for (unsigned seed = 0; seed < 250; ++seed) {
    Table table(seed);
    for (int seat = 0; seat < 4; ++seat) {
      questions.push_back(table.BidQuestion(seat));
      table.Bid(seat, BotFor(questions.back()).SuggestBid(questions.back()).value);
    }
  }
  return questions;
}

std::vector<SpadesBot::CardState> CardQuestions() {
  std::vector<SpadesBot::CardState> questions;
  for (unsigned seed = 0; seed < 50; ++seed) {
    Table table(seed);
    // One seat bids 0 and the others 3. The seat moves with the seed: at seed 6 it is seat 2, for
    // 6 % 4 = 2.
    for (int seat = 0; seat < 4; ++seat) table.Bid(seat, seed % 4 == static_cast<unsigned>(seat) ? 0 : 3);
    while (!table.IsOver()) {
      questions.push_back(table.CardQuestion());
      table.Play(*BotFor(questions.back()).SuggestNextCard(questions.back()));
    }
  }
  return questions;
}

void Bid(benchmark::State& state) {
  const auto questions = BidQuestions();
  std::size_t next = 0;
  for (auto _ : state) {
    const auto& question = questions[next++ % questions.size()];
    benchmark::DoNotOptimize(BotFor(question).SuggestBid(question));
  }
}
BENCHMARK(Bid);

void Card(benchmark::State& state) {
  const auto questions = CardQuestions();
  std::size_t next = 0;
  for (auto _ : state) {
    const auto& question = questions[next++ % questions.size()];
    benchmark::DoNotOptimize(BotFor(question).SuggestNextCard(question));
  }
}
BENCHMARK(Card);

void WholeGame(benchmark::State& state) {
  base::Context context({.clock = nullptr, .random = nullptr, .workers = 0});
  bots::ComputerPlayers players;
  game::HeadlessApp app(players);
  app.settings.SetScoreTarget(static_cast<game::ScoreTarget>(state.range()));
  int seed = 0;
  // The seeds run from 1 to 100 and then start again, so a long run repeats the same hundred
  // games.
  for (auto _ : state) benchmark::DoNotOptimize(app.Play(*app.CreateGame(seed++ % 100 + 1)));
}
BENCHMARK(WholeGame)->Arg(250)->Arg(500)->Unit(benchmark::kMillisecond);

}  // namespace
