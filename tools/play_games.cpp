// Plays whole games with four computer players and no screen, and tells how well both sides did.
//
//   play_games [games = 100] [first seed = 1] [errors of south and north, in percent = 0] [of west and east = 0]
//
// The same seeds give the same deals: to see what a change does to the players, run it before and after.
#include <array>
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "base/context.h"
#include "bots/game/computer_players.h"
#include "game/app/headless_app.h"
#include "game/kernel/players.h"

namespace {

using game::Players;

// Plays the same range of seeds for both score targets, with and without the extra rules, and
// prints a summary for each of these four kinds. PlayKind runs the games through a headless app,
// adds the result of each round to the Tally of each team, and divides by the number of games at
// the end. main reads the numbers and supplies the error chances.
struct Tally {
  int won = 0;
  long points = 0;
  int made = 0, set = 0;
  int nils = 0, brokenNils = 0;

  // A contract counts for the team: bids of 4 and 3 with 5 and 2 tricks make 7 of 7. A nil is
  // judged by the player's own tricks.
  void Add(const game::TeamRoundResult& round) {
    int bid = 0, tricks = 0;
    for (auto& player : round.players) {
      bid += player.bid.Value();
      tricks += player.tricks;
      if (player.bid.IsNil()) ++(player.tricks == 0 ? nils : brokenNils);
    }
    ++(tricks >= bid ? made : set);
  }
};

game::IBotHintConfig Errors(int ours, int theirs) {
  game::IBotHintConfig table;
  table.player = table.partner = game::HintConfigUtils::WithErrorChance(ours);
  table.leftHandOpponent = table.rightHandOpponent = game::HintConfigUtils::WithErrorChance(theirs);
  return table;
}

struct Kind {
  game::ScoreTarget target;
  bool withAllRules;
};

void PlayKind(const Kind& kind, int games, int firstSeed, const game::IBotHintConfig& errors) {
  bots::ComputerPlayers players(errors);
  game::HeadlessApp app(players);
  app.settings.SetScoreTarget(kind.target);
  app.settings.SetMercyRuleEnabled(kind.withAllRules);
  app.settings.SetSandBagPenaltyEnabled(kind.withAllRules);
  app.settings.SetBlindNilEnabled(kind.withAllRules);

  constexpr int mostRounds = 100;  // players who always err never get anywhere
  std::array<Tally, 2> teams;
  std::size_t rounds = 0;
  auto start = std::chrono::steady_clock::now();
  // Seeds run from firstSeed to firstSeed + games - 1: 1 to 100 by default.
  for (int seed = firstSeed; seed < firstSeed + games; ++seed) {
    auto result = app.Play(*app.CreateGame(seed), mostRounds);
    rounds += result.RoundResults()->size();
    for (auto team : Players::TwoTeams) {
      // A game that ends without a winner, as at the limit of rounds, adds to neither team, so the
      // two counts can sum to less than games.
      teams[team].won += result.HasWinner() && result.Winner() == team;
      // A team without a total score adds nothing.
      if (auto* total = result.GetTeamScore(team)) teams[team].points += total->score;
      for (auto& round : *result.RoundResults()) teams[team].Add(*round.GetResult(team));
    }
  }
  std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;

  std::printf("to %d%s: %.1f rounds and %.2f ms a game\n", static_cast<int>(kind.target),
              kind.withAllRules ? " with mercy, sandbags and blind nil" : "", static_cast<double>(rounds) / games,
              took.count() / games);
  for (auto team : Players::TwoTeams) {
    // Binds by position, so the order of the fields in Tally matters here.
    auto& [won, points, made, set, nils, brokenNils] = teams[team];
    std::printf("  %s won %4d, %5.0f points a game; contracts: %5d made, %5d set; nils: %4d made, %4d broken\n",
                team == Players::ThisTeam ? "south and north" : "west and east  ", won,
                static_cast<double>(points) / games, made, set, nils, brokenNils);
  }
}

}  // namespace

int main(int argc, char** argv) {
  // atoi turns text that is no number into 0, which the check below rejects for games and seed but
  // which means no errors for the other two.
  auto argument = [&](int index, int otherwise) { return argc > index ? std::atoi(argv[index]) : otherwise; };
  int games = argument(1, 100);
  int firstSeed = argument(2, 1);
  // The comma expression prints the usage and then returns 2.
  if (games < 1 || firstSeed < 1)
    return std::fputs("usage: play_games [games] [first seed] [errors of south and north] [of west and east]\n",
                      stderr),
           2;

  base::Context context({.clock = nullptr, .random = nullptr, .workers = 0});
  for (auto target : {game::ScoreTarget::Target250, game::ScoreTarget::Target500})
    for (bool withAllRules : {false, true})
      PlayKind({target, withAllRules}, games, firstSeed, Errors(argument(3, 0), argument(4, 0)));
}
