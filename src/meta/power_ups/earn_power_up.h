#pragma once
#include <memory>

#include "meta/i_power_ups.h"
#include "meta/i_rewarded_ad_item_provider.h"
#include "ui/widgets/tooltip_controller.h"

namespace meta {

// Whether the player has a power-up, if need be once an advertisement has earned it. The tooltip, if there is one, says
// why none comes; without it the player gets the item for nothing.
base::Task<bool> EarnPowerUp(std::shared_ptr<const IPowerUp> powerUp, IRewardedAdItemProvider& provider,
                             engine::Ref<ui::PowerupTooltipController> tooltip = {});

}  // namespace meta
