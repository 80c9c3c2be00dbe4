/*
 * Answers what analytics asks of the app by passing the questions on to foundation services:
 * version and token come from the app info, the time from the clock, the settings from two data
 * sources. What analytics remembers between runs is answered from a copy held in memory. The
 * answers about the session, the advertising id and the attribution services are fixed.
 */
#pragma once

#include "analytics/i_analytics_proxy.h"
#include "foundation/data/file_data_source.h"
#include "foundation/i_app_info_provider.h"
#include "foundation/i_date_time_provider.h"
#include "foundation/i_http_connection.h"
#include "foundation/i_logger.h"

namespace analytics {

// The app as analytics sees it. The attribution services are sinks of their own here, and not reached this way.
class HostAnalyticsProxy : public IAnalyticsProxy {
 public:
  static constexpr const char* DataPath = "Analytics/AnalyticsData.json";
  static constexpr const char* AnalyticsUri = "events/log";

  HostAnalyticsProxy(const foundation::IAppInfoProvider& appInfoProvider,
                     const foundation::IDeviceInfoProvider& deviceInfoProvider,
                     const foundation::IDateTimeProvider& dateTimeProvider,
                     foundation::IDataSource<AnalyticsRemoteConfig>& analyticsConfigDataSource,
                     foundation::IDataSource<HostFirebaseConfig>& firebaseConfigDataSource,
                     foundation::BackgroundDataSource<HostAnalyticsData>& analyticsDataSource,
                     foundation::IHttpConnection& connection, foundation::ILoggerFactory& loggerFactory);

  base::Event<>& IdfaUpdated() override { return idfaUpdated_; }
  // Tests for a difference, not for an order: a step back from 1.3 to 1.2 counts as well.
  bool UpdatingUser() override { return appInfoProvider_.AppVersion() != appInfoProvider_.PreviousAppVersion(); }
  std::optional<std::string> Token() override { return appInfoProvider_.GameServerToken(); }
  base::Task<> InitCallTask() override;
  base::Task<> SendAnalyticsEventsAsync(std::string postContent) override;
  std::optional<SessionInfo> GetSessionInfo() override { return std::nullopt; }
  // Hands out a copy, so a change to it has no effect until it comes back through
  // SetAnalyticsData.
  HostAnalyticsData GetAnalyticsData() override { return data_; }
  void SetAnalyticsData(const HostAnalyticsData& data) override;
  // Because of this, a FirebaseAnalyticsSink on this proxy never logs its opt-in event, even when
  // idfaUpdated_ is raised.
  bool IsIdfaAuthorized() override { return false; }
  void InitAppsFlyer() override {}
  foundation::MemoryInfo GetMemoryInfo() override { return deviceInfoProvider_.MemoryInfo(); }
  base::DateTime GetDateTimeNowUtc() override { return dateTimeProvider_.UtcNow(); }
  void SendAppsFlyerEvent(const std::string&) override {}
  void SendAppsFlyerPurchaseEvent(const std::string&, base::Decimal, const std::string&) override {}
  void InitAdjust() override {}
  void SendAdjustEvent(const std::string&, const std::map<std::string, std::string>&) override {}
  // Loads anew on each call. Who needs settings that stay the same during a run keeps the result,
  // as MilestoneHelper does.
  AnalyticsRemoteConfig GetConfigData() override { return analyticsConfigDataSource_.Load().result; }
  HostFirebaseConfig GetFirebaseConfig() override { return firebaseConfigDataSource_.Load().result; }

 private:
  // None of the services is owned: they have to outlive this object.
  const foundation::IAppInfoProvider& appInfoProvider_;
  const foundation::IDeviceInfoProvider& deviceInfoProvider_;
  const foundation::IDateTimeProvider& dateTimeProvider_;
  foundation::IDataSource<AnalyticsRemoteConfig>& analyticsConfigDataSource_;
  foundation::IDataSource<HostFirebaseConfig>& firebaseConfigDataSource_;
  foundation::BackgroundDataSource<HostAnalyticsData>& analyticsDataSource_;
  foundation::IHttpConnection& connection_;
  HostAnalyticsData data_;
  base::Event<> idfaUpdated_;
};

}  // namespace analytics
