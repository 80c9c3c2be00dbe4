/*
 * Reports the missing required parts of an XpConfig, one error each, without stopping at the
 * first.
 */
#include "meta/progress/xp_config.h"

namespace meta {

void XpConfig::Validate(foundation::ValidationResult& result) const {
  if (!levelConfigs) result.AddError("LevelConfigs is null");
  if (!classicGameRewardTwoHundredFifty) result.AddError("ClassicGameRewardTwoHundredFifty is null");
  if (!classicGameRewardFiveHundred) result.AddError("ClassicGameRewardFiveHundred is null");
}

}  // namespace meta
