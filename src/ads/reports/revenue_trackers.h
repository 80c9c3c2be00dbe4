#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "analytics/i_analytics_components.h"
#include "base/decimal.h"
#include "base/record.h"
#include "engine/i_preferences.h"
#include "foundation/i_data_source.h"

// Who hears the impressions of ads go by and tells the world what they earned.
namespace ads {

struct AdImpression {
  std::string mediation;
  std::string network;
  std::string adUnit;
  std::string format;     // "banner", "interstitial" or "rewardedVideo"
  base::Decimal revenue;  // 0 if nobody knows

  // Nothing for events of any other kind.
  static std::optional<AdImpression> In(const analytics::AnalyticsEvent& event);
};

// Repeats every impression in the words of one partner.
class FirebaseRevenueTracker : public analytics::IAnalyticsPostprocessor {
 public:
  void ProcessEvent(analytics::AnalyticsEvent& event, analytics::IAnalytics& analytics) override;
};

// Members of the remote settings themselves, not of a section.
struct RevenueThresholdConfig {
  base::Decimal threshold;
  std::vector<base::Decimal> thresholdSteps;
  static constexpr base::Named names[] = {{"threshold", "client_ad_revenue_threshold"},
                                          {"thresholdSteps", "ccrtcumulative_thresholds"}};
};
BOOST_DESCRIBE_STRUCT(RevenueThresholdConfig, (), (threshold, thresholdSteps))

// What this install has earned.
struct RevenueThresholdData {
  static constexpr const char* Path = "AdsEvents/RevenueThresholdData.json";

  bool isEventLogged = false;
  base::Decimal cumulativeRevenue;
  std::optional<std::vector<base::Decimal>> thresholdSteps;  // those in force since the first was passed
  std::int32_t reachedThresholdsCount = 0;

  // Of an install without a file, which may come from a version that kept these numbers elsewhere.
  static RevenueThresholdData DefaultData(const engine::IPreferences& preferences);
};
BOOST_DESCRIBE_STRUCT(RevenueThresholdData, (),
                      (isEventLogged, cumulativeRevenue, thresholdSteps, reachedThresholdsCount))

// Adds up what the ads earn. Tells once that a threshold was reached, and again at every step of a staircase whose last
// step repeats for ever.
class RevenueThresholdTracker : public analytics::IAnalyticsPostprocessor {
 public:
  RevenueThresholdTracker(foundation::IDataSource<RevenueThresholdConfig>& config,
                          foundation::IMutableDataSource<RevenueThresholdData>& dataSource)
      : config_(config), dataSource_(dataSource) {}
  void ProcessEvent(analytics::AnalyticsEvent& event, analytics::IAnalytics& analytics) override;

 private:
  void CheckThreshold(const RevenueThresholdConfig& config, analytics::IAnalytics& analytics);
  void CheckNextStep(const RevenueThresholdConfig& config, const AdImpression& impression,
                     analytics::IAnalytics& analytics);
  void Save() { dataSource_.Save(*data_); }

  foundation::IDataSource<RevenueThresholdConfig>& config_;
  foundation::IMutableDataSource<RevenueThresholdData>& dataSource_;
  std::optional<RevenueThresholdData> data_;  // loaded at the first impression
};

}  // namespace ads
