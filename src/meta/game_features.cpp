/*
 * Connects the player's managers with the games of a factory. One overload registers a maker for
 * each place, which builds the feature from the managers when it is called; the other copies what
 * is enabled into the switches that new games go by.
 */
#include "meta/game_features.h"

#include <memory>

#include "meta/power_ups/hint_features.h"
#include "meta/progress/statistics.h"

namespace meta {

void GameFeatures::AddTo(game::GameFactory& factory) const {
  using Place = game::FeaturePlace;
  auto set = [&](Place place, auto make) {
    // The maker holds a copy of this struct, and the copy consists of references only. So the
    // GameFeatures itself may go away, but the save and the managers may not. Each call makes a
    // new feature.
    factory.SetFeature(place, [features = *this, make]() -> std::shared_ptr<game::IFeature> { return make(features); });
  };
  set(Place::GameStat, [](auto& with) { return std::make_shared<GameStatFeature>(with.statistics); });
  set(Place::ReplayRound, [](auto& with) { return std::make_shared<ReplayRoundPowerupFeature>(with.replayRound); });
  set(Place::ChangeHand,
      [](auto& with) { return std::make_shared<ChangeHandPowerUpFeature>(with.changeHand, with.save); });
  set(Place::BidHint, [](auto& with) {
    return std::make_shared<BidHintFeature>(with.hints.BidHintItems(), with.hints.BidHintPowerUpConfig());
  });
  set(Place::TrickHint, [](auto& with) {
    return std::make_shared<TrickHintFeature>(with.hints.TrickHintItems(), with.hints.TrickHintPowerUpConfig());
  });
  set(Place::Xp, [](auto& with) { return std::make_shared<XpFeature>(with.experience, with.inventory); });
  set(Place::LevelUp, [](auto& with) { return std::make_shared<LevelUpFeature>(with.userAttributes); });
  set(Place::PlayedCards, [](auto& with) { return std::make_shared<PlayedCardsFeature>(with.playedCards); });
  set(Place::AchievementTracker,
      [](auto& with) { return std::make_shared<AchievementTrackerFeature>(with.achievements); });
}

// The values are read once, at the call: settings that change later reach the switches only
// through another call.
void GameFeatures::AddTo(game::FeatureSwitches& switches) const {
  switches.bidHint = hints.BidHintPowerUpConfig().enabled;
  switches.trickHint = hints.TrickHintPowerUpConfig().enabled;
  switches.xp = experience.Enabled();
  switches.avatars = avatars.Enabled();
  switches.replayRound = replayRound.Enabled();
  switches.playedCards = playedCards.Enabled();
  switches.changeHand = changeHand.Enabled();
}

}  // namespace meta
