/*
 * Links the ad manager to a callback that gives out one type of item, and remembers the latest
 * request so that two cannot overlap.
 */
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "meta/i_rewarded_ad_item_provider.h"

namespace meta {

class RewardedAdItemProvider : public IRewardedAdItemProvider {
 public:
  using ItemReceived = std::function<void(std::string_view itemType)>;

  // The item goes to whoever gives out its kind.
  RewardedAdItemProvider(ads::IAdManager& adManager, std::string_view itemType, ItemReceived onItemReceivedAction,
                         std::string rewardedPlacement);

  bool HasCachedRewardedVideo() const override { return adManager_.HasCachedRewardedVideo(); }
  base::Task<ads::AdShowResult> RequestRewardedItem() override;

 private:
  base::Task<ads::AdShowResult> Request();

  ads::IAdManager& adManager_;
  // An own copy of the text, so the view passed to the constructor need not outlive the call.
  std::string itemType_;
  ItemReceived onItemReceivedAction_;
  std::string rewardedPlacement_;
  // Empty before the first request; a finished one stays until the next replaces it.
  std::optional<base::Task<ads::AdShowResult>> request_;  // the last one
};

}  // namespace meta
