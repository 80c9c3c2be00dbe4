/*
 * Stands in for an analytics service: events are dropped, tasks come back already finished, and
 * questions about the user get empty or negative answers. The one thing it remembers is the
 * analytics data, which is returned as it was last set. The time is real, in that it comes from
 * the clock of the current context.
 */
#pragma once
#include "analytics/i_analytics_proxy.h"
#include "base/context.h"

namespace host::waiting {

// Nobody collects events yet.
class AnalyticsProxy : public analytics::IAnalyticsProxy {
 public:
  // Can be subscribed to, but nothing in this class raises it.
  base::Event<>& IdfaUpdated() override { return idfaUpdated_; }
  bool UpdatingUser() override { return false; }
  std::optional<std::string> Token() override { return std::nullopt; }
  base::Task<> InitCallTask() override { return base::Task<>::FromResult(); }
  base::Task<> SendAnalyticsEventsAsync(std::string) override { return base::Task<>::FromResult(); }
  std::optional<analytics::SessionInfo> GetSessionInfo() override { return std::nullopt; }
  analytics::AnalyticsData GetAnalyticsData() override { return data_; }
  void SetAnalyticsData(const analytics::AnalyticsData& data) override { data_ = data; }
  bool IsIdfaAuthorized() override { return false; }
  void InitAppsFlyer() override {}
  analytics::MemoryInfo GetMemoryInfo() override { return {}; }
  base::DateTime GetDateTimeNowUtc() override { return base::Context::Current().Clock().UtcNow(); }
  void SendAppsFlyerEvent(const std::string&) override {}
  void SendAppsFlyerPurchaseEvent(const std::string&, base::Decimal, const std::string&) override {}
  void InitAdjust() override {}
  void SendAdjustEvent(const std::string&, const std::map<std::string, std::string>&) override {}
  // An object with default values, never null, unlike GetFirebaseConfig(), whose callers have to
  // expect null.
  std::shared_ptr<const analytics::AnalyticsConfigData> GetConfigData() override {
    return std::make_shared<analytics::AnalyticsConfigData>();
  }
  std::shared_ptr<const analytics::FirebaseConfig> GetFirebaseConfig() override { return nullptr; }

 private:
  base::Event<> idfaUpdated_;
  analytics::AnalyticsData data_;
};

}  // namespace host::waiting
