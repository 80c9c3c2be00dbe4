/*
 * Keeps a saved list of creatives in step with what is shown: a creative is added on arrival and
 * taken off once displayed.
 */
#include "campaigns/creatives/cache_creatives_container_proxy.h"

#include <algorithm>

namespace campaigns {

void CacheCreativesContainerProxy::EnqueueCreative(CreativePtr creative) {
  const auto& model = creative->Model();
  auto undisplayed = dataCache_.LoadData().value_or(CreativesCache());
  undisplayed.creatives.push_back(model);
  dataCache_.CacheData(undisplayed);
  // Subscribed before the creative is handed on, because the move below empties the pointer and
  // the container could display it at once.
  creative->displayed.SubscribeOnce([this, id = model.id] { OnDisplayed(id); });
  creativeContainer_.EnqueueCreative(std::move(creative));
}

void CacheCreativesContainerProxy::OnDisplayed(std::int32_t creativeId) {
  auto undisplayed = dataCache_.LoadData().value_or(CreativesCache());
  auto& creatives = undisplayed.creatives;
  const auto shown = std::ranges::find(creatives, creativeId, &CreativeModel::id);
  if (shown == creatives.end()) return;
  creatives.erase(shown);
  dataCache_.CacheData(undisplayed);
}

}  // namespace campaigns
