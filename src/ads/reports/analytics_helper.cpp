/*
 * Fills the payloads of ad events from ads and ad units and hands the events to analytics. The
 * unit's payload includes that of the ad it holds, and revenue goes through RevenueOf on its way
 * into either payload.
 */
#include "ads/reports/analytics_helper.h"

#include <cmath>

#include "analytics/i_event_names.h"
#include "base/json.h"

namespace ads {

void SendAdEvent(analytics::IAnalytics& analytics, const std::string& eventName, Payload payload) {
  using namespace analytics::EventCategories;
  // Ads is the category under which RevenueReports enters its revenue trackers.
  analytics.SendEvent({.name = eventName, .categories = {Global, Ads, MemoryInfo}, .payload = std::move(payload)});
}

base::Decimal RevenueOf(const AdInfo& adInfo) {
  constexpr double most = 1e6;
  // NaN fails the comparison too, so it becomes -1 just like infinity or 1000000; 0.02 stays 0.02.
  return std::abs(adInfo.revenue) < most ? base::Decimal::FromDouble(adInfo.revenue) : base::Decimal(-1);
}

void Merge(Payload& to, const Payload& from) {
  // Where both have a key, the value in `from` wins.
  for (const auto& [key, value] : from) to.Set(key, value);
}

void SetAdInfoAnalyticsPayload(Payload& payload, const AdInfo& adInfo) {
  payload.Set("adunit", adInfo.adUnitId);
  payload.Set("network", adInfo.networkName);
  payload.Set("creative_id", adInfo.creativeId);
  payload.Set("revenue", RevenueOf(adInfo));
  if (!adInfo.auctionId.empty()) payload.Set("auction_id", adInfo.auctionId);
}

void SetAdUnitAnalyticsPayload(Payload& payload, const IAdUnit& unit) {
  payload.Set("ad_type", analyticsTypes[unit.Type()]);
  payload.Set("cpm_floor", unit.CpmFloor());
  payload.Set("adunit_tag", unit.Tag());
  payload.Set("mediation", unit.Mediation());
  payload.Set("ranking_revenue", unit.RankingRevenue());
  payload.Set("ad_slot_id", unit.AdSlotId());
  SetAdInfoAnalyticsPayload(payload, unit.AdInfo());
}

Payload GetPayloadForAdCachedEvent(const IAdUnit& shown, const std::vector<const IAdUnit*>& cached,
                                   std::int32_t showCount) {
  // Begun as an array, so that without cached units the event carries an empty list.
  auto units = base::Json::array();
  for (const auto* unit : cached) {
    const auto& ad = unit->AdInfo();
    units.push_back({{"adunit", ad.adUnitId},
                     {"ad_slot_id", unit->AdSlotId()},
                     {"network", ad.networkName},
                     {"revenue", base::ToJson(RevenueOf(ad))},
                     {"ranking_revenue", unit->RankingRevenue()}});
  }
  return {{"count", showCount}, {"funnel_id", shown.FunnelId()}, {"cached_adunits", units}};
}

void AnalyticsHelper::LogEvent(const std::string& eventName, Payload payload) {
  // Set would put the main provider over the name that SetAdUnitAnalyticsPayload wrote for the
  // unit.
  payload.Add("mediation", mediation_);
  SendAdEvent(analytics_, eventName, std::move(payload));
}

}  // namespace ads
