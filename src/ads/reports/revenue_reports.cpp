/*
 * Builds the settings, the stored revenue and the time frame checker, and enters the processors
 * that use them with analytics, by category.
 */
#include "ads/reports/revenue_reports.h"

#include "analytics/i_event_names.h"

namespace ads {

RevenueReports::RevenueReports(analytics::IAnalytics& analytics, liveops::IRemoteConfigProvider& remoteConfig,
                               const foundation::IAppInfoProvider& appInfo, const foundation::IDateTimeProvider& dates,
                               const engine::IPreferences& preferences)
    : timeFrameConfig_(remoteConfig),
      thresholdConfig_(remoteConfig),
      thresholdData_(RevenueThresholdData::Path, RevenueThresholdData::DefaultData(preferences)),
      timeFrameChecker_(dates, appInfo, timeFrameConfig_) {
  // This preprocessor, like the threshold tracker below, only refers to members of this object,
  // which therefore has to live as long as analytics may call them.
  analytics.AddPreprocessors({std::make_shared<TimeFramedEventsPreprocessor>(timeFrameChecker_)},
                             {analytics::EventCategories::TimeFramed});
  analytics.AddPostprocessors({std::make_shared<FirebaseRevenueTracker>(),
                               std::make_shared<RevenueThresholdTracker>(thresholdConfig_, thresholdData_)},
                              {analytics::EventCategories::Ads});
}

}  // namespace ads
