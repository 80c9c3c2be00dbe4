/*
 * Builds the payloads for the start and end of rounds and matches, and hands them to the events on
 * their way out. GameStart and GameEnd begin with the same base payload; both ends take the teams'
 * figures from CurrentRoundOf, and ReasonOf turns these into the reason that goes back through a
 * reference. A decorator holds a payload until the next event of its name takes it. The keys keep
 * the order in which they are set here, so moving a line changes what is sent.
 */
#include "analytics/tracking/game_payloads.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <optional>
#include <stdexcept>

#include "base/json.h"
#include "base/number_format.h"
#include "game/app/game_config.h"
#include "game/deal/round_seed_provider.h"
#include "game/rules/core_add_on.h"
#include "game/rules/hand_sorting_add_on.h"
#include "game/rules/scoring.h"
#include "meta/i_experience.h"

namespace analytics {
namespace {

using game::GameConfig;
using game::Players;

const char* OnOff(bool isOn) { return isOn ? "On" : "Off"; }

// A half goes to the even neighbour: 90.4 and 90.5 give 90, 91.5 gives 92.
std::int32_t Seconds(float time) { return std::int32_t(base::RoundHalfToEven(time)); }

// ---- What several events tell

void AddSettings(EventValues& payload, const GameConfig& config) {
  payload["mercy"] = OnOff(config.MercyRuleEnabled());
  payload["points_500"] = OnOff(config.ScoreTarget() == game::ScoreTarget::Target500);
  payload["sandbag"] = OnOff(config.SandbagPenaltyEnabled());
  payload["blind_nil"] = OnOff(config.BlindNilEnabled());
}

// The mean of the seat's chances, with the fraction cut off: a sum of 11 over 4 entries gives 2.
// Sum and divisor come from the same list, so a chance added there is counted in both.
std::int32_t AverageErrorChance(const GameConfig& config, std::int32_t seat) {
  const auto hint = game::HintConfigUtils::GetHintConfig(config.PlayersHintConfig().get(), seat);
  std::int32_t sum = 0;
  for (const auto chance : game::HintConfigUtils::Chances) sum += hint.*chance;
  return sum / std::int32_t(std::size(game::HintConfigUtils::Chances));
}

void AddDifficulty(EventValues& payload, const game::Game& game, bool withAdjustment) {
  const GameConfig config(game.config);
  // Having a value at all is what "dda_enabled" tells, even if the value is "unchanged".
  const auto adjustment = game.config->TryGet<game::DdaAdjustment>(GameConfig::DdaAdjustmentKey);
  payload["dda_loh"] = AverageErrorChance(config, Players::WestSeat);
  payload["dda_roh"] = AverageErrorChance(config, Players::EastSeat);
  payload["dda_enabled"] = adjustment.has_value();
  payload["dda_cooldown_enabled"] = config.IsOn(GameConfig::DdaCooldownEnabledKey);
  // Indexed by the value of the enum, so the words must stay in its order. A value beyond them
  // throws.
  constexpr std::array words{"increase", "decrease", "unchanged"};
  if (adjustment && withAdjustment) payload["dda_adjustment"] = words.at(std::size_t(*adjustment));
}

const char* GetDealer(std::int32_t dealer) {
  constexpr std::array names{"player", "lho", "partner", "rho"};
  // A negative number becomes a huge one here, so the single comparison below catches -1 as well
  // as 4.
  const auto index = std::size_t(dealer);
  if (index < names.size()) return names[index];
  throw std::invalid_argument("Wrong dealer number! Dealer number can't be " + std::to_string(dealer));
}

// Needs a current round and a seed provider, as both are used without a check.
EventValues GetBasePayload(const game::Game& game, bool isGameStart) {
  const GameConfig config(game.config);
  const auto& core = CoreOf(game);
  const auto round = core.GetCurrentRound();
  const auto range = game.rules.GetAddOn<game::IRoundSeedProvider>()->Range();
  const bool isHighBidGame = config.IsOn(GameConfig::HighBidGameKey);

  EventValues payload;
  payload["round"] = core.GetRoundNumber();
  payload["difficulty"] = config.HardModeEnabled() ? "hard" : "medium";
  payload["dealer_position"] = GetDealer(round->Dealer());
  // A high bid game keeps the key but gives it an empty value instead of its seed.
  payload["game_seed_id"] = isHighBidGame ? base::EventValue() : config.Seed();
  payload["round_seed_id"] = round->Seed();
  // Both ends belong to the range: 1 and 1000 give "1-1000".
  payload["round_seed_range"] = std::to_string(range.startInclusive) + "-" + std::to_string(range.endInclusive);
  AddSettings(payload, config);
  // The adjustment is told once per match, at the start of its first round; later rounds leave the
  // key out.
  AddDifficulty(payload, game, isGameStart && core.GetRoundNumber() == 1);
  payload["high_bid_game"] = isHighBidGame;
  return payload;
}

// ---- How the teams stand

// What a round came to for a team; all is 0 as long as nobody has bid.
struct TeamFigures {
  std::int32_t score = 0;
  // Has the sign it has in the score, so a failed nil of -100 stays -100.
  std::int32_t penalty = 0;
  std::int32_t extra = 0;  // neither the bid nor a penalty
  game::TeamRoundResult result;

