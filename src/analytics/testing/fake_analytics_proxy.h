#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "analytics/i_analytics_proxy.h"
#include "base/waits.h"

namespace analytics::testing {

// An app whose answers a test sets and whose calls it reads.
class FakeAnalyticsProxy : public IAnalyticsProxy {
 public:
  base::Event<> idfaUpdated;
  bool updatingUser = false;
  bool idfaAuthorized = false;
  bool acceptsEvents = true;
  std::optional<std::string> token = "token";
  std::optional<SessionInfo> sessionInfo;
  AnalyticsData data;
  MemoryInfo memoryInfo;
  AnalyticsConfigData config;
  std::shared_ptr<const FirebaseConfig> firebaseConfig;
  std::vector<std::string> posts;
  std::vector<std::string> attributionCalls;

  base::Event<>& IdfaUpdated() override { return idfaUpdated; }
  bool UpdatingUser() override { return updatingUser; }
  std::optional<std::string> Token() override { return token; }
  base::Task<> InitCallTask() override {
    return base::WaitUntil([this] { return token.has_value(); });
  }
  base::Task<> SendAnalyticsEventsAsync(std::string postContent) override {
    posts.push_back(std::move(postContent));
    if (!acceptsEvents) throw std::runtime_error("Failed to send events to server");
    co_return;
  }
  std::optional<SessionInfo> GetSessionInfo() override { return sessionInfo; }
  AnalyticsData GetAnalyticsData() override { return data; }
  void SetAnalyticsData(const AnalyticsData& value) override { data = value; }
  bool IsIdfaAuthorized() override { return idfaAuthorized; }
  void InitAppsFlyer() override { attributionCalls.push_back("InitAppsFlyer"); }
  MemoryInfo GetMemoryInfo() override { return memoryInfo; }
  base::DateTime GetDateTimeNowUtc() override { return base::Context::Current().Clock().UtcNow(); }
  void SendAppsFlyerEvent(const std::string& eventName) override { attributionCalls.push_back(eventName); }
  void SendAppsFlyerPurchaseEvent(const std::string& currencyIsoCode, base::Decimal revenue,
                                  const std::string& contentType) override {
    attributionCalls.push_back(contentType + " " + revenue.ToText() + " " + currencyIsoCode);
  }
  void InitAdjust() override { attributionCalls.push_back("InitAdjust"); }
  void SendAdjustEvent(const std::string& eventName, const std::map<std::string, std::string>&) override {
    attributionCalls.push_back(eventName);
  }
  std::shared_ptr<const AnalyticsConfigData> GetConfigData() override {
    return std::make_shared<AnalyticsConfigData>(config);
  }
  std::shared_ptr<const FirebaseConfig> GetFirebaseConfig() override { return firebaseConfig; }
};

}  // namespace analytics::testing
