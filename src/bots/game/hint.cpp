/*
 * Answers what a seat would bid or play by turning the live game into a self-contained question
 * and handing it to a bot built just for that question. `Ask` wraps the reading of the game,
 * `Find` runs the bot, and `Report` logs an intended mistake. `Suggest` does this on the spot,
 * while `Think` moves only `Find` to a worker. In both, a failure while asking or answering is
 * logged and replaced by a fallback that the caller worked out beforehand.
 */
#include "bots/game/hint.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <utility>

#include "base/context.h"
#include "base/waits.h"
#include "bots/game/spades_bot_with_error_logic.h"
#include "game/rules/core_add_on.h"

namespace bots {
namespace {

// All that an answer depends on.
template <class TState>
struct Question {
  std::int32_t seat;
  game::HintConfig config;
  TState state;
  // Drawn once when the question is put, so the worker needs no shared random source.
  std::uint32_t luck;

  SpadesBotWithErrorLogic Bot() const { return {seat, config, state.options, Suit::Spades, luck}; }
};

template <class TChoice>
struct Answer {
  TChoice choice;
  std::string mistake;
};

// Lowering takes one trick off but stops at one, so it never turns a bid into nil: 4 becomes 3,
// while 1 stays 1. A hand marked as changed is bid in full. The mistake is read last, for it is
// only known once the bot has bid.
Answer<game::Bid> Find(const Question<SpadesBot::BidState>& question) {
  auto bot = question.Bot();
  const SpadesBid bid(bot.SuggestBid(question.state));
  const bool isLowered = question.config.lowerSuggestedBidByOne && !question.config.changedHand;
  const int tricks = bid.IsNil() ? 0 : bid.Tricks();
  return {game::Bid(isLowered && tricks >= 2 ? tricks - 1 : tricks, bid.IsBlindNil()), bot.Mistake()};
}

Answer<game::Card> Find(const Question<SpadesBot::CardState>& question) {
  auto bot = question.Bot();
  const auto card = bot.SuggestNextCard(question.state);
  const auto isChosen = [&](const Card& legal) { return card && legal.SameAs(*card); };
  // An empty suggestion matches no legal card either, so the throw also guards the dereference
  // below. Both callers catch it and play the fallback card.
  if (std::ranges::none_of(question.state.legalCards, isChosen)) throw std::logic_error("No legal card was suggested");
  return {StateConvertHelper::ToStateCard(*card), bot.Mistake()};
}

template <class TChoice>
TChoice Report(const Answer<TChoice>& answer, foundation::ILogger* mistakes) {
  auto* log = mistakes && !answer.mistake.empty() ? mistakes->Verbose() : nullptr;
  if (log) log->Log(answer.mistake);
  return answer.choice;
}

// Must be called from inside a catch block, since it logs the exception being handled at that
// moment.
void ReportFailure() {
  base::Context::Current().Log().Exception(std::current_exception(), "A computer player can't decide");
}

template <class TAsk, class TChoice>
TChoice Suggest(TAsk ask, TChoice otherwise, foundation::ILogger* mistakes) {
  try {
    return Report(Find(ask()), mistakes);
  } catch (...) {
    ReportFailure();
    return otherwise;
  }
}

template <class TAsk, class TChoice>
base::Task<TChoice> Think(TAsk ask, TChoice otherwise, foundation::ILogger* mistakes) {
  try {
    // `ask()` runs while the lambda is being made, before the hop to the worker. The worker then
    // holds its own copy of the question and doesn't touch the game.
    const auto answer = co_await base::RunOnWorker([question = ask()] { return Find(question); });
    co_return Report(answer, mistakes);
  } catch (...) {
    ReportFailure();
  }
  co_return otherwise;
}

// Puts the question when called, for that may fail as well as answering it.
template <class TState>
auto Ask(TState (*stateOf)(std::int32_t, const game::Game&, const SpadesOptions&), std::int32_t seat,
         const game::HintConfig& config, const game::Game& game, base::Random* luck) {
  // The configuration and the game are held by reference, so this has to be called while both
  // still exist.
  return [=, &config, &game] {
    return Question<TState>{seat, config, stateOf(seat, game, Hint::GetOptions(game::GameConfig(game.config))),
                            (luck ? *luck : base::Context::Current().Randomness()).NextBits()};
  };
}

game::Bid LowestBid(const game::Game& game, std::int32_t seat) {
  // One trick if the seat may bid that high, otherwise zero: a highest bid of 13 gives 1, and 0
  // gives 0.
  return game::Bid(std::clamp(StateConvertHelper::GetHighestBid(seat, game), 0, 1));
}

// Evaluated before `Suggest` or `Think` is entered, so the seat must have a card to play: `at(0)`
// throws on an empty list, outside their catch.
game::Card FirstLegalCard(const game::Game& game, std::int32_t seat) { return CoreOf(game).AvailableCards(seat).at(0); }

}  // namespace

Hint Hint::At(std::int32_t seat, const game::Game& game, foundation::ILogger* mistakes) {
  const auto table = game::GameConfig(game.config).PlayersHintConfig();
  // `table` need only live through this call, because the hint keeps its own copy of the seat's
  // entry.
  return {game::HintConfigUtils::GetHintConfig(table.get(), seat), game, mistakes};
}

SpadesOptions Hint::GetOptions(const game::GameConfig& config) {
  SpadesOptions options;
  options.isPartnership = options.isTwoTeams = true;
  options.nilPoints = game::ScoreDefaults::NilBonus(config.ScoreTarget());
  options.SetNilBags(config.SandbagPenaltyEnabled());
  options.tenBagsPenalty = config.SandbagPenaltyEnabled();
  options.mercyRule = config.MercyRuleEnabled() ? SpadesMercyRule::Minus200 : SpadesMercyRule::None;
  options.gameOverScore = static_cast<int>(config.ScoreTarget());
  options.canBidNil = SpadesNilBids::Anytime;
  options.blindBids = config.BlindNilEnabled() ? SpadesBlindBids::Anytime : SpadesBlindBids::Off;
  options.tenForTwoHundred = config.TenFor200Enabled();
  return options;
}

game::Bid Hint::SuggestBid(std::int32_t seat) const {
  return Suggest(Ask(StateConvertHelper::GetBidState, seat, config_, game_, luck_), LowestBid(game_, seat), mistakes_);
}

game::Card Hint::SuggestCard(std::int32_t seat) const {
  return Suggest(Ask(StateConvertHelper::GetCardState, seat, config_, game_, luck_), FirstLegalCard(game_, seat),
                 mistakes_);
}

base::Task<game::Bid> Hint::ThinkOfBid(std::int32_t seat) const {
  return Think(Ask(StateConvertHelper::GetBidState, seat, config_, game_, luck_), LowestBid(game_, seat), mistakes_);
}

base::Task<game::Card> Hint::ThinkOfCard(std::int32_t seat) const {
  return Think(Ask(StateConvertHelper::GetCardState, seat, config_, game_, luck_), FirstLegalCard(game_, seat),
               mistakes_);
}

}  // namespace bots
