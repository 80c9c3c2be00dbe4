#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "game/flow/game_actions.h"
#include "game/flow/game_events.h"
#include "game/flow/view_commands.h"
#include "game/kernel/game.h"
#include "game/rules/core_add_on.h"
#include "game/rules/scoring.h"

namespace game {

// Each seat's cards, copied.
HandsBySeat HandsOf(const Round& round);

// Part of a game, for whoever may look at it later. It keeps the whole game.
template <class T>
std::shared_ptr<T> PartOf(const Game& game, T& part) {
  return {game.KeepAlive(), &part};
}

// What the game has come to, with its points if it is played for points.
GameResult ResultOf(const Game& game);

StartGameCommand StartOf(Game& game);
// The table as it stands, for a view that hasn't seen how it came to that.
ResumeGameCommand TableOf(Game& game);

template <class... TStates>
void AddStates(Game& game) {
  (game.Register(std::make_shared<TStates>(game)), ...);
}

// The steps that the states of all kinds of games share. Whoever hears of a step may leave the game at once: then the
// state is no longer the current one, and does nothing more.
class GameState : public State {
 public:
  using State::State;
  void OnExit() override;

 protected:
  const ISpadesCoreAddOn& Core() const { return CoreOf(game_); }
  // Null in a game that isn't played for points.
  const ScoringAddOn* Scores() const { return game_.rules.GetAddOn<ScoringAddOn>(); }
  bool IsCurrent() const { return Parent().Current() == this; }

  // Both tell whether the game is still in this state.
  template <class TCommand>
  bool Show(const TCommand& command) const {
    if (IsCurrent()) View().SendCommand(command);
    return IsCurrent();
  }
  template <class TEvent>
  bool Raise(const TEvent& event) const {
    if (IsCurrent()) Events().Invoke(event);
    return IsCurrent();
  }

  template <class TState>
  void GoTo() const {
    if (IsCurrent()) Parent().SwitchTo<TState>();
  }

  // Lets the seats do this, and hears what comes of it. Without the feature that brings the action nothing happens.
  template <class TAction>
  void Allow(IActionHandler<typename TAction::Result>& handler) const {
    Actions().Enable<TAction>();
    Actions().RegisterHandler<TAction>(handler);
  }

  bool DealRound() const;
  // Starts a trick unless one is in progress.
  bool OpenTrick() const;
  // Lets the seats play, pause and ask for a hint, as far as the game offers it.
  void AllowPlay(IActionHandler<PlayActionResult>& plays, IActionHandler<TrickHintResult>& hints) const;
  // Asks the seat whose turn it is for a card.
  void AskForCard(bool autoCompleteAvailable) const;
  // Shows a play, and the trick if it is full, and gives the turn to who comes next.
  bool FollowPlay(const PlayActionResult& result) const;
  bool ScoreRound() const;
};

}  // namespace game
