/*
 * Turns impression events into reports of revenue. AdImpression::In picks out the events that
 * count, and both trackers start from it: one repeats the impression under partner names, the
 * other adds its revenue to a stored total. That total is then held against a single threshold and
 * against a staircase of steps, whose progress is stored with it.
 */
#include "ads/reports/revenue_trackers.h"

#include <algorithm>
#include <stdexcept>

#include "analytics/attribution/appsflyer_keys.h"
#include "analytics/i_analytics.h"
#include "base/context.h"
#include "base/record_json.h"

namespace ads {

namespace {

constexpr const char* currency = "USD";

std::string FormatOf(const std::string& eventName) {
  if (eventName == "Ad_Impression_Banner") return "banner";
  if (eventName == "Ad_Impression_Interstitial") return "interstitial";
  return eventName == "Ad_Impression_Rewarded" ? "rewardedVideo" : "";
}

// Past the end the last step repeats: of the steps 1, 2, 5, index 7 gives 5. The list must not be
// empty, or size() - 1 wraps around.
const base::Decimal& StepAt(const std::vector<base::Decimal>& steps, std::int32_t index) {
  return steps[std::min<std::size_t>(index, steps.size() - 1)];
}

}  // namespace

std::optional<AdImpression> AdImpression::In(const analytics::AnalyticsEvent& event) {
  const auto format = FormatOf(event.name);
  const auto revenue = event.payload.find("revenue");
  // Revenue must be present as a Decimal; a number of another type makes the event count as no
  // impression.
  if (format.empty() || revenue == event.payload.end() || !revenue->second.As<base::Decimal>()) return std::nullopt;
  const auto text = [&](const char* key) {
    const auto found = event.payload.find(key);
    return found == event.payload.end() ? std::string() : found->second.ToText();
  };
  const auto& earned = *revenue->second.As<base::Decimal>();
  // An unknown revenue of -1 becomes 0 here, so the impression is still reported but can't lower
  // the total.
  return AdImpression{text("mediation"), text("network"), text("adunit"), format, std::max(earned, base::Decimal())};
}

void FirebaseRevenueTracker::ProcessEvent(analytics::AnalyticsEvent& event, analytics::IAnalytics& analytics) {
  const auto impression = AdImpression::In(event);
  if (!impression) return;
  for (const auto* name : {"client_ad_revenue", "client_ad_revenue_2", "client_ad_revenue_3", "client_ad_revenue_4",
                           "client_ad_revenue_5", "ad_impression"}) {
    // These names have no format in FormatOf, so the events sent here are not taken for
    // impressions again.
    analytics.SendEvent({.name = name,
                         .categories = {"FirebaseOnly", "Global"},
                         .payload = {{"ad_platform", impression->mediation},
                                     {"ad_source", impression->network},
                                     {"ad_unit_name", impression->adUnit},
                                     {"ad_format", impression->format},
                                     {"value", impression->revenue.ToDouble()},
                                     {"currency", currency}}});
  }
}

// Reads the old values one after another; if one fails, those read before it are kept, the rest
// stay at their defaults and the error is logged.
RevenueThresholdData RevenueThresholdData::DefaultData(const engine::IPreferences& preferences) {
  namespace Keys = analytics::AppsflyerKeys;
  RevenueThresholdData data;
  try {
    data.isEventLogged = preferences.GetInt(Keys::ThresholdReached) == 1;
    data.cumulativeRevenue = base::Decimal::Of(preferences.GetString(Keys::CumulativeRevenue, "0.0"));
    data.reachedThresholdsCount = preferences.GetInt(Keys::ReachedThresholdsCount);
    const auto steps = preferences.GetString(Keys::SavedRevenueThresholds);
    // Without saved steps the member stays unset, and CheckNextStep takes the steps from the
    // settings.
    if (steps.empty()) return data;
    auto reading = base::ReadText<std::vector<base::Decimal>>(steps);
    if (!reading) throw std::invalid_argument(base::TextOf(reading.problems));
    data.thresholdSteps = std::move(reading.value);
  } catch (const std::exception& error) {
    base::Context::Current().Log().Error(std::string("[QLXSDK][Ads] Can't take over the old revenue: ") + error.what());
  }
  return data;
}

void RevenueThresholdTracker::ProcessEvent(analytics::AnalyticsEvent& event, analytics::IAnalytics& analytics) {
  const auto impression = AdImpression::In(event);
  if (!impression) return;
  if (!data_) data_ = dataSource_.Load().result;
  if (impression->revenue.Sign() > 0) {
    data_->cumulativeRevenue += impression->revenue;
    // Saved before the settings are looked at: if they can't be loaded, the revenue still counts
    // and a later impression catches up on the thresholds.
    Save();
  }
  const auto config = config_.Load();
  if (config.IsError()) return;
  CheckThreshold(config.result, analytics);
  CheckNextStep(config.result, *impression, analytics);
}

void RevenueThresholdTracker::CheckThreshold(const RevenueThresholdConfig& config, analytics::IAnalytics& analytics) {
  if (data_->isEventLogged || data_->cumulativeRevenue < config.threshold) return;
  analytics.SendRevenueThresholdEvent(data_->cumulativeRevenue);
  data_->isEventLogged = true;
  Save();
}

// One step for each impression, however much it earned: the next ones catch up.
void RevenueThresholdTracker::CheckNextStep(const RevenueThresholdConfig& config, const AdImpression& impression,
                                            analytics::IAnalytics& analytics) {
  const bool areStored = data_->thresholdSteps && !data_->thresholdSteps->empty();
  // Stored steps go before those in the settings, so a change of settings doesn't move a staircase
  // already begun.
  const auto steps = areStored ? *data_->thresholdSteps : config.thresholdSteps;
  if (steps.empty()) return;
  base::Decimal next;
  // The sum of all steps up to the next one. With steps 1, 2, 5 the marks lie at 1, 3, 8, 13:
  // after three reached, 1 + 2 + 5 + 5.
  for (std::int32_t i = 0; i <= data_->reachedThresholdsCount; ++i) next += StepAt(steps, i);
  if (data_->cumulativeRevenue < next) return;

  ++data_->reachedThresholdsCount;
  data_->thresholdSteps = steps;
  Save();
  // The count has already risen, so the last value is the size of the step ahead: on passing the
  // mark at 1, it is 2.
  analytics.SendCumulativeRevenueThresholdEvent(impression.mediation, impression.network, impression.adUnit,
                                                impression.format, impression.revenue.ToDouble(), currency,
                                                StepAt(steps, data_->reachedThresholdsCount).ToDouble());
}

}  // namespace ads
