/*
 * Decides, from the events of a game, when each achievement moves forward. A kind overrides the
 * events it needs, tests the record or command it is given, and passes the result to its base
 * class: CompleteIf for a single deed, IncrementIf for a running total, Continue or
 * IncrementStreak and ResetStreak for a count that can be lost. What depends on the order of cards
 * or on earlier rounds is remembered in the save, under a key made from the id. Such state must be
 * cleared at the right event, be it the start of a trick or round or the end of a game, or it
 * leaks into the next one.
 */
#pragma once
#include <algorithm>
#include <boost/describe/class.hpp>
#include <deque>
#include <string_view>
#include <utility>
#include <vector>

#include "game/app/game_config.h"
#include "meta/achievements/achievement.h"

// Everything that can be achieved, each kind with its condition. How much it takes stands in the catalogue.
namespace meta {

inline constexpr auto Us = game::Players::ThisTeam;
// The player's own seat: a bid, card or trick counts as theirs when its seat equals this one.
inline constexpr auto South = game::Players::SouthSeat;
inline constexpr auto Partner = game::Players::NorthSeat;

// ---- Bids and contracts

struct BlindBidAchievement : Achievement {
  using Achievement::Achievement;
  // Completes on the bid itself, whatever the round brings.
  void OnBid(const game::Contract& bid) override { CompleteIf(bid.seat == South && bid.bid.IsBlind()); }
};

struct CompleteContractAchievement : Achievement {
  CompleteContractAchievement(const AchievementServices& services, std::string_view id, std::int32_t itsTarget)
      : Achievement(services, id), target(itsTarget) {}
  void OnRoundFinish(const RoundRecord& round, const GameRecord&) override {
    CompleteIf(round.player.bid >= target && round.player.tricks >= target);
  }
  const std::int32_t target;
};

struct AllTricksInHandAchievement : CompleteContractAchievement {
  // Fixes the target at 13, a whole hand, so the catalogue gives no number; both the bid and the
  // tricks must reach it.
  AllTricksInHandAchievement(const AchievementServices& services, std::string_view id)
      : CompleteContractAchievement(services, id, 13) {}
};

struct MakeExactBidAchievement : IncrementalAchievement {
  using IncrementalAchievement::IncrementalAchievement;
  // The inherited constructor also takes the flag to complete at once, so this kind serves both
  // the first exact bid and the counted ones.
  void OnRoundFinish(const RoundRecord& round, const GameRecord&) override { IncrementIf(round.player.MadeExactly()); }
};

struct MakeExactBidStreak : StreakAchievement {
  using StreakAchievement::StreakAchievement;
  void OnRoundFinish(const RoundRecord& round, const GameRecord&) override { Continue(round.player.MadeExactly()); }
};

struct MakeBidExactTeamAchievement : Achievement {
  using Achievement::Achievement;
  void OnRoundFinish(const RoundRecord& round, const GameRecord&) override {
    CompleteIf(round.player.MadeExactly() && round.partner.MadeExactly());
  }
};

struct MakeExactBidInGameAchievement : Achievement {
  using Achievement::Achievement;
  void OnGameFinish(const GameRecord& game) override {
    // One inexact round fails the whole game; who won it plays no part.
    CompleteIf(std::ranges::all_of(game.rounds, [](auto& round) { return round.player.MadeExactly(); }));
  }
};

struct OpponentsContractBreakAchievement : IncrementalAchievement {
  using IncrementalAchievement::IncrementalAchievement;
  void OnRoundFinish(const RoundRecord& round, const GameRecord&) override { IncrementIf(round.they.Missed()); }
};

// Counts the rounds of one game in which the other team missed its bid. They need not follow each
// other: misses in rounds 1, 2 and 5 make three, since a round without one leaves the count alone.
struct OpponentMissBidInGameAchievement : StreakAchievement {
  using StreakAchievement::StreakAchievement;
  void OnRoundFinish(const RoundRecord& round, const GameRecord&) override {
    if (round.they.Missed()) IncrementStreak(1);
  }
  void OnGameFinish(const GameRecord&) override { ResetStreak(); }
};

// ---- Nils

struct CompleteNilAchievement : IncrementalAchievement {
  using IncrementalAchievement::IncrementalAchievement;
  void OnRoundFinish(const RoundRecord& round, const GameRecord&) override { IncrementIf(round.player.MadeNil()); }
};

struct CompleteBlindNilAchievement : Achievement {
  using Achievement::Achievement;
  void OnRoundFinish(const RoundRecord& round, const GameRecord&) override {
    // Tested at the end of the round, when the tricks are final; BlindBidAchievement needs just
    // the bid.
    CompleteIf(round.player.isBlind && round.player.tricks == 0);
  }
};

struct PartnerCompletedNilBid : Achievement {
  using Achievement::Achievement;
  void OnRoundFinish(const RoundRecord& round, const GameRecord&) override { CompleteIf(round.partner.MadeNil()); }
};

struct CompleteBothNilInRound : Achievement {
  using Achievement::Achievement;
  void OnRoundFinish(const RoundRecord& round, const GameRecord& game) override {
    // Two nils are not enough here: our team must also outscore the other in this very round.
    CompleteIf(game.isScored && round.ourScore > round.theirScore && round.player.MadeNil() && round.partner.MadeNil());
  }
};

struct CompleteBothNilInGame : Achievement {
  using Achievement::Achievement;
  void OnGameFinish(const GameRecord& game) override {
    // The two searches are separate, so the nils may fall in different rounds: the player's in
    // round 1 and the partner's in round 4 will do.
    CompleteIf(std::ranges::any_of(game.rounds, [](auto& round) { return round.player.MadeNil(); }) &&
               std::ranges::any_of(game.rounds, [](auto& round) { return round.partner.MadeNil(); }));
  }
};

struct CompleteNilInGameAchievement : Achievement {
  CompleteNilInGameAchievement(const AchievementServices& services, std::string_view id, std::int32_t itsTarget)
      : Achievement(services, id), target(itsTarget) {}
  void OnRoundFinish(const RoundRecord&, const GameRecord& game) override {
    // The record holds all rounds of the game so far, the one just finished included. Counting
    // them anew each time needs no saved counter, and the third nil completes it at once instead
    // of at the end of the game.
    CompleteIf(std::ranges::count_if(game.rounds, [](auto& round) { return round.player.MadeNil(); }) >= target);
  }
  const std::int32_t target;
};

struct NilAfter100Gap : Achievement {
  using Achievement::Achievement;
  void OnRoundFinish(const RoundRecord& round, const GameRecord& game) override {
    // The totals already include this round, so its scores are taken off again. With totals of 150
    // to 180 after a round of 100 to 30, the teams stood at 50 to 150 before: a gap of 100, which
    // is just enough.
    auto gapBefore = (game.theirTotal - round.theirScore) - (game.ourTotal - round.ourScore);
    CompleteIf(game.isScored && round.player.MadeNil() && gapBefore >= 100);
  }
};

struct OpponentBustsNilAchievement : Achievement {
  using Achievement::Achievement;
  void OnTrickFinish(const game::TrickFinishCommand& trick) override {
    // Asked after each trick, so it completes as soon as the nil is lost; one of the two opponents
    // is enough.
    CompleteIf(std::ranges::any_of(game::Players::OpponentTeamSeats,
                                   [&](auto seat) { return trick.scoreResult.IsPlayerBustedNil(seat); }));
  }
};

// ---- Tricks and cards

struct TakeTrickAchievement : Achievement {
  using Achievement::Achievement;
  void OnTrickFinish(const game::TrickFinishCommand& trick) override { CompleteIf(trick.winnerPlay.seat == South); }
};

struct WinTrickWithSpadeAchievement : Achievement {
  using Achievement::Achievement;
  void OnTrickFinish(const game::TrickFinishCommand& trick) override {
    CompleteIf(trick.winnerPlay.seat == South && trick.winnerPlay.card.suit == game::Suit::Spades);
  }
};

struct TakeAllTricksInRoundAchievement : Achievement {
  using Achievement::Achievement;
  // These are the tricks of the team, so it doesn't matter how the partners share the 13.
  void OnRoundFinish(const RoundRecord& round, const GameRecord&) override { CompleteIf(round.we.tricks == 13); }
};

struct SpadesBrokenAchievement : IncrementalAchievement {
  using IncrementalAchievement::IncrementalAchievement;
  void OnPlay(const game::PlayCommand& play) override {
    IncrementIf(play.spadesBroken && play.takingPlay.seat == South);
  }
};

struct NoSpadesLeadingAchievement : Achievement {
  NoSpadesLeadingAchievement(const AchievementServices& services, std::string_view id)
      : Achievement(services, id), leadWithSpade(services.save, Id(), false) {}
  void OnPlay(const game::PlayCommand& command) override {
    auto& play = command.actionResult.play;
    // South plays one card in a trick, so if South also started the trick, this card is the lead.
    // A spade that South plays later in someone else's trick is no offence.
    if (command.trickStarterSeat == South && play.seat == South && play.card.suit == game::Suit::Spades)
      leadWithSpade = true;
  }
  void OnGameFinish(const GameRecord&) override {
    // Read before it is cleared for the next game; the other way round every game would pass.
    CompleteIf(!leadWithSpade);
    leadWithSpade = false;
  }
  // In the save because a game can be resumed after the app was closed, and a spade led before
  // that must still count.
  game::Saved<bool> leadWithSpade;
};

// Compares each card with the state the card before it left. If the partner holds the trick and
// South's next card takes it with spadesBroken set, it completes; if an opponent takes the trick
// in between, the flag goes off and nothing is stolen.
struct StealPartnerTrickAchievement : Achievement {
  StealPartnerTrickAchievement(const AchievementServices& services, std::string_view id)
      : Achievement(services, id), partnerIsLeading(services.save, Id(), false) {}
  void OnTrickStart(std::int32_t) override { partnerIsLeading = false; }
  void OnPlay(const game::PlayCommand& play) override {
    // The flag still tells of the previous card here. Updating it first would always turn it off
    // when South takes the trick.
    if (play.spadesBroken && play.takingPlay.seat == South && partnerIsLeading)
      CompleteAchievement();
    else
      partnerIsLeading = play.takingPlay.seat == Partner;
  }
  game::Saved<bool> partnerIsLeading;
};

// Follows one trick card by card. Say North holds it with a heart: partnerIsLeading goes on. East
// takes it with a spade: partnerIsLeading goes off and partnerWasTrumped goes on. South then beats
// that spade and wins the trick, and OnTrickFinish completes it. If West wins instead, nothing
// happens, and the next trick starts from an empty state.
struct SavePartnerFromTrumpAchievement : Achievement {
  struct State {
    bool partnerIsLeading = false;
    bool partnerWasTrumped = false;
    bool operator==(const State&) const = default;

