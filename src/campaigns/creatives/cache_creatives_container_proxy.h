#pragma once
#include "campaigns/creatives/creative_container.h"
#include "campaigns/data_cache.h"

namespace campaigns {

// Writes down what has come and wasn't shown yet, so that the next run can tell of it.
class CacheCreativesContainerProxy final : public ICreativeContainer {
 public:
  CacheCreativesContainerProxy(ICreativeContainer& creativeContainer, IDataCache<CreativesCache>& dataCache)
      : creativeContainer_(creativeContainer), dataCache_(dataCache) {}

  std::vector<CreativePtr> Creatives() const override { return creativeContainer_.Creatives(); }
  void EnqueueCreative(CreativePtr creative) override;
  void ReleaseCreative(const Creative& creative) override { creativeContainer_.ReleaseCreative(creative); }
  void LeaveOut(const CreativeModel& model) override { creativeContainer_.LeaveOut(model); }

 private:
  void OnDisplayed(std::int32_t creativeId);

  ICreativeContainer& creativeContainer_;
  IDataCache<CreativesCache>& dataCache_;
};

}  // namespace campaigns
