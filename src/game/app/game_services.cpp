#include "game/app/game_services.h"

#include <utility>

#include "base/context.h"
#include "game/flow/view_commands.h"
#include "game/rules/core_add_on.h"

namespace game {
namespace {

class FirstChoiceHint : public IHint {
 public:
  explicit FirstChoiceHint(Game& game) : game_(game) {}

  // With smaller bids the penalty for bags would keep some games from ever ending.
  Bid SuggestBid(std::int32_t) override { return Bid(3); }
  // Throws if the seat has no available card, so ask only when it can play.
  Card SuggestCard(std::int32_t seat) override { return CoreOf(game_).AvailableCards(seat).at(0); }

 private:
  Game& game_;
};

// Does at once, on the next frame, what the game's hint says.
class HintedSeat : public PlayerController,
                   public IInputCommandHandler<BidStartCommand>,
                   public IInputCommandHandler<PlayStartCommand> {
 public:
  using PlayerController::PlayerController;

  void OnCommand(const BidStartCommand& command) override {
    Answer(command,
           [](PlayerController& seat, IHint& hint) { seat.Send<BidAction>(BidInput{hint.SuggestBid(seat.Seat())}); });
  }
  void OnCommand(const PlayStartCommand& command) override {
    Answer(command, [](PlayerController& seat, IHint& hint) {
      seat.Send<PlayAction>(PlayInput{hint.SuggestCard(seat.Seat())});
    });
  }

 private:
  // Both commands share this path; only the answer differs. The weak pointer keeps a waiting task
  // from prolonging the game's life, and the seat is touched only once the lock has succeeded.
  template <class TCommand, class TAnswer>
  void Answer(const TCommand& command, TAnswer answer) {
    base::Context::Current().Post([game = std::weak_ptr(GetGame()), seat = command.controller, answer] {
      if (auto running = game.lock()) answer(*seat, HintOf(*running));
    });
  }
};

}  // namespace

// The seat asks whatever hint the game has, not necessarily FirstChoiceHint.
std::shared_ptr<PlayerController> NoGameServices::MakeComputerSeat(std::int32_t seat, Game& game) {
  return std::make_shared<HintedSeat>(seat, game);
}

std::shared_ptr<IHint> NoGameServices::MakeHint(Game& game) { return std::make_shared<FirstChoiceHint>(game); }

}  // namespace game
