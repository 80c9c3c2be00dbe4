/*
 * Carries out the actions that change a game's rounds, auction, tricks, turn and configuration,
 * and returns what each came to. Most work on the current round: StartRoundAction has to add one
 * before bids or cards can be taken, StartAuctionAction comes before BidAction, and
 * StartTrickAction before PlayAction. Playing a card does not move the turn, which is left to
 * SetTurnAction. Changing and replaying a hand share two helpers that take the current round off
 * the list and deal another in its place.
 */
#include "game/flow/game_actions.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "game/deal/dealer.h"
#include "game/rules/core_add_on.h"

namespace game {
namespace {

std::shared_ptr<Round> CurrentRound(const Game& game) { return CoreOf(game).GetCurrentRound(); }

// Deals the next round and makes it the current one.
std::shared_ptr<Round> Deal(Game& game, std::int32_t dealer, DeckCreationParams params) {
  // The hands are dealt while params still owns the deck; two lines on it is moved into the round.
  // The turn starts with the seat after the dealer.
  auto hands = game.rules.GetAddOn<IDealerAddOn>()->Deal(dealer, params.deck);
  auto turn = CoreOf(game).NextSeat(dealer);
  auto round = std::make_shared<Round>(std::move(params.deck), std::move(hands), dealer, turn);
  if (params.seed) round->SetSeed(*params.seed);
  GameModel model(*game.model);
  if (!model.Rounds()) model.SetRounds({});
  model.Rounds()->push_back(round);
  return round;
}

// Fetches the round before it leaves the list, so that the returned pointer keeps it alive.
// Callers deal a new one right away, because the list is one round short until then.
std::shared_ptr<Round> TakeCurrentRound(Game& game) {
  auto round = CurrentRound(game);
  GameModel(*game.model).Rounds()->pop_back();
  return round;
}

// Hands the game to actions that can be built from it; the signal actions, which keep no game, are
// default constructed.
template <class TAction>
std::shared_ptr<TAction> Make(Game& game) {
  if constexpr (std::constructible_from<TAction, Game&>)
    return std::make_shared<TAction>(game);
  else
    return std::make_shared<TAction>();
}

template <class... TActions>
void AddActions(Game& game) {
  (game.Register(Make<TActions>(game)), ...);
}

}  // namespace

SetTurnActionResult SetTurnAction::Execute(const std::int32_t& seat) {
  CurrentRound(game_)->SetTurn(seat);
  return {seat};
}

StartRoundActionResult StartRoundAction::Execute() {
  auto dealer = game_.rules.GetAddOn<IDealerAddOn>()->GetDealer();
  return {Deal(game_, dealer, game_.rules.GetAddOn<IDeckFactory>()->CreateDeck())};
}

StartAuctionActionResult StartAuctionAction::Execute() {
  CurrentRound(game_)->SetAuction({});
  return {};
}

StartTrickActionResult StartTrickAction::Execute() {
  CurrentRound(game_)->Tricks()->emplace_back();
  return {};
}

ConfigChangeActionResult ConfigChangeAction::Execute(const ConfigChangeActionInput& input) {
  // The old configuration stays alive in before for the comparison. Going from {a:1, b:2} to {b:3,
  // c:4} reports c as added, b and c as changed, and a as removed.
  auto before = std::exchange(game_.config, input.config);
  ConfigChangeActionResult result{.config = input.config, .addedKeys = {}, .removedKeys = {}, .changedKeys = {}};
  for (auto& [key, value] : *input.config) {
    auto* old = before->ValueOf(key);
    if (!old) result.addedKeys.push_back(key);
    if (!old || *old != value) result.changedKeys.push_back(key);
  }
  for (auto& [key, value] : *before)
    if (!input.config->ContainsKey(key)) result.removedKeys.push_back(key);
  return result;
}

BidActionResult BidAction::Execute(std::int32_t seat, const BidInput& input) {
  Contract contract{seat, input.bid};
  CurrentRound(game_)->Auction()->Add(contract);
  return {contract};
}

SelectBidResult SelectBidAction::Execute(std::int32_t, const SelectBidInput& input) {
  CurrentRound(game_)->SetSelectedBid(input.value);
  return {input.value};
}

PlayActionResult PlayAction::Execute(std::int32_t seat, const PlayInput& input) {
  auto& core = CoreOf(game_);
  auto& cards = core.GetCurrentRound()->GetHand(seat)->cards;
  // Removes one matching card. If the hand doesn't hold it, the hand stays as it is and the play
  // still joins the trick.
  if (auto held = std::ranges::find(cards, input.card); held != cards.end()) cards.erase(held);
  Play play{seat, input.card};
  core.GetCurrentTrick()->Add(play);
  return {play};
}

BidHintResult BidHintAction::Execute(std::int32_t seat, const BidHintInput&) {
  return {seat, HintOf(game_).SuggestBid(seat)};
}

TrickHintResult TrickHintAction::Execute(std::int32_t seat, const TrickHintInput&) {
  return {seat, HintOf(game_).SuggestCard(seat)};
}

ChangeHandResult ChangeHandAction::Execute(std::int32_t, const ChangeHandInput&) {
  // Taking the old round off first keeps the count right: with three rounds the list drops to two,
  // and the deal brings it back to three.
  auto old = TakeCurrentRound(game_);
  auto round = Deal(game_, old->Dealer(), decks_.GenerateDeck(old->Dealer()));
  return {{CoreOf(game_).GetRoundNumber(), old, round}};
}

ReplayRoundActionResult ReplayRoundAction::Execute(std::int32_t) {
  auto old = TakeCurrentRound(game_);
  // A seed stored with the old round goes along to the new one; without it Deal sets none.
  auto round = Deal(game_, old->Dealer(), {*old->Deck(), old->TryGet<std::int32_t>("seed")});
  round->SetIsReplay(true);
  return {{CoreOf(game_).GetRoundNumber(), old, round}};
}

PlayedCardsActionResult PlayedCardsAction::Execute(std::int32_t) {
  PlayedCardsActionResult result;
  for (auto& hand : *CurrentRound(game_)->Hands())
    result.remainingCards.insert(result.remainingCards.end(), hand.cards.begin(), hand.cards.end());
  return result;
}

TramActionResult TramAction::Execute(std::int32_t seat, const TramInput&) {
  auto* autocomplete = game_.features.Get<IAutocomplete>();
  auto playOut = autocomplete ? autocomplete->TryGetAutoComplete(seat) : std::nullopt;
  if (!playOut) return {seat, 0};

  auto round = CurrentRound(game_);
  auto& tricks = *round->Tricks();
  // The play-out contains the trick in progress, which would otherwise be there twice. With five
  // tricks begun, the pop leaves four and the play-out starts again with the fifth.
  if (!tricks.empty()) tricks.pop_back();
  tricks.insert(tricks.end(), playOut->begin(), playOut->end());
  // Must be read before the hands are cleared, or it would be 0, which stands for a refused
  // request.
  auto handSize = round->Hands()->front().Size();
  for (auto& hand : *round->Hands()) hand.cards.clear();
  return {seat, handSize};
}

void GameActions::AddTo(Game& game) {
  AddActions<SetTurnAction, StartRoundAction, StartTrickAction, PlayAction, StartAuctionAction, BidAction,
             SelectBidAction, ConfigChangeAction, CardSortingChangedAction, NewRoundAction, ScoreTargetChangedAction,
             HardModeEnabledChangedAction, PauseGameAction, UnpauseGameAction, FinishAction>(game);
}

void OnboardingActions::AddTo(Game& game) {
  AddActions<OnboardingPlayerChoiceAction, SetTurnAction, StartRoundAction, StartTrickAction, PlayAction,
             NewRoundAction, CardSortingChangedAction, ScoreTargetChangedAction, HardModeEnabledChangedAction>(game);
}

}  // namespace game
