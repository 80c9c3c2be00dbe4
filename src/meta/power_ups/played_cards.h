/*
 * Ties the settings, the saved mark and the price of this power-up together. The manager outlives
 * the games and holds the first two; for each game the feature builds an add-on over it, which
 * answers from the manager's current settings and the game's model. Register has to run before
 * Handle, which uses what it set up.
 */
#pragma once
#include <boost/describe/class.hpp>
#include <memory>

#include "game/flow/game_actions.h"
#include "game/i_save.h"
#include "meta/power_ups/power_up.h"

// A look at the cards that are still out, paid for once per game.
namespace meta {

struct PlayedCardsPowerupConfig : IPowerUpConfig {};
BOOST_DESCRIBE_STRUCT(PlayedCardsPowerupConfig, (IPowerUpConfig), ())

struct PlayedCardsState {
  bool ftueSeen = false;

  static constexpr base::Named names[] = {{"ftueSeen", "FtueSeen"}};
};
BOOST_DESCRIBE_STRUCT(PlayedCardsState, (), (ftueSeen))

class PlayedCardsConfigManager : public PowerUpConfigManager<PlayedCardsPowerupConfig> {
 public:
  PlayedCardsConfigManager(Source& configSource, PowerUpServices services, game::ISave& save);

  // False until the first settings arrive, because the default ones are not enabled.
  bool ShouldShowFtue() const { return Enabled() && !state_.ftueSeen; }
  void MarkFtueAsShown();

 private:
  game::ISave& save_;
  // Read from the save once, at construction; later changes are made here and then written back
  // whole.
  PlayedCardsState state_;
};

// Follows the settings also during a game.
class PlayedCardsAddOn : public PowerUpAddOn<IPlayedCards> {
 public:
  PlayedCardsAddOn(PlayedCardsConfigManager& manager, const game::Game& game)
      : PowerUpAddOn(manager.Items()), manager_(manager), game_(game) {}

  // Once the game is paid for this is false, and so the inherited ItemsCount() gives 0 whatever
  // the inventory holds.
  bool AdEnabled() const override { return !IsPaid() && PowerUpAddOn::AdEnabled(); }
  bool ShouldShowFtue() const override { return manager_.ShouldShowFtue(); }
  void MarkFtueAsShown() override { manager_.MarkFtueAsShown(); }

  bool IsPaid() const { return game::GameModel(*game_.model).PlayedCardsUsed(); }

 private:
  // Asks the manager on each call, since a copy would hold the settings still for the whole game.
  const IPowerUpConfig& Config() const override { return manager_.Config(); }

  PlayedCardsConfigManager& manager_;
  const game::Game& game_;
};

class PlayedCardsFeature : public game::IFeature, public game::IActionHandler<game::PlayedCardsActionResult> {
 public:
  explicit PlayedCardsFeature(PlayedCardsConfigManager& manager) : manager_(manager) {}

  void Register(const game::Config& config, game::Game& game) override;
  void Handle(const game::PlayedCardsActionResult& result) override;

 private:
  PlayedCardsConfigManager& manager_;
  game::Game* game_ = nullptr;
  std::shared_ptr<PlayedCardsAddOn> addOn_;
};

}  // namespace meta
