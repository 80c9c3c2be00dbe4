/*
 * Gives the events of advertising their names as compile-time text. A name that differs by kind of
 * ad is a pair, picked by indexing with the AdType: the interstitial text stands first, the
 * rewarded one second. The others are plain text. The revenue trackers recognise impressions by
 * three of these texts but hold them as literals of their own, so both places have to change
 * together.
 */
#pragma once
#include "ads/known/i_ad_type.h"

// The names of all events of advertising: AnalyticEvents::AdCall[AdType::Interstitial].
namespace ads::AnalyticEvents {

using Names = ByAdType<const char*>;

inline constexpr const char* AdManagerInitialized = "Ad_Manager_Initialized";
inline constexpr const char* AdCheck = "Ad_Check";

// ---- The way of an ad
inline constexpr Names AdRequest{"Ad_Request_Interstitial", "Ad_Request_Rewarded"};
inline constexpr Names AdRequestSuccess{"Ad_Request_Success_Interstitial", "Ad_Request_Success_Rewarded"};
inline constexpr Names AdRequestFailedToLoad{"Ad_Request_FailedToLoad_Interstitial",
                                             "Ad_Request_FailedToLoad_Rewarded"};
inline constexpr const char* AdRequestThrottled = "Ad_Request_Throttled";
inline constexpr Names AdExpired{"Ad_Expired_Interstitial", "Ad_Expired_Rewarded"};
inline constexpr Names AdCall{"Ad_Call_Interstitial", "Ad_Call_Rewarded"};
inline constexpr Names AdCallFailNotInitialized{"Ad_Call_Fail_NotInitialized_Interstitial",
                                                "Ad_Call_Fail_NotInitialized_Rewarded"};
inline constexpr Names AdCallFailStillLoading{"Ad_Call_Fail_StillLoading_Interstitial",
                                              "Ad_Call_Fail_StillLoading_Rewarded"};
inline constexpr Names AdCallFailNoAdToShow{"Ad_Call_Fail_NoAdToShow_Interstitial", "Ad_Call_Fail_NoAdToShow_Rewarded"};
inline constexpr Names AdCached{"Ad_Cached_Interstitial", "Ad_Cached_Rewarded"};
inline constexpr Names AdCallSuccess{"Ad_Call_Success_Interstitial", "Ad_Call_Success_Rewarded"};
inline constexpr Names AdFailedToDisplay{"Ad_FailedToDisplay_Interstitial", "Ad_FailedToDisplay_Rewarded"};
// FormatOf in revenue_trackers.cpp compares with exactly these texts; an impression under any
// other spelling adds nothing to the revenue.
inline constexpr Names AdImpressionOfType{"Ad_Impression_Interstitial", "Ad_Impression_Rewarded"};
// FormatOf finds no format for this one, so an impression told under both names is still counted
// once.
inline constexpr const char* AdImpression = "Ad_Impression";
inline constexpr Names AdClick{"Ad_Click_Interstitial", "Ad_Click_Rewarded"};
inline constexpr Names AdClose{"Ad_Close_Interstitial", "Ad_Close_Rewarded"};

// ---- The rest
inline constexpr const char* AdImpressionBanner = "Ad_Impression_Banner";
inline constexpr const char* AdClickBanner = "Ad_Click_Banner";
inline constexpr const char* AdBlockerClick = "Ad_Blocker_Click";

// ---- Known to those who read the events, but sent no more
inline constexpr const char* AdsDisabled = "Ads_Disabled";
inline constexpr Names AdCallFailNotEnabled{"Ad_Call_Fail_NotEnabled_Interstitial", "Ad_Call_Fail_NotEnabled_Rewarded"};
inline constexpr const char* AdClickNative = "Ad_Click_Native";
inline constexpr const char* AdImpressionNative = "Ad_Impression_Native";

}  // namespace ads::AnalyticEvents
