#pragma once
#include <functional>
#include <memory>
#include <utility>

#include "base/kept.h"
#include "game/kernel/input.h"
#include "game/kernel/interfaces.h"
#include "game/kernel/players.h"
#include "game/kernel/registries.h"
#include "game/kernel/rules.h"
#include "game/kernel/state_machine.h"

namespace game {

// One running game: a skeleton that knows no rule of play. Whoever builds it registers the rest, and the order of
// registration is the order of everything that happens. Always held by a shared_ptr; dropped whole at the end.
class Game : public base::Kept {
 public:
  explicit Game(std::shared_ptr<Config> itsConfig, Players itsPlayers = {})
      : players(itsPlayers), config(std::move(itsConfig)) {}

  // Set by whoever builds the game, called by whoever runs it. They may not own the game, or it never goes.
  std::function<void()> start;
  std::function<void()> leave;

  Players players;
  std::shared_ptr<Config> config;                            // replaced as a whole when it changes
  std::shared_ptr<Model> model = std::make_shared<Model>();  // replaced on resuming: never keep a pointer to it
  Rules rules;
  FlatContainer<IFeature> features;
  StateMachine states{*this};
  InputController input;
  ActionRegistry actions{*this};
  EventRegistry events{*this};
  ViewRegistry views{*this};

  void Subscribe(Listener& handler) { events.RegisterHandler(handler); }
  template <std::derived_from<IAction> TAction>
  void Register(std::shared_ptr<TAction> action) {
    actions.RegisterAction(std::move(action));
  }
  template <std::derived_from<IState> TState>
  void Register(std::shared_ptr<TState> state) {
    states.Register(std::move(state));
  }
  void Register(IView& view) { views.Register(view); }
  void Register(const Config& featureConfig, std::shared_ptr<IFeature> feature) {
    features.Add(feature);
    feature->Register(featureConfig, *this);
  }
  void Register(std::int32_t seat, std::shared_ptr<PlayerController> controller) {
    input.SetController(seat, std::move(controller));
  }

  template <class TFeature>
  bool HasFeature() const {
    return features.Contains<TFeature>();
  }
};

// The base of every state of a game.
class State : public IState {
 public:
  explicit State(Game& game) : game_(game) {}
  void OnEnter() override {}
  // Nothing that the old state allowed stays allowed.
  void OnExit() override { Actions().DisablePlayerActions(); }

 protected:
  StateMachine& Parent() const { return game_.states; }
  ViewRegistry& View() const { return game_.views; }
  ActionRegistry& Actions() const { return game_.actions; }
  EventRegistry& Events() const { return game_.events; }
  InputController& Input() const { return game_.input; }

  Game& game_;
};

}  // namespace game
