#pragma once
#include <memory>

#include "bots/game/hint.h"
#include "game/flow/view_commands.h"
#include "game/kernel/input.h"

namespace bots {

// Sits in for a person: asked for a bid or a card, it thinks on a worker thread and acts on a later frame. It adds no
// pause of its own; the table shows the moves at its own pace.
class BotPlayerController : public game::PlayerController,
                            public game::IInputCommandHandler<game::BidStartCommand>,
                            public game::IInputCommandHandler<game::PlayStartCommand> {
 public:
  BotPlayerController(std::int32_t seat, game::Game& game, foundation::ILogger* mistakes = nullptr)
      : PlayerController(seat, game), mistakes_(mistakes) {}

  void OnCommand(const game::BidStartCommand& command) override;
  void OnCommand(const game::PlayStartCommand& command) override;

 private:
  // The seat stays until its answer has come; its game need not.
  template <class TAction, class TInput, class TAnswer>
  static base::Task<> Act(std::shared_ptr<BotPlayerController> self, base::Task<TAnswer> thought);
  template <class TCommand>
  std::shared_ptr<BotPlayerController> IfAsked(const TCommand& command);
  std::shared_ptr<game::Round> CurrentRound() const;

  foundation::ILogger* mistakes_;
};

}  // namespace bots
