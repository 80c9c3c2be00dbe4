#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "game/deal/deck_factory.h"
#include "game/flow/action_records.h"
#include "game/kernel/game.h"

// Everything that can change a running game. No action asks whose turn it is or what the rules allow: its seat has.
namespace game {

// What the game does itself.

class SetTurnAction : public IGameAction<std::int32_t, SetTurnActionResult> {
 public:
  explicit SetTurnAction(Game& game) : game_(game) {}
  SetTurnActionResult Execute(const std::int32_t& seat) override;

 private:
  Game& game_;
};

class StartRoundAction : public IGameAction<StartRoundActionResult> {
 public:
  explicit StartRoundAction(Game& game) : game_(game) {}
  StartRoundActionResult Execute() override;

 private:
  Game& game_;
};

class StartAuctionAction : public IGameAction<StartAuctionActionResult> {
 public:
  explicit StartAuctionAction(Game& game) : game_(game) {}
  StartAuctionActionResult Execute() override;

 private:
  Game& game_;
};

class StartTrickAction : public IGameAction<StartTrickActionResult> {
 public:
  explicit StartTrickAction(Game& game) : game_(game) {}
  StartTrickActionResult Execute() override;

 private:
  Game& game_;
};

// Also with the game's own configuration, after a change in place: then no key differs, and everybody hears of it all
// the same.
class ConfigChangeAction : public IGameAction<ConfigChangeActionInput, ConfigChangeActionResult> {
 public:
  explicit ConfigChangeAction(Game& game) : game_(game) {}
  ConfigChangeActionResult Execute(const ConfigChangeActionInput& input) override;

 private:
  Game& game_;
};

// What a seat does.

class BidAction : public IPlayerAction<BidInput, BidActionResult> {
 public:
  explicit BidAction(Game& game) : game_(game) {}
  BidActionResult Execute(std::int32_t seat, const BidInput& input) override;

 private:
  Game& game_;
};

// Moves the number in the bidding control.
class SelectBidAction : public IPlayerAction<SelectBidInput, SelectBidResult> {
 public:
  explicit SelectBidAction(Game& game) : game_(game) {}
  SelectBidResult Execute(std::int32_t seat, const SelectBidInput& input) override;

 private:
  Game& game_;
};

class PlayAction : public IPlayerAction<PlayInput, PlayActionResult> {
 public:
  explicit PlayAction(Game& game) : game_(game) {}
  PlayActionResult Execute(std::int32_t seat, const PlayInput& input) override;

 private:
  Game& game_;
};

// What features bring into a game. Each registers its action itself, with a validator where it has its price.

// Thinks for a seat, with the mistakes that the game's configuration gives it at that moment.
class IHint : public IAddOn {
 public:
  virtual Bid SuggestBid(std::int32_t seat) = 0;
  virtual Card SuggestCard(std::int32_t seat) = 0;
};

class BidHintAction : public IPlayerAction<BidHintInput, BidHintResult> {
 public:
  explicit BidHintAction(Game& game) : game_(game) {}
  BidHintResult Execute(std::int32_t seat, const BidHintInput& input) override;

 private:
  Game& game_;
};

class TrickHintAction : public IPlayerAction<TrickHintInput, TrickHintResult> {
 public:
  explicit TrickHintAction(Game& game) : game_(game) {}
  TrickHintResult Execute(std::int32_t seat, const TrickHintInput& input) override;

 private:
  Game& game_;
};

// Where a changed hand comes from.
class IChangeHandDecks {
 public:
  virtual ~IChangeHandDecks() = default;
  virtual DeckCreationParams GenerateDeck(std::int32_t dealer) = 0;
};

// The same dealer deals a new deck. All bids are off.
class ChangeHandAction : public IPlayerAction<ChangeHandInput, ChangeHandResult> {
 public:
  ChangeHandAction(Game& game, IChangeHandDecks& decks) : game_(game), decks_(decks) {}
  ChangeHandResult Execute(std::int32_t seat, const ChangeHandInput& input) override;

 private:
  Game& game_;
  IChangeHandDecks& decks_;
};

// The same dealer deals the same cards again, and what the round came to is forgotten.
class ReplayRoundAction : public IPlayerAction<ReplayRoundActionResult> {
 public:
  explicit ReplayRoundAction(Game& game) : game_(game) {}
  ReplayRoundActionResult Execute(std::int32_t seat) override;

 private:
  Game& game_;
};

// Tells which cards are still in somebody's hand.
class PlayedCardsAction : public IPlayerAction<PlayedCardsActionResult> {
 public:
  explicit PlayedCardsAction(Game& game) : game_(game) {}
  PlayedCardsActionResult Execute(std::int32_t seat) override;

 private:
  Game& game_;
};

// Knows whether a seat is certain to take all remaining tricks.
class IAutocomplete : public IFeature {
 public:
  virtual bool CanAutocomplete(std::int32_t seat) = 0;
  // The rest of the round, with the trick in progress; nothing when the seat can't be sure.
  virtual std::optional<std::vector<Trick>> TryGetAutoComplete(std::int32_t seat) = 0;
};

// Plays the rest of the round at once.
class TramAction : public IPlayerAction<TramInput, TramActionResult> {
 public:
  explicit TramAction(Game& game) : game_(game) {}
  TramActionResult Execute(std::int32_t seat, const TramInput& input) override;

 private:
  Game& game_;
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
