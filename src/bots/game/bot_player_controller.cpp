#include "bots/game/bot_player_controller.h"

#include "game/flow/game_actions.h"

namespace bots {
namespace {

// The seat stays until its answer has come; its game need not.
base::Task<> Bid(std::shared_ptr<game::PlayerController> seat, base::Task<game::Bid> thought) {
  const game::Bid bid = co_await thought;
  seat->Send<game::BidAction>(game::BidInput{bid});
}

base::Task<> Play(std::shared_ptr<game::PlayerController> seat, base::Task<game::Card> thought) {
  const game::Card card = co_await thought;
  seat->Send<game::PlayAction>(game::PlayInput{card});
}

}  // namespace

void BotPlayerController::OnCommand(const game::BidStartCommand& command) {
  if (command.controller.get() != this) return;
  base::Detach(Bid(command.controller, Hint(config_, *GetGame(), mistakes_).ThinkOfBid(Seat())));
}

void BotPlayerController::OnCommand(const game::PlayStartCommand& command) {
  if (command.controller.get() != this) return;
  base::Detach(Play(command.controller, Hint(config_, *GetGame(), mistakes_).ThinkOfCard(Seat())));
}

}  // namespace bots
