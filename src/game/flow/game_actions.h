#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "game/deal/deck_factory.h"
#include "game/flow/action_records.h"
#include "game/kernel/game.h"

// Everything that can change a running game. No action asks whose turn it is or what the rules allow: its seat has.
namespace game {

template <class TAction>
class OfGame : public TAction {
 public:
  explicit OfGame(Game& game) : game_(game) {}

 protected:
  Game& game_;
};

// What the game does itself.

struct SetTurnAction : OfGame<IGameAction<std::int32_t, SetTurnActionResult>> {
  using OfGame::OfGame;
  SetTurnActionResult Execute(const std::int32_t& seat) override;
};

struct StartRoundAction : OfGame<IGameAction<StartRoundActionResult>> {
  using OfGame::OfGame;
  StartRoundActionResult Execute() override;
};

struct StartAuctionAction : OfGame<IGameAction<StartAuctionActionResult>> {
  using OfGame::OfGame;
  StartAuctionActionResult Execute() override;
};

struct StartTrickAction : OfGame<IGameAction<StartTrickActionResult>> {
  using OfGame::OfGame;
  StartTrickActionResult Execute() override;
};

// Also with the game's own configuration, after a change in place: then no key differs, and everybody hears of it all
// the same.
struct ConfigChangeAction : OfGame<IGameAction<ConfigChangeActionInput, ConfigChangeActionResult>> {
  using OfGame::OfGame;
  ConfigChangeActionResult Execute(const ConfigChangeActionInput& input) override;
};

// What a seat does.

struct BidAction : OfGame<IPlayerAction<BidInput, BidActionResult>> {
  using OfGame::OfGame;
  BidActionResult Execute(std::int32_t seat, const BidInput& input) override;
};

// Moves the number in the bidding control.
struct SelectBidAction : OfGame<IPlayerAction<SelectBidInput, SelectBidResult>> {
  using OfGame::OfGame;
  SelectBidResult Execute(std::int32_t seat, const SelectBidInput& input) override;
};

struct PlayAction : OfGame<IPlayerAction<PlayInput, PlayActionResult>> {
  using OfGame::OfGame;
  PlayActionResult Execute(std::int32_t seat, const PlayInput& input) override;
};

// What features bring into a game. Each registers its action itself, with a validator where it has its price.

// Thinks for a seat, with the mistakes that the game's configuration gives it at that moment.
class IHint : public IAddOn {
 public:
  virtual Bid SuggestBid(std::int32_t seat) = 0;
  virtual Card SuggestCard(std::int32_t seat) = 0;
};
inline IHint& HintOf(const Game& game) { return *game.rules.GetAddOn<IHint>(); }

struct BidHintAction : OfGame<IPlayerAction<BidHintInput, BidHintResult>> {
  using OfGame::OfGame;
  BidHintResult Execute(std::int32_t seat, const BidHintInput& input) override;
};

struct TrickHintAction : OfGame<IPlayerAction<TrickHintInput, TrickHintResult>> {
  using OfGame::OfGame;
  TrickHintResult Execute(std::int32_t seat, const TrickHintInput& input) override;
};

// Where a changed hand comes from.
class IChangeHandDecks {
 public:
  virtual ~IChangeHandDecks() = default;
  virtual DeckCreationParams GenerateDeck(std::int32_t dealer) = 0;
};

// The same dealer deals a new deck. All bids are off.
class ChangeHandAction : public OfGame<IPlayerAction<ChangeHandInput, ChangeHandResult>> {
 public:
  ChangeHandAction(Game& game, IChangeHandDecks& decks) : OfGame(game), decks_(decks) {}
  ChangeHandResult Execute(std::int32_t seat, const ChangeHandInput& input) override;

 private:
  IChangeHandDecks& decks_;
};

// The same dealer deals the same cards again, and what the round came to is forgotten.
struct ReplayRoundAction : OfGame<IPlayerAction<ReplayRoundActionResult>> {
  using OfGame::OfGame;
  ReplayRoundActionResult Execute(std::int32_t seat) override;
};

// Tells which cards are still in somebody's hand.
struct PlayedCardsAction : OfGame<IPlayerAction<PlayedCardsActionResult>> {
  using OfGame::OfGame;
  PlayedCardsActionResult Execute(std::int32_t seat) override;
};

// Knows whether a seat is certain to take all remaining tricks.
class IAutocomplete : public IFeature {
 public:
  virtual bool CanAutocomplete(std::int32_t seat) = 0;
  // The rest of the round, with the trick in progress; nothing when the seat can't be sure.
  virtual std::optional<std::vector<Trick>> TryGetAutoComplete(std::int32_t seat) = 0;
};

// Plays the rest of the round at once.
struct TramAction : OfGame<IPlayerAction<TramInput, TramActionResult>> {
  using OfGame::OfGame;
  TramActionResult Execute(std::int32_t seat, const TramInput& input) override;
};

// What only lets the handlers know: the present state goes on, the table and others take note.

struct CardSortingChangedAction : IGameAction<CardSortingChangedActionInput, CardSortingChangeResult> {
  CardSortingChangeResult Execute(const CardSortingChangedActionInput& input) override {
    return {input.cardSortingRule};
  }
};
struct ScoreTargetChangedAction : IGameAction<ScoreTargetChangedActionInput, ScoreTargetChangeResult> {
  ScoreTargetChangeResult Execute(const ScoreTargetChangedActionInput& input) override { return {input.scoreTarget}; }
};
struct HardModeEnabledChangedAction : IGameAction<HardModeEnabledChangedActionInput, HardModeEnabledChangeResult> {
  HardModeEnabledChangeResult Execute(const HardModeEnabledChangedActionInput& input) override {
    return {input.hardModeEnabled};
  }
};

template <class TResult>
struct SignalAction : IPlayerAction<TResult> {
  TResult Execute(std::int32_t) override { return {}; }
};
struct NewRoundAction : SignalAction<NewRoundActionResult> {};
struct FinishAction : SignalAction<FinishActionResult> {};
struct PauseGameAction : SignalAction<PauseGameResult> {};
struct UnpauseGameAction : SignalAction<UnpauseGameResult> {};
struct OnboardingPlayerChoiceAction : SignalAction<OnboardingPlayerChoiceActionResult> {};

// With it in a game, its players may pause.
class IPauseFeature : public IFeature {};

struct GameActions {
  static void AddTo(Game& game);
};

// The tutorial has no auction, no pause and no choice at its end.
struct OnboardingActions {
  static void AddTo(Game& game);
};

}  // namespace game
