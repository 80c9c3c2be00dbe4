/*
 * Checks that the three parts of the xp record are there. No check stops the next, so one pass
 * reports everything that is missing.
 */
#include "game/app/xp_config.h"

namespace game {

void XpConfig::Validate(foundation::ValidationResult& result) const {
  if (!levelConfigs) result.AddError("LevelConfigs is null");
  if (!classicGameRewardTwoHundredFifty) result.AddError("ClassicGameRewardTwoHundredFifty is null");
  if (!classicGameRewardFiveHundred) result.AddError("ClassicGameRewardFiveHundred is null");
}

}  // namespace game
