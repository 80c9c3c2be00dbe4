#pragma once
#include <cstdint>
#include <optional>

#include "game/kernel/containers.h"
#include "game/kernel/listeners.h"

namespace game {

class Game;

// An optional part of a game. Register is its one chance to hook itself in: actions, add-ons, handlers, views.
class IFeature {
 public:
  virtual ~IFeature() = default;
  virtual void Register(const Config& config, Game& game) = 0;
};

// A part of the rules, found by its type.
class IAddOn {
 public:
  virtual ~IAddOn() = default;
};

class IWinCondition {
 public:
  virtual ~IWinCondition() = default;
  // How the game ended ("winner" and more), or nothing while it goes on.
  virtual std::optional<KeyContainer> IsCompleted() = 0;
};

class IState {
 public:
  virtual ~IState() = default;
  virtual void OnEnter() = 0;
  virtual void OnExit() = 0;
};

// What a seat is told directly, before the world sees it.
template <class TCommand>
class IInputCommandHandler {
 public:
  virtual ~IInputCommandHandler() = default;
  virtual void OnCommand(const TCommand& command) = 0;
};

// Whatever presents a game. Commands are plain records.
class IView : public virtual Listener {};

template <class TCommand>
class ICommandHandler : public virtual IView {
 public:
  virtual void OnCommand(const TCommand& command) = 0;
};

template <class TEvent>
class IEventHandler : public virtual Listener {
 public:
  virtual void OnEventHandler(const TEvent& event) = 0;
};

template <class TResult>
class IActionHandler : public virtual Listener {
 public:
  virtual void Handle(const TResult& result) = 0;
};

// The only way to change a game.
class IAction {
 public:
  virtual ~IAction() = default;
};

// What a seat does, once the present state allows it: IPlayerAction<TResult> or IPlayerAction<TInput, TResult>.
template <class... Types>
class IPlayerAction;

template <class TResult>
class IPlayerAction<TResult> : public IAction {
 public:
  using Result = TResult;
  static constexpr bool NeedsEnabling = true;
  virtual TResult Execute(std::int32_t seat) = 0;
};

template <class TInput, class TResult>
class IPlayerAction<TInput, TResult> : public IAction {
 public:
  using Result = TResult;
  static constexpr bool NeedsEnabling = true;
  virtual TResult Execute(std::int32_t seat, const TInput& input) = 0;
};

// What the game does itself: IGameAction<TResult> or IGameAction<TInput, TResult>.
template <class... Types>
class IGameAction;

template <class TResult>
class IGameAction<TResult> : public IAction {
 public:
  using Result = TResult;
  static constexpr bool NeedsEnabling = false;
  virtual TResult Execute() = 0;
};

template <class TInput, class TResult>
class IGameAction<TInput, TResult> : public IAction {
 public:
  using Result = TResult;
  static constexpr bool NeedsEnabling = false;
  virtual TResult Execute(const TInput& input) = 0;
};

}  // namespace game
