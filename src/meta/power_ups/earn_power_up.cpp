/*
 * Answers at once when the power-up can be used already or the tooltip can say why no ad will run;
 * otherwise requests an ad and repeats the check after it.
 */
#include "meta/power_ups/earn_power_up.h"

#include "meta/online.h"

namespace meta {

namespace {

base::Task<bool> CanUseAfter(base::Task<ads::AdShowResult> advertisement, std::shared_ptr<const IPowerUp> powerUp) {
  co_await advertisement;
  // The ad's result is not looked at, so an item granted without a full view counts too.
  co_return powerUp->ValidateCanUse();
}

}  // namespace

base::Task<bool> EarnPowerUp(std::shared_ptr<const IPowerUp> powerUp, IRewardedAdItemProvider& provider,
                             engine::Ref<ui::PowerupTooltipController> tooltip) {
  if (powerUp->ValidateCanUse()) return base::Task<bool>::FromResult(true);
  if (tooltip && !IsOnline()) {
    tooltip->ShowConnectionLost();
    return base::Task<bool>::FromResult(false);
  }
  if (tooltip && !provider.HasCachedRewardedVideo()) {
    tooltip->ShowNoAdAvailable();
    return base::Task<bool>::FromResult(false);
  }
  return CanUseAfter(provider.RequestRewardedItem(), std::move(powerUp));
}

}  // namespace meta
