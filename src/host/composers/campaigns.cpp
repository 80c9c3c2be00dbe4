/*
 * Sets up the live-ops client from the app's environment and id, with a delegate that gets the ad
 * manager and a logger. velmorLiveOps is made from that client, so liveOps has to stay declared
 * before it.
 */
#include "host/composers/campaigns.h"

#include "campaigns/live_ops_process_delegate.h"

namespace host {

VelmorLiveOpsComposer::VelmorLiveOpsComposer(const foundation::IAppInfoProvider& appInfo,
                                             const ads::IAdManager& adManager,
                                             foundation::ILoggerFactory& loggerFactory)
    : liveOps(std::make_shared<campaigns::LiveOps>(campaigns::LiveOps::Setup{
          .environment = campaigns::LiveOpsEnvironment(appInfo.Environment()),
          .appId = appInfo.AppId(),
          .processDelegate =
              std::make_shared<campaigns::LiveOpsProcessDelegate>(adManager, loggerFactory.GetLogger())})),
      velmorLiveOps(liveOps, appInfo) {}

}  // namespace host
