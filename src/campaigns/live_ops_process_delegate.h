/*
 * Answers what popups ask of their host: the question for a rewarded video goes on to the ad
 * manager, while product metadata and translations come back empty.
 */
#pragma once
#include <string>

#include "ads/i_ad_manager.h"
#include "campaigns/popups/process_delegate.h"
#include "foundation/i_logger.h"

namespace campaigns {

// What campaigns can have of this game, which sells nothing for money.
class LiveOpsProcessDelegate final : public ILiveOpsProcessDelegate {
 public:
  // Both are kept by reference and must outlive this object.
  LiveOpsProcessDelegate(const ads::IAdManager& adManager, foundation::ILogger& logger)
      : adManager_(adManager), logger_(logger) {}

  bool HasCachedRewardedVideo() override { return adManager_.HasCachedRewardedVideo(); }
  base::Task<bool> MakePurchase(ShopItem item) override;
  LiveOpsStoreProductMetadata GetStoreProductMetadata(const std::string&) override { return {}; }
  std::string GetTranslation(const std::string&) override { return {}; }

 private:
  const ads::IAdManager& adManager_;
  foundation::ILogger& logger_;
};

}  // namespace campaigns
