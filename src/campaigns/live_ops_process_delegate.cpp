/*
 * Answers every purchase with a task that already holds false, so the caller has nothing to wait
 * for.
 */
#include "campaigns/live_ops_process_delegate.h"

namespace campaigns {

base::Task<bool> LiveOpsProcessDelegate::MakePurchase(ShopItem item) {
  if (auto* log = logger_.Error()) log->Log("[LIVEOPS] MakePurchase: " + item.productId + ", NOT IMPLEMENTED!");
  return base::Task<bool>::FromResult(false);
}

}  // namespace campaigns
