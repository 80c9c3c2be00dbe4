/*
 * Takes the price for the look at the cards at the first action of a game and notes it in the
 * game's model, where later actions find it and cost nothing. The manager keeps its own mark in
 * the save.
 */
#include "meta/power_ups/played_cards.h"

namespace meta {
namespace {

constexpr auto playedCardsKey = "played_cards_powerup";

}  // namespace

PlayedCardsConfigManager::PlayedCardsConfigManager(Source& configSource, PowerUpServices services, game::ISave& save)
    : PowerUpConfigManager(configSource, {ItemTypes::PlayedCards, services}),
      save_(save),
      state_(save.Get<PlayedCardsState>(playedCardsKey)) {}

void PlayedCardsConfigManager::MarkFtueAsShown() {
  state_.ftueSeen = true;
  save_.Set(playedCardsKey, state_);
}

void PlayedCardsFeature::Register(const game::Config&, game::Game& game) {
  game_ = &game;
  addOn_ = std::make_shared<PlayedCardsAddOn>(manager_, game);
  game.rules.Register(addOn_);
  game.Register(std::make_shared<game::PlayedCardsAction>(game));
  game.actions.RegisterHandler<game::PlayedCardsAction>(*this);
}

void PlayedCardsFeature::Handle(const game::PlayedCardsActionResult&) {
  if (addOn_->IsPaid()) return;
  // When use is unlimited nothing is withdrawn, yet the game is marked as used all the same.
  manager_.Items().Spend(addOn_->Unlimited());
  game::GameModel(*game_->model).SetPlayedCardsUsed(true);
}

}  // namespace meta
