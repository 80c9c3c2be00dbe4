#pragma once
#include "analytics/tracking/funnel_features.h"
#include "analytics/tracking/gameplay_tracking_feature.h"
#include "game/app/game_factory.h"

namespace analytics {

// Brings all that tells of games into those of a factory.
struct GameTracking {
  TrackingServices games;
  FunnelServices funnel;

  void AddTo(game::GameFactory& factory) const;
};

}  // namespace analytics
