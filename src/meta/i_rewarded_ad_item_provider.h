#pragma once
#include "ads/i_ad_manager.h"
#include "base/task.h"

namespace meta {

// Lets the player earn one kind of item by watching an advertisement. Ask the inventory afterwards.
class IRewardedAdItemProvider {
 public:
  virtual ~IRewardedAdItemProvider() = default;
  virtual bool HasCachedRewardedVideo() const = 0;
  // Ends with the ad. A second request meanwhile ends at once, without ad or item.
  virtual base::Task<ads::AdShowResult> RequestRewardedItem() = 0;
};

}  // namespace meta
