/*
 * Decides whether a game is over and who has won, from the score totals or, in the tutorial, from
 * the tricks played. An empty result means that the game goes on.
 */
#include "game/rules/win_conditions.h"

#include <algorithm>
#include <array>
#include <iterator>

#include "game/kernel/game.h"
#include "game/rules/core_add_on.h"
#include "game/rules/scoring.h"

namespace game {
namespace {

using Totals = std::array<std::int32_t, 2>;

// Without the scoring add-on there are no totals, and the conditions built on them never complete.
std::optional<Totals> TotalsOf(const Game& game) {
  auto* scores = game.rules.GetAddOn<ScoringAddOn>();
  return scores ? std::optional(scores->TotalScores()) : std::nullopt;
}

KeyContainer WonBy(std::int32_t team) { return {{"winner", team}}; }

// max_element returns the first of equal values, so a tie goes to team 0.
KeyContainer WonByHighest(const Totals& totals) {
  return WonBy(static_cast<std::int32_t>(std::distance(totals.begin(), std::ranges::max_element(totals))));
}

}  // namespace

std::optional<KeyContainer> ScoreWinCondition::IsCompleted() {
  auto totals = TotalsOf(game_);
  if (!totals || std::ranges::max(*totals) < targetScore_) return std::nullopt;
  // With a target of 250, 250 to 250 plays on, while 260 to 260 ends.
  if (*totals == Totals{targetScore_, targetScore_}) return std::nullopt;
  return WonByHighest(*totals);
}

std::optional<KeyContainer> MercyRuleWinCondition::IsCompleted() {
  auto totals = TotalsOf(game_);
  if (!totals || std::ranges::min(*totals) > targetScore_) return std::nullopt;
  KeyContainer result = WonByHighest(*totals);
  result.Set("mercy", true);
  return result;
}

std::optional<KeyContainer> RoundEndWinCondition::IsCompleted() {
  auto& core = CoreOf(game_);
  auto round = core.GetCurrentRound();
  if (!round) return std::nullopt;
  auto tricks = round->Tricks()->size();
  // The second trick must be complete; a third one, even just begun, proves that it was.
  bool isOver = tricks > 2 || (tricks == 2 && core.IsTrickFinished(core.GetCurrentTrick(*round)));
  return isOver ? std::optional(WonBy(Players::ThisTeam)) : std::nullopt;
}

}  // namespace game
