/*
 * Names the preferences in which the AppsFlyer code remembers an install from one launch to the
 * next: its attribution, its revenue and games, and flags for what was already done. The strings
 * are the storage keys themselves: change one, and installed apps no longer find the value kept
 * under the old name. The constants can be renamed freely.
 */
#pragma once

namespace analytics {

// What is known of this install, by its names in the preferences. Advertising took over its revenue from here.
namespace AppsflyerKeys {
inline constexpr const char* MediaSource = "QLX_AppsFlyer_MediaSource";
inline constexpr const char* Campaign = "QLX_AppsFlyer_Campaign";
inline constexpr const char* RawAttributionData = "QLX_AppsFlyer_RawAttributionData";
// Set just before the conversion event is sent, so later conversion data doesn't send it again.
inline constexpr const char* ConversionEventSent = "QLX_AppsFlyer_ConversionEventSent";
inline constexpr const char* RevenueReminder = "QLX_AppsFlyer_RevenueReminder";
inline constexpr const char* CumulativeRevenue = "QLX_AppsFlyer_CumulativeRevenue";
inline constexpr const char* ThresholdReached = "QLX_AppsFlyer_CustomClientRevenueThresholdReached";
inline constexpr const char* ReachedThresholdsCount = "QLX_AppsFlyer_ReachedThresholdsCount";
inline constexpr const char* SavedRevenueThresholds = "QLX_AppsFlyer_SavedRevenueThresholds";
inline constexpr const char* CompletedGamesCount = "QLX_AppsFlyer_CompletedGamesCount";
inline constexpr const char* CpmValues = "QLX_AppsFlyer_CpmValues";
inline constexpr const char* GcProEventLogged = "QLX_AppsFlyer_GcProEventLogged";
inline constexpr const char* IsFreshUser = "QLX_AppsFlyer_IsFreshUserFireGcProEvent";
inline constexpr const char* DaysRetentionTargetReached = "QLX_AppsFlyer_DaysRetentionTargetReached";
inline constexpr const char* CustomRetentionEventWasSent = "QLX_AppsFlyer_CustomRetentionEventWasSent";
}  // namespace AppsflyerKeys

}  // namespace analytics
