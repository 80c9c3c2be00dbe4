/*
 * Registers an add-on that takes South's bid from the hint, to be shown while the configuration
 * has the tutorial on and the player hasn't completed it.
 */
#include "game/flow/bid_tutorial.h"

#include <memory>

#include "game/app/game_config.h"

namespace game {

bool BidTutorialAddOn::ShouldShow() const {
  return GameConfig(game_.config).IsOn(GameConfig::BidTutorialKey) && !appData_.BidTutorialCompleted();
}

Bid BidTutorialAddOn::GetRecommendedBid() const { return HintOf(game_).SuggestBid(Players::SouthSeat); }

void BidTutorialFeature::Register(const Config&, Game& game) {
  game.actions.RegisterHandler<StartTrickAction>(*this);
  game.rules.Register(std::make_shared<BidTutorialAddOn>(game, appData_));
}

}  // namespace game
