// Plays whole games of every kind with four computer seats and no screen, and tells how they went.
//
//   play_games [games of each kind = 10] [first seed = 1]
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "base/context.h"
#include "game/app/headless_app.h"

namespace {

struct Kind {
  game::ScoreTarget target;
  bool mercy, sandbags, blindNil, hard;
};

void PlayKind(const Kind& kind, int games, int firstSeed) {
  game::NoGameServices services;
  game::HeadlessApp app(services);
  app.settings.SetScoreTarget(kind.target);
  app.settings.SetMercyRuleEnabled(kind.mercy);
  app.settings.SetSandBagPenaltyEnabled(kind.sandbags);
  app.settings.SetBlindNilEnabled(kind.blindNil);
  app.settings.SetHardModeEnabled(kind.hard);

  constexpr int MostRounds = 100;
  int won[2] = {}, unfinished = 0;
  std::size_t rounds = 0;
  auto start = std::chrono::steady_clock::now();
  for (int seed = firstSeed; seed < firstSeed + games; ++seed) {
    auto result = app.Play(*app.CreateGame(seed), MostRounds);
    rounds += result.RoundResults()->size();
    ++(result.HasWinner() ? won[result.Winner()] : unfinished);
  }
  std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
  std::printf(
      "to %d%s%s%s%s: south and north won %d, west and east %d, unfinished %d; %.1f rounds and %.2f ms a game\n",
      static_cast<int>(kind.target), kind.mercy ? ", mercy" : "", kind.sandbags ? ", sandbags" : "",
      kind.blindNil ? ", blind nil" : "", kind.hard ? ", hard" : "", won[0], won[1], unfinished,
      static_cast<double>(rounds) / games, took.count() / games);
}

}  // namespace

int main(int argc, char** argv) {
  int games = argc > 1 ? std::atoi(argv[1]) : 10;
  int firstSeed = argc > 2 ? std::atoi(argv[2]) : 1;
  if (games < 1 || firstSeed < 1) return std::fputs("usage: play_games [games of each kind] [first seed]\n", stderr), 2;

  base::Context context;
  for (auto target : {game::ScoreTarget::Target250, game::ScoreTarget::Target500})
    for (int rules = 0; rules < 16; ++rules)
      PlayKind({target, (rules & 1) != 0, (rules & 2) != 0, (rules & 4) != 0, (rules & 8) != 0}, games, firstSeed);
}
