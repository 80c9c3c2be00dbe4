#pragma once
#include <cstdint>

#include "base/random.h"
#include "base/task.h"
#include "bots/game/state_convert_helper.h"
#include "foundation/i_logger.h"
#include "game/app/game_config.h"
#include "game/hint_config.h"
#include "game/model/round.h"

namespace bots {

// What a computer player would do at a seat, with the mistakes that `config` allows. Computer seats and the player's
// hints ask the same way. There is always an answer: should thinking fail, it is the first legal card or the lowest
// bid, and the error goes to the console.
class Hint {
 public:
  // Intended mistakes go to `mistakes`, if anybody wants to know.
  Hint(const game::HintConfig& config, const game::Game& game, foundation::ILogger* mistakes = nullptr)
      : config_(config), game_(game), mistakes_(mistakes) {}

  // Draws its luck from there, and not from the source of all others.
  Hint WithLuck(base::Random& luck) const {
    auto hint = *this;
    hint.luck_ = &luck;
    return hint;
  }

  // As the game's configuration stands now. It may change: ask anew for each question.
  static Hint At(std::int32_t seat, const game::Game& game, foundation::ILogger* mistakes = nullptr);

  static SpadesOptions GetOptions(const game::GameConfig& config);

  game::Bid SuggestBid(std::int32_t seat) const;
  game::Card SuggestCard(std::int32_t seat) const;

  // The same on a worker thread. The game is read before these return, and not again.
  base::Task<game::Bid> ThinkOfBid(std::int32_t seat) const;
  base::Task<game::Card> ThinkOfCard(std::int32_t seat) const;

 private:
  game::HintConfig config_;
  const game::Game& game_;
  foundation::ILogger* mistakes_;
  base::Random* luck_ = nullptr;
};

}  // namespace bots
