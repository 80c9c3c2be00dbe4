#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/decimal.h"
#include "base/record.h"
#include "foundation/i_data_source.h"

namespace analytics {

// What the app is to AppsFlyer: the resource "AppsflyerConfig".
struct AppsflyerConfig {
  static constexpr const char* FileName = "AppsflyerConfig";

  std::string devKey;
  std::string appleAppId;
  bool debugEnabled = false;
};
BOOST_DESCRIBE_STRUCT(AppsflyerConfig, (), (devKey, appleAppId, debugEnabled))

// A player who has finished so many games and seen ads of this worth is a good one.
struct GcProEventConfig {
  std::int32_t games = 0;
  std::int32_t interstitialCount = 0;
  double interstitialAvgCpm = 0;
};
BOOST_DESCRIBE_STRUCT(GcProEventConfig, (), (games, interstitialCount, interstitialAvgCpm))

// Members of the remote settings themselves, not of a section.
struct AppsflyerRemoteConfig {
  std::int32_t attConcentTimeout = 0;  // seconds that the player has for the question of consent
  double timeout = 0;                  // hours after the install in which revenue is reported
  base::Decimal threshold{};           // of others
  base::Decimal appsflyerThreshold{};  // revenue that is reported once
  std::optional<std::vector<base::Decimal>> thresholdSteps{};  // and again and again
  std::vector<GcProEventConfig> events{};                      // the first one counts

  // Other values hold while there are no settings at all.
  static AppsflyerRemoteConfig In(foundation::IDataSource<AppsflyerRemoteConfig>& source) {
    const auto [config, errorCode] = source.Load();
    return errorCode ? AppsflyerRemoteConfig{.attConcentTimeout = 60, .timeout = 24, .appsflyerThreshold = 50} : config;
  }
  static constexpr base::Named names[] = {
      {"attConcentTimeout", "appsflyer_att_timeout"},  {"timeout", "appsflyer_client_ad_revenue_timeframe"},
      {"threshold", "client_ad_revenue_threshold"},    {"appsflyerThreshold", "appsflyer_client_ad_revenue_threshold"},
      {"thresholdSteps", "ccrtcumulative_thresholds"}, {"events", "appsflyer_gc_pro_events"}};
};
BOOST_DESCRIBE_STRUCT(AppsflyerRemoteConfig, (),
                      (attConcentTimeout, timeout, threshold, appsflyerThreshold, thresholdSteps, events))

// The remote settings "appsflyer_retention_event_settings": a player who came back on so many of the first days.
struct AppsFlyerCustomRetentionEventSettings {
  std::int32_t targetReturnTimes = 0;
  std::int32_t targetTimeFrame = 0;
  static constexpr base::Named names[] = {{"targetTimeFrame", "target_timeframe"}};
};
BOOST_DESCRIBE_STRUCT(AppsFlyerCustomRetentionEventSettings, (), (targetReturnTimes, targetTimeFrame))

}  // namespace analytics
