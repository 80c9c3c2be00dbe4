/*
 * Keeps finished creatives until they are closed, and finds them again by address. The plain
 * container holds them in one list and announces each arrival. The piggy bank container deals
 * arrivals out to the requested pairs in the order of the requests, counting a null as an arrival,
 * and completes a pair's task with the second one.
 */
#include "campaigns/creatives/creative_container.h"

#include <algorithm>
#include <utility>

namespace campaigns {

namespace {

void Remove(const Creative& creative, std::vector<CreativePtr>& creatives) {
  std::erase_if(creatives, [&](const CreativePtr& each) { return each.get() == &creative; });
}

bool IsThere(const CreativePtr& creative) { return creative != nullptr; }

}  // namespace

void CreativeContainer::EnqueueCreative(CreativePtr creative) {
  // Stored before the event, so that a listener already finds it in Creatives().
  creatives_.push_back(creative);
  creativeReceived(creative);
}

void CreativeContainer::ReleaseCreative(const Creative& creative) { Remove(creative, creatives_); }

std::vector<CreativePtr> PiggyBankCreativeContainer::Creatives() const {
  std::vector<CreativePtr> all;
  for (const auto& pair : pairs_) std::ranges::copy_if(pair.creatives, std::back_inserter(all), IsThere);
  return all;
}

void PiggyBankCreativeContainer::EnqueueCreative(CreativePtr creative) {
  const auto open = std::ranges::find_if(pairs_, [](const Expected& pair) { return !pair.whole.IsCompleted(); });
  // With no pair waiting, the creative is dropped here.
  if (open == pairs_.end()) return;
  open->creatives.push_back(std::move(creative));
  if (--open->missing > 0) return;
  // Two nulls become an empty pair; a single null stays, so the waiter gets two entries, one of
  // them null.
  if (std::ranges::none_of(open->creatives, IsThere)) open->creatives.clear();
  open->whole.Set(open->creatives);
  if (open->creatives.empty()) pairs_.erase(open);
}

void PiggyBankCreativeContainer::ReleaseCreative(const Creative& creative) {
  for (auto& pair : pairs_) Remove(creative, pair.creatives);
  // A pair that is still waiting stays even if it holds no creative yet, as its task must still be
  // completed.
  std::erase_if(pairs_, [](const Expected& pair) {
    return pair.whole.IsCompleted() && std::ranges::none_of(pair.creatives, IsThere);
  });
}

}  // namespace campaigns
