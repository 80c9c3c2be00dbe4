/*
 * Passes the facts of a seen ad on to the proxy, for crash reports and for revenue tracking.
 */
#include "ads/shows/impression_reports.h"

#include "ads/reports/analytics_helper.h"
#include "base/context.h"
#include "base/number_format.h"

namespace ads {

namespace {

// "2026-01-15 12:00:00.000"
std::string TimeText() {
  const auto now = base::Context::Current().Clock().UtcNow();
  return base::FormatText(
      "{0:D4}-{1:D2}-{2:D2} {3:D2}:{4:D2}:{5:D2}.{6:D3}",
      {now.Year(), now.Month(), now.Day(), now.Hour(), now.Minute(), now.Second(), now.Millisecond()});
}

}  // namespace

void SetCrashMetadata(IProxy& proxy, const std::string& adType, const AdInfo& adInfo) {
  // Banner details get keys of their own, such as "banner_network", so a banner does not overwrite
  // the "network" of a full-screen ad. The "ad_type" key is shared and holds the latest.
  const std::string prefix = adType == "banner" ? "banner_" : "";
  proxy.SetCrashMetadata("ad_type", adType);
  proxy.SetCrashMetadata(adType + "_ts", TimeText());
  proxy.SetCrashMetadata(prefix + "network", adInfo.networkName);
  proxy.SetCrashMetadata(prefix + "creative_id", adInfo.creativeId);
}

void ProcessAdRevenue(IProxy& proxy, const AdInfo& adInfo, const std::string& mediation, const std::string& adFormat) {
  proxy.TrackAdRevenue(RevenueOf(adInfo), "USD", mediation, adInfo.networkName, adInfo.adUnitId, adFormat);
}

}  // namespace ads