    // Has to be kept in step with the fields above when one is added or renamed.
    static constexpr base::Named names[] = {{"partnerIsLeading", "PartnerIsLeading"},
                                            {"partnerWasTrumped", "PartnerWasTrumped"}};
  };

  SavePartnerFromTrumpAchievement(const AchievementServices& services, std::string_view id)
      : Achievement(services, id), state(services.save, Id(), {}) {}
  void OnTrickStart(std::int32_t) override { state = State{}; }
  void OnPlay(const game::PlayCommand& play) override {
    auto& [seat, card] = play.takingPlay;
    // Reads a plain copy and writes back a whole State, since the saved value is replaced in one
    // piece.
    State now = state;
    // A card that doesn't take the trick leaves takingPlay as it was, so this branch may run again
    // with the same result. That is why partnerWasTrumped is carried over and not cleared.
    if (seat == Partner)
      state = State{.partnerIsLeading = true, .partnerWasTrumped = now.partnerWasTrumped};
    else if (seat != South && card.suit == game::Suit::Spades && now.partnerIsLeading)
      state = State{.partnerIsLeading = false, .partnerWasTrumped = true};
  }
  void OnTrickFinish(const game::TrickFinishCommand& trick) override {
    State now = state;
    CompleteIf(trick.winnerPlay.seat == South && now.partnerWasTrumped);
  }
  game::Saved<State> state;
};
// Boost.Describe knows only the members listed here; the empty parentheses say that there are no
// bases.
BOOST_DESCRIBE_STRUCT(SavePartnerFromTrumpAchievement::State, (), (partnerIsLeading, partnerWasTrumped))

struct WinRoundWithoutLeadAchievement : Achievement {
  WinRoundWithoutLeadAchievement(const AchievementServices& services, std::string_view id)
      : Achievement(services, id), wasLeading(services.save, Id(), false) {}
  void OnRoundStart() override { wasLeading = false; }
  void OnTrickStart(std::int32_t leader) override {
    // One lead is enough to spoil the round, so the flag is only set here and never cleared by a
    // later trick.
    if (leader == South) wasLeading = true;
  }
  void OnRoundFinish(const RoundRecord&, const GameRecord&) override { CompleteIf(!wasLeading); }
  game::Saved<bool> wasLeading;
};

struct PlayNCardInRoundAchievement : StreakAchievement {
  using StreakAchievement::StreakAchievement;
  // A replayed round starts here too: five cards played before the replay are dropped, so 13 means
  // one full round.
  void OnRoundStart() override { ResetStreak(); }
  void OnPlay(const game::PlayCommand& command) override {
    if (command.actionResult.play.seat == South) IncrementStreak(1);
  }
};

struct PlayExactCardsInRoundAchievement : StreakAchievement {
  // The size is read before the list is moved away, because a base class is constructed before the
  // members.
  PlayExactCardsInRoundAchievement(const AchievementServices& services, std::string_view id,
                                   std::vector<game::Card> itsAllowedCards)
      : StreakAchievement(services, id, static_cast<std::int32_t>(itsAllowedCards.size())),
        allowedCards(std::move(itsAllowedCards)) {}
  void OnRoundStart() override { ResetStreak(); }
  void OnPlay(const game::PlayCommand& command) override {
    auto& [seat, card] = command.actionResult.play;
    // A deck has each card once, so South reaches the target only by playing every card of the
    // list in one round. A card listed twice would raise the target without adding to the count,
    // and it could not be reached.
    if (seat == South && std::ranges::count(allowedCards, card)) IncrementStreak(1);
  }
  const std::vector<game::Card> allowedCards;
};

// ---- Bags

struct BagsAvoidStreak : StreakAchievement {
  using StreakAchievement::StreakAchievement;
  void OnGameFinish(const GameRecord& game) override {
    // A game without the penalty rule gives false here, just as a game with a bag does. The bags
    // are checked round by round, so a later round can't make up for an earlier one.
    Continue(game.config->Get<bool>(game::GameConfig::SanbagPenaltyKey) && game.hasWinner &&
             std::ranges::all_of(game.rounds, [](auto& round) { return round.ourBags <= 0; }));
  }
};

struct OpponentGotSandbagPenalty : Achievement {
  using Achievement::Achievement;
  void OnTrickFinish(const game::TrickFinishCommand& trick) override {
    CompleteIf(trick.scoreResult.DidTeamGotSandbagPenalty(game::Players::OpponentTeam));
  }
};

struct WinGameWithNBagsAchievement : Achievement {
  WinGameWithNBagsAchievement(const AchievementServices& services, std::string_view id, std::int32_t itsSandbagsTarget)
      : Achievement(services, id), sandbagsTarget(itsSandbagsTarget) {}
  void OnGameFinish(const GameRecord& game) override {
    // Exactly the target, not at least: with 5, a win with 6 bags doesn't count.
    CompleteIf(game.isScored && game.isWon && game.config->Get<bool>(game::GameConfig::SanbagPenaltyKey) &&
               game.ourBags == sandbagsTarget);
  }
  const std::int32_t sandbagsTarget;
};

struct WinWithSandbagPenaltyAchievement : Achievement {
  using Achievement::Achievement;
  void OnGameFinish(const GameRecord& game) override {
    // The penalty is kept as a negative number, hence the test below zero. One penalised round is
    // enough, if the game is still won.
    CompleteIf(game.isScored && game.isWon &&
               std::ranges::any_of(game.rounds, [](auto& round) { return round.ourBagPenalty < 0; }));
  }
};

// ---- Whole games

struct PlayGamesAchievement : IncrementalAchievement {
  using IncrementalAchievement::IncrementalAchievement;
  void OnGameFinish(const GameRecord& game) override { IncrementIf(game.hasWinner); }
};

struct WinGamesAchievement : IncrementalAchievement {
  using IncrementalAchievement::IncrementalAchievement;
  void OnGameFinish(const GameRecord& game) override { IncrementIf(game.isWon); }
};

struct WinStreakGamesAchievement : StreakAchievement {
  using StreakAchievement::StreakAchievement;
  void OnGameFinish(const GameRecord& game) override { Continue(game.isWon); }
};

struct HardModeWinStreak : StreakAchievement {
  using StreakAchievement::StreakAchievement;
  void OnGameFinish(const GameRecord& game) override {
    // A win without hard mode gives false, the same as a loss.
    Continue(game.isWon && game.config->Get<bool>(game::GameConfig::HardModeKey));
  }
};

// Each rule with the value it must have.
using GameRules = std::vector<game::KeyContainer::Entry>;

struct WinGameWithRulesEnabledAchievement : IncrementalAchievement {
  WinGameWithRulesEnabledAchievement(const AchievementServices& services, std::string_view id, GameRules itsRules,
                                     bool completeOnIncrement = false)
      : IncrementalAchievement(services, id, completeOnIncrement), rules(std::move(itsRules)) {}
  void OnGameFinish(const GameRecord& game) override {
    IncrementIf(game.isWon && std::ranges::all_of(rules, [&](auto& rule) {
                  // A setting that the config doesn't hold comes back as null and counts as not
                  // met. Settings outside the list are not looked at, and with an empty list every
                  // win would count.
                  auto* value = game.config->ValueOf(rule.key);
                  return value && *value == rule.value;
                }));
  }
  const GameRules rules;
};

struct WinGameByAchievement : Achievement {
  WinGameByAchievement(const AchievementServices& services, std::string_view id, std::int32_t itsFromValue,
                       std::int32_t itsToValue, std::vector<game::ScoreTarget> itsAllowedScoreTargets)
      : Achievement(services, id),
        fromValue(itsFromValue),
        toValue(itsToValue),
        allowedScoreTargets(std::move(itsAllowedScoreTargets)) {}
  void OnGameFinish(const GameRecord& game) override {
    auto target = game.config->Get<game::ScoreTarget>(game::GameConfig::ScoreKey);
    auto margin = game.ourTotal - game.theirTotal;
    // Both ends belong to the range. With 0 and 5, a win by 5 counts and one by 6 doesn't; with
    // 200 and the largest integer there is no upper limit in practice.
    CompleteIf(game.isScored && game.isWon && std::ranges::count(allowedScoreTargets, target) && fromValue <= margin &&
               margin <= toValue);
  }
  const std::int32_t fromValue;
  const std::int32_t toValue;
  const std::vector<game::ScoreTarget> allowedScoreTargets;
};

struct WinGameScoreAchievement : Achievement {
  WinGameScoreAchievement(const AchievementServices& services, std::string_view id, std::int32_t itsMinScoreTarget)
      : Achievement(services, id), minScoreTarget(itsMinScoreTarget) {}
  void OnGameFinish(const GameRecord& game) override {
    CompleteIf(game.isScored && game.isWon && game.ourTotal >= minScoreTarget);
  }
  const std::int32_t minScoreTarget;
};

struct WinAfterDownByAchievement : Achievement {
  WinAfterDownByAchievement(const AchievementServices& services, std::string_view id, std::int32_t itsTargetDiff)
      : Achievement(services, id), targetDiff(itsTargetDiff), maxDiff(services.save, Id(), 0) {}
  // A game that was left may have kept its deficit: the first round of the next one forgets it.
  void OnRoundFinish(const RoundRecord&, const GameRecord& game) override {
    // Keeps the worst deficit, never below zero. Totals of 60 to 130, then 90 to 210, then 200 to
    // 220 give 70, 120 and again 120.
    if (game.isScored) maxDiff = std::max(game.rounds.size() == 1 ? 0 : maxDiff, game.theirTotal - game.ourTotal);
  }
  void OnGameFinish(const GameRecord& game) override {
    // The deficit must be larger than the target: 120 passes for 100, but exactly 100 does not. It
    // is read before the reset below.
    CompleteIf(maxDiff > targetDiff && game.isWon);
    maxDiff = 0;
  }
  const std::int32_t targetDiff;
  game::Saved<std::int32_t> maxDiff;
};

// Keeps a sliding window of results, one for each game with a winner. It is loaded once, here, and
// OnGameFinish writes it back as a whole; unlike a Saved field, a plain deque doesn't reach the
// save by itself.
struct WinRateOverRoundsAchievement : Achievement {
  WinRateOverRoundsAchievement(const AchievementServices& services, std::string_view id, std::size_t itsTargetWinRate,
                               std::size_t itsRounds)
      : Achievement(services, id),
        targetWinRate(itsTargetWinRate),
        rounds(itsRounds),
        completeRounds(services.save.Get<std::deque<bool>>(Id())) {}
  void OnGameFinish(const GameRecord& game) override;