  std::int32_t Tricks(std::int32_t seat) const { return Of(seat).tricks; }
  std::int32_t RunningBags() const { return result.bags + result.carriedBags; }
  // A seat without a result gives zeros, so callers needn't check for null.
  game::PlayerRoundResult Of(std::int32_t seat) const {
    const auto* player = result.GetPlayerResult(seat);
    return player ? *player : game::PlayerRoundResult{};
  }
};

using BothTeams = std::array<TeamFigures, 2>;

// Index 0 is the player's team and 1 the opponents. What is missing leaves zeros: without a round
// result both teams stay empty, and without the scoring add-on tricks and bags are there but no
// points.
BothTeams CurrentRoundOf(const game::Game& game) {
  BothTeams teams;
  const auto result = CoreOf(game).GetCurrentRoundResult();
  const auto* scoring = game.rules.GetAddOn<game::ScoringAddOn>();
  if (!result) return teams;
  const auto* rules = game.features.Get<game::Scoring>();
  const auto* contract = rules ? rules->TeamScoreRules().Get<game::MakeContractRule>() : nullptr;
  for (const auto team : Players::TwoTeams) {
    const auto* played = result->GetResult(team);
    if (!played) continue;
    auto& figures = teams[std::size_t(team)];
    figures.result = *played;
    if (!scoring) continue;
    const auto points = scoring->GetTeamRoundScoreResult(*played);
    figures.score = points.Score();
    figures.penalty = points.BagPenalty();
    // A nil that succeeded must not lower the penalty: 100 counts as 0, -100 as -100.
    for (const auto& [seat, nil] : points.NilBreakDown()) figures.penalty += std::min(nil, 0);
    const bool isMade = contract && contract->IsApplicable(*played);
    // With a score of -58, a penalty of -100 and 40 for the contract, -58 + 100 - 40 leaves 2.
    figures.extra = figures.score - figures.penalty - (isMade ? contract->Score(*played) : 0);
  }
  return teams;
}

GameEndReason ReasonOf(const BothTeams& teams, bool leave) {
  // Comes first, so that a player who leaves while ahead isn't told as a winner.
  if (leave) return GameEndReason::Abandon;
  const auto [us, them] = std::pair(teams[0].score, teams[1].score);
  return us > them ? GameEndReason::Win : us < them ? GameEndReason::Lose : GameEndReason::Draw;
}

void AddRoundCounts(EventValues& payload, const game::GameResult& result) {
  std::int32_t won = 0, lost = 0, drawn = 0;
  // Without score results the loop runs over an empty list and the three counts stay 0. Both
  // branches yield a vector by value, which the loop keeps alive.
  for (const auto& round :
       result.RoundScoreResults() ? *result.RoundScoreResults() : std::vector<game::RoundScoreResult>()) {
    const auto us = round.GetScoreResult(Players::ThisTeam)->Score();
    const auto them = round.GetScoreResult(Players::OpponentTeam)->Score();
    // Picks the counter to raise; equal points fall through to the draws.
    ++(us > them ? won : us < them ? lost : drawn);
  }
  // Counted from the round results, a list of its own, and not as the sum of the three counters.
  payload["total_rounds_played"] = std::int32_t(result.RoundResults() ? result.RoundResults()->size() : 0);
  payload["total_rounds_won"] = won;
  payload["total_rounds_lost"] = lost;
  payload["total_rounds_draw"] = drawn;
}

void AddRunningBags(EventValues& payload, const BothTeams& teams) {
  const auto player = teams[0].Of(Players::SouthSeat);
  // The player's own bags, while the next two keys are for whole teams. 2 bags in this round and 3
  // carried over give 5.
  payload["user_running_bags"] = player.bags + player.carriedBags;
  payload["user_team_running_bags"] = teams[0].RunningBags();
  payload["opponent_running_bags"] = teams[1].RunningBags();
}

// ---- A round's end

// The totals hold every finished round, but not one that the player leaves.
std::int32_t RunningScore(const game::GameResult& result, std::int32_t team, const TeamFigures& figures,
                          bool isRoundOpen) {
  const auto* total = result.GetTeamScore(team);
  // With 120 from finished rounds and -40 in the round being left, this gives 80. A finished round
  // is already in the total and would count twice if it were added.
  return (total ? total->score : 0) + (isRoundOpen ? figures.score : 0);
}

void AddSpadesBroken(EventValues& payload, const game::Round& round, const game::ISpadesCoreAddOn& core) {
  const auto play = core.TryGetSpadesBrokenPlay(round);
  // As long as spades are unbroken both keys are absent, rather than null.
  if (!play || !round.Tricks()) return;
  // In the order of the seat numbers, and spelt differently from the dealer's names above.
  constexpr std::array seats{"player", "loh", "partner", "roh"};
  const auto& tricks = *round.Tricks();
  const auto trick = std::ranges::find_if(
      tricks, [&](const game::Trick& each) { return std::ranges::find(each.plays, *play) != each.plays.end(); });
  payload["spades_broken_by"] = seats.at(std::size_t(play->seat));
  // Tricks are counted from 1: a play found at offset 2 was made in the third.
  payload["spades_broken_turn"] = std::int32_t(trick - tricks.begin()) + 1;
}

// A blind nil has no value: it is none of the numbers.
std::optional<std::int32_t> BidOf(const game::Round& round, std::int32_t seat) {
  // Without an auction there is no contract to ask for. No bid yet also gives no value, so it
  // can't be taken for a bid of 0.
  const auto* contract = round.Auction() ? round.GetContract(seat) : nullptr;
  if (!contract || contract->bid.IsBlind()) return std::nullopt;
  return contract->bid.Value();
}

base::EventValue OpponentBid(const game::Round& round, const game::ISpadesCoreAddOn& core) {
  if (!round.Auction()) return nullptr;
  // Sent as one JSON text with the names as declared, which is why it begins with {"Value":.
  return base::ToJson(BidRecord(core.GetTeamBid(Players::OpponentTeam, round)), {.names = base::Dialect::Declared});
}

void AddExperience(EventValues& payload, const game::Game& game) {
  const auto* experience = game.rules.GetAddOn<meta::IGameExperience>();
  // Games without the experience add-on leave both keys out.
  if (!experience) return;
  payload["next_level_xp_threshold"] = experience->State().totalXpToNextLevel;
  payload["xp_to_level_up"] = std::int32_t(experience->State().XpToNextLevel());
}

}  // namespace

EventValues PayloadUtility::GameStart(const game::Game& game, const DecoratorArgs& args) {
  auto payload = GetBasePayload(game, true);
  payload["change_hand"] = OnOff(args.changeHandPowerUpEnabled);
  payload["is_replay"] = args.isReplay;
  // Without the tram setting the key is absent, which differs from "Off".
  if (GameConfig(game.config).TramEnabled()) payload["autocomplete"] = OnOff(args.autocompleteEnabled);
  return payload;
}

// Reads nothing but the game's config, so it needs no round to be under way.
EventValues PayloadUtility::MatchStart(const game::Game& game) {
  EventValues payload;
  AddSettings(payload, GameConfig(game.config));
  AddDifficulty(payload, game, true);
  return payload;
}

// The game result in args must be set, as it is used without a check. The reason is an output: the
// caller gets it along with the payload.
EventValues PayloadUtility::GameEnd(const game::Game& game, const DecoratorArgs& args, GameEndReason& reason) {
  const auto& core = CoreOf(game);
  const auto round = core.GetCurrentRound();
  const auto& result = *args.gameResult;
  const auto teams = CurrentRoundOf(game);
  const auto& [us, them] = teams;
  // The player can also leave after a round is finished. Its points are in the totals by then, so
  // that round doesn't count as open.
  const bool isRoundOpen = args.leave && !core.IsRoundFinished(*round);
  reason = ReasonOf(teams, args.leave);

  auto payload = GetBasePayload(game, false);
  if (GameConfig(game.config).TramEnabled()) {
    const bool wasCompleted = args.autocompletedCardsCount > 0;
    payload["autocomplete"] = OnOff(args.autocompleteEnabled);
    // One card played by autocomplete is enough to make it the reason.
    payload["game_end_reason"] = wasCompleted ? "autocomplete" : "default_flow";
    payload["autocomplete_count"] = args.couldAutocompleteTimes;
    if (wasCompleted) payload["autocomplete_triggered_cards"] = args.autocompletedCardsCount;
  }
  // A round is the last one if it brought a winner or the player left. The match length is told
  // just then.
  const bool isLast = result.HasWinner() || args.leave;
  payload["last_round"] = isLast;
  if (result.HasWinner()) {
    payload["user_game_result"] = result.Winner() == Players::ThisTeam ? "win" : "lose";
    // Leaving gives no winner, so the result and the round counts are missing from that event; the
    // end of the match still brings the counts.
    AddRoundCounts(payload, result);
  }
  if (isLast) payload["match_length"] = Seconds(args.matchLength);
  if (const auto* sorting = game.rules.GetAddOn<game::HandSortingAddOn>())
    payload["card_sorting"] = game::CardSortingRuleHelper::ToAnalyticsString(sorting->GetCardSortingRule());

  payload["user_round_score"] = us.score;
  payload["user_round_penalty"] = us.penalty;
  payload["user_round_extra_score"] = us.extra;
  payload["user_running_score"] = RunningScore(result, Players::ThisTeam, us, isRoundOpen);
  payload["user_tricks_won"] = us.Tricks(Players::SouthSeat);
  payload["partner_tricks_won"] = us.Tricks(Players::NorthSeat);
  // Not told for a round that is left, even if spades were broken in it.
  if (!args.leave) AddSpadesBroken(payload, *round, core);
  payload["opponent_round_score"] = them.score;
  payload["opponent_round_penalty"] = them.penalty;
  payload["opponent_round_extra_score"] = them.extra;
  payload["opponent_running_score"] = RunningScore(result, Players::OpponentTeam, them, isRoundOpen);

  payload["user_round_bags"] = us.Of(Players::SouthSeat).bags;
  payload["user_team_round_bags"] = us.result.bags;
  payload["opponent_round_bags"] = them.result.bags;
  AddRunningBags(payload, teams);
  // A bid without a value still sets its key, so the bid keys are there in each payload.
  payload["bid"] = BidOf(*round, Players::SouthSeat);
  payload["partner_bid"] = BidOf(*round, Players::NorthSeat);
  payload["opponent_bid"] = OpponentBid(*round, core);
  payload["opponent_tricks_won"] = them.Tricks(Players::WestSeat) + them.Tricks(Players::EastSeat);

  payload["best_bid_amount"] = args.suggestedBidValue;
  payload["bid_hint"] = args.bidHintUsed;
  payload["powerup_hint"] = args.roundTrickHintUsedCount;
  payload["powerup_change_hand"] = args.roundChangeHandUsedCount;
  payload["powerup_played_cards"] = args.playedCardsUsedCount;
  payload["change_hand"] = OnOff(args.changeHandPowerUpEnabled);
  // The time of this round, while "match_length" above covers the match.
  payload["game_length"] = Seconds(args.roundTimer);
  // Experience is told only once args says the game is finished.
  if (args.isFinished) AddExperience(payload, game);
  payload["is_replay"] = args.isReplay;
  return payload;
}

EventValues PayloadUtility::MatchEnd(const game::Game& game, const DecoratorArgs& args, GameEndReason& reason) {
  // The bags at the end of a match are those of its last round, which already hold what was
  // carried over.
  const auto teams = CurrentRoundOf(game);
  reason = ReasonOf(teams, args.leave);
  EventValues payload;
  AddDifficulty(payload, game, false);
  payload["match_length"] = Seconds(args.matchLength);
  AddRoundCounts(payload, *args.gameResult);
  AddRunningBags(payload, teams);
  // From here on the counts cover the match, while GameEnd sends those of the round under the same
  // keys.
  payload["bid_hint"] = args.bidHintUsedCount;
  payload["powerup_hint"] = args.matchTrickHintUsedCount;
  payload["powerup_change_hand"] = args.matchChangeHandUsedCount;
  payload["powerup_replay_round"] = args.replayUsedCount;
  return payload;
}

// ---- The way into the events

void GameEventDecorator::DecorateEvent(AnalyticsEvent& event) {
  // The payload is taken out and an empty one left behind, so its values go into one event and
  // can't turn up again in the next of that name.
  for (const auto& [key, value] : std::exchange(payload_, {})) event.payload.Set(key, value);
}

// Each decorator is bound to one name, so a payload made for the end of a round can't slip into
// the end of the match that follows it.
void GameEventDecorators::AddTo(IAnalytics& analytics) const {
  analytics.AddDecorators({gameStart}, {"Game_Start"});
  analytics.AddDecorators({gameEnd}, {"Game_End"});
  analytics.AddDecorators({matchStart}, {"Match_Start"});
  analytics.AddDecorators({matchEnd}, {"Match_End"});
}

}  // namespace analytics
