#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "analytics/attribution/appsflyer_config.h"
#include "analytics/attribution/appsflyer_preferences.h"
#include "analytics/i_analytics.h"
#include "foundation/i_app_info_provider.h"
#include "foundation/i_data_source.h"
#include "foundation/i_logger.h"

namespace sdk {
class IAppsFlyer;
}

namespace analytics {

sdk::IAppsFlyer& AppsFlyer();
void SendToAppsFlyer(foundation::ILogger& logger, const std::string& name,
                     const std::map<std::string, std::string>& parameters = {});

// Tells AppsFlyer what the advertisements of this install earn: each of them, sums that were reached, and the days on
// which there was any. Advertisers pay for players by that.
class AppsflyerRevenue {
 public:
  static constexpr const char* EventName = "Ad_Revenue";

  struct Services {
    const foundation::IAppInfoProvider& appInfo;
    foundation::IDataSource<AppsflyerRemoteConfig>& remoteConfig;
    foundation::IDataSource<AppsFlyerCustomRetentionEventSettings>& retentionSettings;
    IAnalytics& analytics;
    foundation::ILogger& logger;
  };

  AppsflyerRevenue(const Services& services, AppsflyerPreferences preferences)
      : services_(services), preferences_(preferences) {}

  void Track(const AnalyticsEvent& event);

 private:
  using Days = std::array<bool, 15>;  // from the install on: whether ads earned anything
  struct Ad {
    explicit Ad(const EventValues& payload);
    std::string provider, network, unit, format;
    double revenue;
  };

  void RememberCpm(const Ad& ad);
  void SendRevenue(const Ad& ad);
  void CheckNextThreshold(const AppsflyerRemoteConfig& config);
  void CheckCustomThreshold(const AppsflyerRemoteConfig& config);
  void CheckDayRetention(const Ad& ad);
  void CheckCustomRetention(const Days& days, int today);
  static void LogAdRevenue(const Ad& ad);

  // While the install is young.
  void SendInTimeFrame(const std::string& name, const std::map<std::string, std::string>& parameters) const;

  Services services_;
  AppsflyerPreferences preferences_;
  bool isInTimeFrame_ = false;
};

// Tells once that a player is a good one, at the end of a game.
class GcProPreprocessor final : public IAnalyticsPreprocessor {
 public:
  GcProPreprocessor(foundation::IDataSource<AppsflyerRemoteConfig>& remoteConfig, IAnalytics& analytics,
                    AppsflyerPreferences preferences)
      : remoteConfig_(remoteConfig), analytics_(analytics), preferences_(preferences) {}
  void ProcessEvent(AnalyticsEvent& event) override;

 private:
  double AverageCpm(std::int32_t interstitials) const;

  foundation::IDataSource<AppsflyerRemoteConfig>& remoteConfig_;
  IAnalytics& analytics_;
  AppsflyerPreferences preferences_;
};

}  // namespace analytics
