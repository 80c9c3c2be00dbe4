/*
 * Hands the factory a maker for each of the features that track games, so that the features
 * themselves are built only when a maker is run.
 */
#include "analytics/tracking/game_tracking.h"

namespace analytics {

void GameTracking::AddTo(game::GameFactory& factory) const {
  using Place = game::FeaturePlace;
  // The maker holds its own copy of the services, not this object, but what they refer to must
  // outlive the factory.
  factory.SetFeature(Place::GameplayTracking,
                     [services = games] { return std::make_shared<GameplayTrackingFeature>(services); });
  factory.SetFeature(Place::Pause, [] { return std::make_shared<PauseFeature>(); });
  factory.SetFeature(Place::AppsflyerEventsTracking, [services = games] {
    return std::make_shared<AppsflyerEventsTrackingFeature>(services.analytics, services.statistics);
  });
  factory.SetFeature(Place::BidTutorialAnalytics,
                     [services = funnel] { return std::make_shared<BidTutorialAnalyticsFeature>(services); });
  factory.SetFeature(Place::AppFunctionalityTracking,
                     [services = funnel] { return std::make_shared<AppFunctionalityTrackingFeature>(services); });
}

}  // namespace analytics
