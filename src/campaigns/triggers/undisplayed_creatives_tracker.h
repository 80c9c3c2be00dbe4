#pragma once
#include <utility>

#include "base/task.h"
#include "campaigns/client_part.h"
#include "campaigns/data_cache.h"
#include "campaigns/records/creative.h"

namespace campaigns {

class ITriggersFacade;

// Tells the service of creatives that came in an earlier run and that nobody ever showed.
class UndisplayedCreativesTracker final : public ClientPart {
 public:
  UndisplayedCreativesTracker(const base::Kept& client, ILiveOpsLogger& logger, ITriggersFacade& triggersFacade,
                              IDataCache<CreativesCache>& dataCache, base::Task<> init)
      : ClientPart(client),
        logger_(logger),
        triggersFacade_(triggersFacade),
        dataCache_(dataCache),
        init_(std::move(init)) {}

  // Once a start.
  base::Task<> TrackUndisplayedCreatives();

 private:
  ILiveOpsLogger& logger_;
  ITriggersFacade& triggersFacade_;
  IDataCache<CreativesCache>& dataCache_;
  base::Task<> init_;  // that of LiveOps::Init
};

}  // namespace campaigns
