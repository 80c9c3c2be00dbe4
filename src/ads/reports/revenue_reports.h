#pragma once
#include "ads/reports/revenue_trackers.h"
#include "ads/reports/time_frame.h"
#include "analytics/i_analytics.h"
#include "foundation/data/file_data_source.h"
#include "liveops/remote_config_data_source.h"

namespace ads {

// All who hear what ads earn, in their places among the events of the app. It is made before analytics starts.
class RevenueReports {
 public:
  RevenueReports(analytics::IAnalytics& analytics, liveops::IRemoteConfigProvider& remoteConfig,
                 const foundation::IAppInfoProvider& appInfo, const foundation::IDateTimeProvider& dates,
                 const engine::IPreferences& preferences);

  const ads::TimeFrameChecker& TimeFrameChecker() const { return timeFrameChecker_; }

 private:
  liveops::RemoteConfigDataSource<TimeFrameConfig> timeFrameConfig_;
  liveops::RemoteConfigDataSource<RevenueThresholdConfig> thresholdConfig_;
  foundation::PersistentDataSource<RevenueThresholdData> thresholdData_;
  ads::TimeFrameChecker timeFrameChecker_;
};

}  // namespace ads
