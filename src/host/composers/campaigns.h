// What the live-ops service hears of the player, and what it has for them.
#pragma once
#include <memory>

#include "ads/i_ad_manager.h"
#include "campaigns/velmor_live_ops.h"
#include "host/composers/composer.h"

namespace host {

struct VelmorLiveOpsComposer {
  VelmorLiveOpsComposer(const foundation::IAppInfoProvider& appInfo, const ads::IAdManager& adManager,
                        foundation::ILoggerFactory& loggerFactory);
  ~VelmorLiveOpsComposer() { liveOps->Destroy(); }
  void Initialize() { Start(velmorLiveOps); }

  std::shared_ptr<campaigns::LiveOps> liveOps;
  campaigns::VelmorLiveOps velmorLiveOps;
};

}  // namespace host
