#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>

#include "analytics/i_analytics_components.h"
#include "base/record.h"
#include "foundation/i_app_info_provider.h"
#include "foundation/i_data_source.h"
#include "foundation/i_date_time_provider.h"

namespace ads {

// Members of the remote settings themselves, not of a section.
struct TimeFrameConfig {
  std::int32_t timeFrameInHours = 0;
  static constexpr base::Named names[] = {{"timeFrameInHours", "client_ad_revenue_timeframe"}};
};
BOOST_DESCRIBE_STRUCT(TimeFrameConfig, (), (timeFrameInHours))

// Whether the first hours of this install are over.
class TimeFrameChecker {
 public:
  TimeFrameChecker(const foundation::IDateTimeProvider& dateTimeProvider,
                   const foundation::IAppInfoProvider& appInfoProvider,
                   foundation::IDataSource<TimeFrameConfig>& config)
      : dateTimeProvider_(dateTimeProvider), appInfoProvider_(appInfoProvider), config_(config) {}

  bool IsTimeFrameEnded() const {
    const auto age = dateTimeProvider_.UtcNow() - appInfoProvider_.InstallDate();
    return age.TotalHours() > config_.Load().result.timeFrameInHours;
  }

 private:
  const foundation::IDateTimeProvider& dateTimeProvider_;
  const foundation::IAppInfoProvider& appInfoProvider_;
  foundation::IDataSource<TimeFrameConfig>& config_;
};

// Keeps events that only concern the first hours from everybody later.
class TimeFramedEventsPreprocessor : public analytics::IAnalyticsPreprocessor {
 public:
  explicit TimeFramedEventsPreprocessor(const TimeFrameChecker& timeFrame) : timeFrame_(timeFrame) {}
  void ProcessEvent(analytics::AnalyticsEvent& event) override;

 private:
  const TimeFrameChecker& timeFrame_;
};

}  // namespace ads
