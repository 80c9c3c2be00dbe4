#include "meta/power_ups/earn_power_up.h"

#include "meta/online.h"

namespace meta {

base::Task<bool> EarnPowerUp(std::shared_ptr<const IPowerUp> powerUp, IRewardedAdItemProvider& provider,
                             engine::Ref<ui::PowerupTooltipController> tooltip) {
  if (powerUp->ValidateCanUse()) co_return true;
  if (tooltip && !IsOnline()) {
    tooltip->ShowConnectionLost();
    co_return false;
  }
  if (tooltip && !provider.HasCachedRewardedVideo()) {
    tooltip->ShowNoAdAvailable();
    co_return false;
  }
  co_await provider.RequestRewardedItem();
  co_return powerUp->ValidateCanUse();
}

}  // namespace meta
