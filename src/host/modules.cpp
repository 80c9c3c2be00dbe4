#include "host/modules.h"

namespace host {

meta::GameFeatures Modules::GameFeatures() const {
  return {save.save,
          events,
          liveOps.userAttributes,
          inventory.inventory,
          statistics.statistics,
          xp.manager,
          achievement.manager,
          avatars.manager,
          hint.manager,
          changeHand.manager,
          replayRound.manager,
          playedCards.manager};
}

}  // namespace host
