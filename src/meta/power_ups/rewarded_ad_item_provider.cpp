/*
 * Shows a rewarded ad and gives the item through a callback, one request at a time. The item is
 * also given when no ad could be shown.
 */
#include "meta/power_ups/rewarded_ad_item_provider.h"

#include <utility>

#include "ui/sounds.h"

namespace meta {

RewardedAdItemProvider::RewardedAdItemProvider(ads::IAdManager& adManager, std::string_view itemType,
                                               ItemReceived onItemReceivedAction, std::string rewardedPlacement)
    : adManager_(adManager),
      itemType_(itemType),
      onItemReceivedAction_(std::move(onItemReceivedAction)),
      rewardedPlacement_(std::move(rewardedPlacement)) {}

base::Task<ads::AdShowResult> RewardedAdItemProvider::RequestRewardedItem() {
  // A second call during a running request gets an empty result at once, so it neither starts
  // another ad nor gives a second item.
  if (request_ && !request_->IsCompleted()) return base::Task<ads::AdShowResult>::FromResult({});
  return request_.emplace(Request());
}

base::Task<ads::AdShowResult> RewardedAdItemProvider::Request() {
  auto result = adManager_.ShowRewardedVideo(rewardedPlacement_);
  // Nobody goes without for the lack of an ad.
  if (!result.wasShown || co_await result.task) {
    onItemReceivedAction_(itemType_);
    ui::PlaySound("hint_received");
  }
  co_return result;
}

}  // namespace meta
