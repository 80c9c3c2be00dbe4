/*
 * Answers the bid and play commands meant for this seat: it takes a hint from the game as it
 * stands, starts the thinking, and leaves a detached coroutine to send the answer. That coroutine
 * owns the controller meanwhile, and drops an answer whose round is no longer current.
 */
#include "bots/game/bot_player_controller.h"

#include "game/flow/game_actions.h"
#include "game/rules/core_add_on.h"

namespace bots {

template <class TAction, class TInput, class TAnswer>
base::Task<> BotPlayerController::Act(std::shared_ptr<BotPlayerController> self, base::Task<TAnswer> thought) {
  // Holding the old round keeps its address taken, so a new round can't pass for it.
  const auto round = self->CurrentRound();
  const TAnswer answer = co_await thought;
  // New cards may have been dealt meanwhile.
  if (self->CurrentRound() == round) self->Send<TAction>(TInput{answer});
}

template <class TCommand>
std::shared_ptr<BotPlayerController> BotPlayerController::IfAsked(const TCommand& command) {
  // Gives the coroutine an owning pointer, or null when another controller is asked.
  return command.controller.get() == this ? std::static_pointer_cast<BotPlayerController>(command.controller) : nullptr;
}

std::shared_ptr<game::Round> BotPlayerController::CurrentRound() const {
  const auto game = GetGame();
  return game ? CoreOf(*game).GetCurrentRound() : nullptr;
}

void BotPlayerController::OnCommand(const game::BidStartCommand& command) {
  if (auto self = IfAsked(command)) {
    const auto hint = Hint::At(Seat(), *GetGame(), mistakes_);
    base::Detach(Act<game::BidAction, game::BidInput>(std::move(self), hint.ThinkOfBid(Seat())));
  }
}

void BotPlayerController::OnCommand(const game::PlayStartCommand& command) {
  if (auto self = IfAsked(command)) {
    const auto hint = Hint::At(Seat(), *GetGame(), mistakes_);
    base::Detach(Act<game::PlayAction, game::PlayInput>(std::move(self), hint.ThinkOfCard(Seat())));
  }
}

}  // namespace bots
