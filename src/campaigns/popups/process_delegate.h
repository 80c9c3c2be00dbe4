#pragma once
#include <string>

#include "base/decimal.h"
#include "base/task.h"
#include "campaigns/records/shop.h"

namespace campaigns {

// What the phone's store says of a product. Without a price it isn't for sale.
struct LiveOpsStoreProductMetadata {
  std::string localizedPriceString;
  base::Decimal localizedPrice;
  std::string isoCurrencyCode;
};

// What popups ask of the app around them.
class ILiveOpsProcessDelegate {
 public:
  virtual ~ILiveOpsProcessDelegate() = default;
  virtual bool HasCachedRewardedVideo() = 0;
  // True once the player has it.
  virtual base::Task<bool> MakePurchase(ShopItem item) = 0;
  virtual LiveOpsStoreProductMetadata GetStoreProductMetadata(const std::string& storeProductId) = 0;
  virtual std::string GetTranslation(const std::string& key) = 0;
};

}  // namespace campaigns
