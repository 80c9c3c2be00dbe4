/*
 * Makes computer seats and hints for a game and ties the adaptive difficulty to a game factory.
 * Seats and hints both think through Hint::At and report to the same mistakes logger.
 */
#include "bots/game/computer_players.h"

#include "bots/game/bot_player_controller.h"
#include "bots/game/dynamic_difficulty_adjustment_feature.h"
#include "bots/game/hint.h"

namespace bots {
namespace {

// Keeps only a reference, so the game must outlive its hint.
class GameHint : public game::IHint {
 public:
  GameHint(const game::Game& game, foundation::ILogger* mistakes) : game_(game), mistakes_(mistakes) {}

  // Reads the game anew at each call, so the advice fits the present state.
  game::Bid SuggestBid(std::int32_t seat) override { return Hint::At(seat, game_, mistakes_).SuggestBid(seat); }
  game::Card SuggestCard(std::int32_t seat) override { return Hint::At(seat, game_, mistakes_).SuggestCard(seat); }

 private:
  const game::Game& game_;
  foundation::ILogger* mistakes_;
};

}  // namespace

std::shared_ptr<game::PlayerController> ComputerPlayers::MakeComputerSeat(std::int32_t seat, game::Game& game) {
  return std::make_shared<BotPlayerController>(seat, game, mistakes_);
}

std::shared_ptr<game::IHint> ComputerPlayers::MakeHint(game::Game& game) {
  return std::make_shared<GameHint>(game, mistakes_);
}

game::IBotHintConfig AdaptiveComputerPlayers::ErrorsOf(bool hardMode) const {
  if (hardMode) return difficulty_.HardPlayersGsConfig();
  return difficulty_.NormalPlayersGsConfig();
}

void AdaptiveComputerPlayers::AddFeaturesTo(game::GameFactory& factory) const {
  // Captures the manager rather than this object; the manager must live as long as the factory may
  // call this.
  factory.SetFeature(game::FeaturePlace::DynamicDifficulty, [&difficulty = difficulty_] {
    return std::make_shared<DynamicDifficultyAdjustmentFeature>(difficulty);
  });
}

}  // namespace bots