  const std::size_t targetWinRate;  // in percent
  const std::size_t rounds;
  std::deque<bool> completeRounds;  // whether each was won, oldest first
};

struct CompleteGameUnderNMinutes : Achievement {
  CompleteGameUnderNMinutes(const AchievementServices& services, std::string_view id, float itsMinutes)
      : Achievement(services, id), minutes(itsMinutes) {}
  void OnGameFinish(const GameRecord& game) override {
    // The length is compared in seconds: 5 minutes allow 300, and 300 itself still counts. If
    // nothing measured the game, it can't complete.
    CompleteIf(game.hasWinner && game.matchLength && *game.matchLength <= minutes * 60);
  }
  const float minutes;
};

// ---- Days and hours, as the player's own clock shows them

struct PlayForNDaysStreakAchievement : StreakAchievement {
  PlayForNDaysStreakAchievement(const AchievementServices& services, std::string_view id, std::int32_t target);
  void OnGameFinish(const GameRecord& game) override;

  // Stored apart from the streak, under the id with "_date" added, and needed to tell a second
  // game on one day from a game on the next.
  game::Saved<base::DateTime> lastPlayedDay;
};

struct PlayGameInDayOfWeekAchievement : StreakAchievement {
  PlayGameInDayOfWeekAchievement(const AchievementServices& services, std::string_view id, std::int32_t target,
                                 std::vector<base::DayOfWeek> itsDaysOfWeek)
      : StreakAchievement(services, id, target), daysOfWeek(std::move(itsDaysOfWeek)) {}
  void OnGameFinish(const GameRecord& game) override;

  const std::vector<base::DayOfWeek> daysOfWeek;
};

// Both ends count as inside.
struct TimePeriod {
  base::DateTime from;
  base::DateTime to;
};

struct PlayGameTimePeriodHelper {
  static TimePeriod GetNightTime(base::DateTime now);
  static TimePeriod GetMorningTime(base::DateTime now);
};

// Takes a function instead of fixed hours, since the period is made of full dates that depend on
// the day.
struct PlayGameInTimePeriodAchievement : StreakAchievement {
  // The period is chosen once, when the app starts.
  PlayGameInTimePeriodAchievement(const AchievementServices& services, std::string_view id, std::int32_t target,
                                  TimePeriod (*periodAt)(base::DateTime now));
  void OnGameFinish(const GameRecord& game) override;

  const TimePeriod period;
};

}  // namespace meta
