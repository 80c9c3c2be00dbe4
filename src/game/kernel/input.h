#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <stdexcept>
#include <utility>

#include "game/kernel/players.h"
#include "game/kernel/registries.h"

namespace game {

// One seat's hands in one game. The person's seat uses it as it is, driven by the table; it may outlive its game, and
// then does nothing.
class PlayerController {
 public:
  PlayerController(std::int32_t seat, Game& game);
  virtual ~PlayerController() = default;

  std::int32_t Seat() const { return seat_; }

  // Send<PlayAction>(input): whether the action ran. Its result goes to the game's handlers.
  template <class TAction, class... Input>
  bool Send(const Input&... input) {
    auto game = GetGame();
    return game && ActionsOf(*game).template Execute<TAction>(seat_, input...).has_value();
  }

 protected:
  // Null once the game is over and gone.
  std::shared_ptr<Game> GetGame() const;

 private:
  static ActionRegistry& ActionsOf(Game& game);

  std::int32_t seat_;
  std::weak_ptr<Game> game_;
};

class InputController {
 public:
  void SetController(std::int32_t seat, std::shared_ptr<PlayerController> controller) {
    controllers_.at(seat) = std::move(controller);
  }

  template <class T = PlayerController>
  std::shared_ptr<T> GetController(std::int32_t seat) const {
    auto controller = std::dynamic_pointer_cast<T>(controllers_.at(seat));
    if (!controller) throw std::logic_error("no such controller at this seat");
    return controller;
  }

  // Tells a seat something, if it listens to that.
  template <class TCommand>
  void Send(std::int32_t seat, const TCommand& command) const {
    auto controller = GetController(seat);
    if (auto* handler = dynamic_cast<IInputCommandHandler<TCommand>*>(controller.get())) handler->OnCommand(command);
  }

 private:
  std::array<std::shared_ptr<PlayerController>, Players::PlayerCount> controllers_;
};

}  // namespace game
