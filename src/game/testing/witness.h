/*
 * Records what a game sends out, as type names in the order of arrival. Each listed type gets a
 * small handler base of its own, and they all write to one shared list, so commands and events
 * stay in sequence with each other.
 */
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "base/type_name.h"
#include "game/flow/game_events.h"
#include "game/flow/view_commands.h"
#include "game/kernel/game.h"

namespace game::testing {

// Writes down the names of all commands and events of a game, in their order.
class Heard {
 public:
  std::vector<std::string> heard;
  // Does nothing by default, so Hear can call it unchecked.
  std::function<void()> whenHeard = [] {};

 protected:
  template <class T>
  void Hear() {
    // The name goes in before the callback runs, so the callback finds it at the end of the list.
    heard.push_back(base::ShortNameOf(typeid(T)));
    whenHeard();
  }
};

// The virtual base is what gives all handlers the same list; with plain inheritance each would
// have its own.
template <class TCommand>
class HearsCommand : public ICommandHandler<TCommand>, public virtual Heard {
 public:
  void OnCommand(const TCommand&) override { Hear<TCommand>(); }
};

template <class TEvent>
class HearsEvent : public IEventHandler<TEvent>, public virtual Heard {
 public:
  void OnEventHandler(const TEvent&) override { Hear<TEvent>(); }
};

// Expands to one base class for each type in the pack.
template <template <class> class THears, class... Ts>
class HearsAll : public THears<Ts>... {};

class Witness
    : public HearsAll<HearsCommand, StartGameCommand, ResumeGameCommand, StartRoundCommand, AuctionStartCommand,
                      BidStartCommand, BidCommand, BidHintCommand, ChangeHandCommand, AuctionFinishCommand,
                      TrickStartCommand, PlayStartCommand, PlayCommand, TrickFinishCommand, TrickHintCommand,
                      TramCommand, PlayedCardsCommand, RoundFinishedCommand, ReplayRoundCommand, GameFinishedCommand,
                      GameLeaveCommand, StartOnboardingCommand>,
      public HearsAll<HearsEvent, GameStartedEvent, GameResumeStartEvent, GameResumedEvent, TrickStateEnteredEvent,
                      RoundFinishEvent, GameFinishEvent> {
 public:
  explicit Witness(Game& game) {
    game.Register(*this);
    game.Subscribe(*this);
  }

  // What was heard since the last call.
  std::vector<std::string> Take() { return std::exchange(heard, {}); }
};

}  // namespace game::testing
