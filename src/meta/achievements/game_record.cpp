/*
 * Boils a finished game down to plain numbers, seen from the south seat and its team. Each round
 * first gets bids, tricks and bags; scores and totals follow in a second pass, and only for a game
 * that has the scoring feature.
 */
#include "meta/achievements/game_record.h"

#include "game/rules/onboarding_add_on.h"
#include "game/rules/scoring.h"

namespace meta {
namespace {

using game::Players;

Contracted ContractOf(const game::PlayerRoundResult& result) {
  return {result.bid.Value(), result.tricks, result.bid.IsBlind()};
}

// A seat without a result in this team yields the empty contract: NoBid and no tricks.
Contracted ContractOf(const game::TeamRoundResult& team, std::int32_t seat) {
  auto* result = team.GetPlayerResult(seat);
  return result ? ContractOf(*result) : Contracted{};
}

RoundRecord RecordOf(const game::RoundResult& round, bool isTutorial) {
  auto& ours = *round.GetResult(Players::ThisTeam);
  RoundRecord record{.player = ContractOf(ours, Players::SouthSeat),
                     .partner = ContractOf(ours, Players::NorthSeat),
                     .we = ContractOf(ours.Sum()),
                     .they = ContractOf(round.GetResult(Players::OpponentTeam)->Sum()),
                     .ourBags = ours.bags};
  // Only the bids are wiped, the tricks stay. With a bid of -1 and 0 or more tricks, MadeNil,
  // MadeExactly and Missed all come out false.
  if (isTutorial)
    for (auto* contract : {&record.player, &record.partner, &record.we, &record.they})
      contract->bid = Contracted::NoBid;
  return record;
}

void AddScore(RoundRecord& record, const game::RoundScoreResult& score) {
  auto& ours = *score.GetScoreResult(Players::ThisTeam);
  record.ourScore = ours.Score();
  record.ourBagPenalty = ours.BagPenalty();
  record.theirScore = score.GetScoreResult(Players::OpponentTeam)->Score();
}

}  // namespace

GameRecord::GameRecord(const game::Game& game, const game::GameResult& result)
    : hasWinner(result.HasWinner()),
      isWon(result.Winner() == Players::ThisTeam),
      isScored(game.HasFeature<game::Scoring>()),
      config(game.config) {
  bool isTutorial = game.rules.GetAddOn<game::OnboardingAddOn>();
  for (auto& round : *result.RoundResults()) rounds.push_back(RecordOf(round, isTutorial));
  // Without scoring, the scores and totals keep their zeros.
  if (!isScored) return;

  auto& scores = *result.RoundScoreResults();
  // Scores belong to rounds by index; at() throws if there are fewer scores than rounds.
  for (std::size_t i = 0; i < rounds.size(); ++i) AddScore(rounds[i], scores.at(i));
  auto& ours = *result.GetTeamScore(Players::ThisTeam);
  ourTotal = ours.score;
  ourBags = ours.bags;
  theirTotal = result.GetTeamScore(Players::OpponentTeam)->score;
}

}  // namespace meta
