#pragma once
#include <string>

#include "ads/known/i_ad_info.h"
#include "ads/known/i_proxy.h"

// What the app hears of every ad that is seen.
namespace ads {

// For the report in case it crashes.
void SetCrashMetadata(IProxy& proxy, const std::string& adType, const AdInfo& adInfo);
// `adFormat` is "interstitial", "rewardedVideo" or "banner".
void ProcessAdRevenue(IProxy& proxy, const AdInfo& adInfo, const std::string& mediation, const std::string& adFormat);

}  // namespace ads
