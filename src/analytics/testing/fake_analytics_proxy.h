/*
 * Stands in for the host app that analytics talks to. A test sets the public fields, which the
 * overrides return as they are at the time of the call, and afterwards reads posts and
 * attributionCalls to see what was sent, in order. Everything is held in memory, and only the time
 * comes from outside, from the clock of the current context.
 */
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
  // Present from the start, so InitCallTask has nothing to wait for. A test that wants to hold it
  // back resets the token and sets it later.
  std::optional<std::string> token = "token";
  std::optional<SessionInfo> sessionInfo;
  HostAnalyticsData data;
  foundation::MemoryInfo memoryInfo;
  AnalyticsRemoteConfig config;
  HostFirebaseConfig firebaseConfig;
  std::vector<std::string> posts;
  std::vector<std::string> attributionCalls;

  base::Event<>& IdfaUpdated() override { return idfaUpdated; }
  bool UpdatingUser() override { return updatingUser; }
  std::optional<std::string> Token() override { return token; }
  base::Task<> InitCallTask() override {
    // The condition reads the token through this object, which must outlive the wait.
    return base::WaitUntil([this] { return token.has_value(); });
  }
  base::Task<> SendAnalyticsEventsAsync(std::string postContent) override {
    // Recorded before the failure, so a test finds refused posts here too and can count the
    // attempts.
    posts.push_back(std::move(postContent));
    if (!acceptsEvents) throw std::runtime_error("Failed to send events to server");
    co_return;
  }
  std::optional<SessionInfo> GetSessionInfo() override { return sessionInfo; }
  HostAnalyticsData GetAnalyticsData() override { return data; }
  // Overwrites the field that GetAnalyticsData returns, so a test can both prepare the data and
  // read what was stored.
  void SetAnalyticsData(const HostAnalyticsData& value) override { data = value; }
  bool IsIdfaAuthorized() override { return idfaAuthorized; }
  void InitAppsFlyer() override { attributionCalls.push_back("InitAppsFlyer"); }
  foundation::MemoryInfo GetMemoryInfo() override { return memoryInfo; }
  base::DateTime GetDateTimeNowUtc() override { return base::Context::Current().Clock().UtcNow(); }
  void SendAppsFlyerEvent(const std::string& eventName) override { attributionCalls.push_back(eventName); }
  void SendAppsFlyerPurchaseEvent(const std::string& currencyIsoCode, base::Decimal revenue,
                                  const std::string& contentType) override {
    // The order is type, amount, currency, as in "coins 0.99 USD".
    attributionCalls.push_back(contentType + " " + revenue.ToText() + " " + currencyIsoCode);
  }
  void InitAdjust() override { attributionCalls.push_back("InitAdjust"); }
  void SendAdjustEvent(const std::string& eventName, const std::map<std::string, std::string>& payload) override {
    attributionCalls.push_back(eventName);
    // Appends to the entry just added. The map is sorted by key, so a payload of b=2 and a=1
    // always gives "name a=1 b=2".
    for (const auto& [key, value] : payload) attributionCalls.back() += " " + key + "=" + value;
  }
  AnalyticsRemoteConfig GetConfigData() override { return config; }
  HostFirebaseConfig GetFirebaseConfig() override { return firebaseConfig; }
};

}  // namespace analytics::testing
