/*
 * Waits for the initialization, then sends a dismissed trigger for each creative the cache still
 * holds and puts an empty list in its place.
 */
#include "campaigns/triggers/undisplayed_creatives_tracker.h"

#include "campaigns/triggers/triggers.h"
#include "campaigns/triggers/triggers_facade.h"

namespace campaigns {

base::Task<> UndisplayedCreativesTracker::TrackUndisplayedCreatives() {
  co_await init_;
  const auto undisplayed = dataCache_.LoadData();
  if (!IsAlive() || !undisplayed) co_return;
  for (const auto& creative : undisplayed->creatives) {
    logger_.Log("[QLXLiveOps][UndisplayedCreativesTracker] Track undisplayed creative " + std::to_string(creative.id) +
                ".");
    triggersFacade_.SendTrigger(CreativeDismissedTrigger(creative.id));
  }
  // Without this the next run would send the same triggers again.
  dataCache_.CacheData(CreativesCache());
}

}  // namespace campaigns
