#pragma once
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "ads/known/i_ad_info.h"
#include "ads/known/i_ad_unit.h"
#include "analytics/i_analytics.h"

namespace ads {

// What an event tells; a name that is set again keeps its place.
using Payload = analytics::EventValues;

// Sends an event of advertising as it is.
void SendAdEvent(analytics::IAnalytics& analytics, const std::string& eventName, Payload payload = {});

// Exact. What can't be money, whoever told it, is unknown like -1.
base::Decimal RevenueOf(const AdInfo& adInfo);

// Writes all of `from` into `to`.
void Merge(Payload& to, const Payload& from);
void SetAdInfoAnalyticsPayload(Payload& payload, const AdInfo& adInfo);
// The unit and the ad that it holds.
void SetAdUnitAnalyticsPayload(Payload& payload, const IAdUnit& unit);
// What stood ready when an ad was shown: all units that held one, in the order of the choice.
Payload GetPayloadForAdCachedEvent(const IAdUnit& shown, const std::vector<const IAdUnit*>& cached,
                                   std::int32_t showCount);

// Sends events that tell who brings the ads.
class AnalyticsHelper {
 public:
  explicit AnalyticsHelper(analytics::IAnalytics& analytics) : analytics_(analytics) {}

  // The main provider's name, for events that don't name one. Empty until there is one.
  void SetMediation(std::string mediation) { mediation_ = std::move(mediation); }
  void LogEvent(const std::string& eventName, Payload payload = {});

 private:
  analytics::IAnalytics& analytics_;
  std::string mediation_;
};

}  // namespace ads
