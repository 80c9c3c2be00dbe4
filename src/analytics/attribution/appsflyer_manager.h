#pragma once
#include <string>
#include <vector>

#include "analytics/attribution/appsflyer_conversion_data_helper.h"
#include "analytics/attribution/appsflyer_revenue.h"
#include "analytics/attribution/known_to_partners.h"

namespace ads {
class IAdvertisingIdManager;
}
namespace liveops {
class IGameServer;
}

namespace analytics {

// Learns from AppsFlyer who sent the player, and tells it every event of the app by its name.
class AppsflyerManager {
 public:
  struct Services {
    const foundation::IAppInfoProvider& appInfo;
    foundation::IDataSource<AppsflyerRemoteConfig>& remoteConfig;
    foundation::IDataSource<AppsFlyerCustomRetentionEventSettings>& retentionSettings;
    ads::IAdvertisingIdManager& advertisingIdManager;
    PushToken pushToken;
    IAnalytics& analytics;
    liveops::IGameServer& gameServer;
  };

  AppsflyerManager(Services services, foundation::ILoggerFactory& loggerFactory);

  void Initialize();
  std::string GetAppsFlyerId() const;
  // Whether the service itself tells what it does.
  void SetDebugEnabled(bool isEnabled);

  base::Event<const EventValues&> onConversionDataReceived;
  base::Event<const EventValues&> onAppOpenAttribution;
  base::Event<const EventValues&> onDeepLinkActivated;

  // Of the app, by its name; those of ads with what they earned.
  void SendEvent(const AnalyticsEvent& event);

 private:
  void Receive();
  void RegisterForUninstall() const;
  void OnConversionData(const AppsFlyerConversionDataHelper::Values& values);
  void OnAttribution(const std::string& mediaSource, const std::string& campaign, const EventValues& values);

  Services services_;
  foundation::ILogger& logger_;
  AppsflyerPreferences preferences_;
  AppsflyerRevenue revenue_;
  bool isInitialized_ = false;
  std::vector<base::Subscription> subscriptions_;
};

// The manager among those who get the events of the app. To start them doesn't start the service.
class AppsflyerSink final : public IAnalyticsSink {
 public:
  explicit AppsflyerSink(AppsflyerManager& manager) : manager_(manager) {}
  void Initialize() override {}
  void SendEvent(const AnalyticsEvent& event) override { manager_.SendEvent(event); }

 private:
  AppsflyerManager& manager_;
};

}  // namespace analytics
