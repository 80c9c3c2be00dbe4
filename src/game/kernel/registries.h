#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <typeindex>
#include <unordered_map>
#include <utility>

#include "game/kernel/interfaces.h"

namespace game {

// The three channels between a game and everything around it. All deliver inside the call, in the order of
// registration, to those who were there when the delivery began; all keep the game alive until it is over.

class Registry {
 public:
  explicit Registry(Game& game) : game_(game) {}

 protected:
  std::shared_ptr<const void> KeepAlive() const;

 private:
  Game& game_;
};

template <class TAction>
concept PlayerAction = TAction::NeedsEnabling;

class ActionRegistry : Registry {
 public:
  using Registry::Registry;

  // The first action of a type stays.
  template <class TAction>
  void RegisterAction(std::shared_ptr<TAction> action) {
    auto& registered = actions_[typeid(TAction)].action;
    if (!registered) registered = std::move(action);
  }
  // Asked at every attempt. The last one set counts.
  template <PlayerAction TAction>
  void RegisterValidator(std::function<bool()> validator) {
    actions_[typeid(TAction)].validator = std::move(validator);
  }

  // Each Disable undoes one Enable. What isn't registered yet can't be enabled.
  template <PlayerAction TAction>
  void Enable() {
    Enable(typeid(TAction));
  }
  void Enable(std::type_index action);
  template <PlayerAction TAction>
  void Disable() {
    auto& enabled = actions_[typeid(TAction)].enabled;
    if (enabled > 0) --enabled;
  }
  void DisablePlayerActions();

  // Hears every result it can handle, before those who wait for one action.
  void RegisterHandler(Listener& handler) { handlers_.AddOnce(handler); }
  template <class TAction>
  void RegisterHandler(IActionHandler<typename TAction::Result>& handler) {
    actions_[typeid(TAction)].handlers.AddOnce(handler);
  }
  void UnregisterHandler(Listener& handler);

  // Execute<PlayAction>(seat, input): the result, or nothing when the action didn't run. Neither seat nor legality is
  // checked here.
  template <class TAction, class... Arguments>
  std::optional<typename TAction::Result> Execute(const Arguments&... arguments) {
    auto found = actions_.find(typeid(TAction));
    if (found == actions_.end()) return std::nullopt;
    Entry& entry = found->second;
    if ((TAction::NeedsEnabling && !entry.enabled) || !entry.action) return std::nullopt;
    auto alive = KeepAlive();
    if (entry.validator && !entry.validator()) return std::nullopt;

    using Handler = IActionHandler<typename TAction::Result>;
    std::optional<typename TAction::Result> result = static_cast<TAction&>(*entry.action).Execute(arguments...);
    auto everybody = handlers_.Take<Handler>();
    auto itsOwn = entry.handlers.template Take<Handler>();
    auto handle = [&](Handler& handler) { handler.Handle(*result); };
    everybody.ForEach(handle);
    itsOwn.ForEach(handle);
    return result;
  }

 private:
  struct Entry {
    std::shared_ptr<IAction> action;
    std::function<bool()> validator;
    int enabled = 0;
    Listeners handlers;
  };

  std::unordered_map<std::type_index, Entry> actions_;
  Listeners handlers_;
};

class EventRegistry : Registry {
 public:
  using Registry::Registry;

  // Who registers twice hears everything twice.
  void RegisterHandler(Listener& handler) { handlers_.Add(handler); }
  void UnregisterHandler(Listener& handler) { handlers_.Remove(handler); }

  template <class TEvent>
  void Invoke(const TEvent& event) {
    auto alive = KeepAlive();
    handlers_.Take<IEventHandler<TEvent>>().ForEach([&](auto& handler) { handler.OnEventHandler(event); });
  }

 private:
  Listeners handlers_;
};

class ViewRegistry : Registry {
 public:
  using Registry::Registry;

  void Register(IView& view) { views_.AddOnce(view); }
  void Unregister(IView& view) { views_.Remove(view); }

  // Never waits for what a view makes of it.
  template <class TCommand>
  void SendCommand(const TCommand& command) {
    auto alive = KeepAlive();
    views_.Take<ICommandHandler<TCommand>>().ForEach([&](auto& view) { view.OnCommand(command); });
  }

  // The player leaves: nobody need wait for this game's views any more.
  void DontWait() { isWaitCancelled_ = true; }
  bool IsWaitCancelled() const { return isWaitCancelled_; }

 private:
  Listeners views_;
  bool isWaitCancelled_ = false;
};

}  // namespace game
