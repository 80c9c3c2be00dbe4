#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/date_time.h"
#include "base/decimal.h"
#include "base/event.h"
#include "base/task.h"

// What analytics needs from the app.

namespace analytics {

// Remote settings; durations in milliseconds.
struct AnalyticsConfigData {
  std::optional<std::vector<std::string>> appsflyerEventAllowlist;
  std::optional<std::string> appsflyerEventWhitelist;  // Separated by commas.
  int32_t analyticsBatchingStartupDuration = 0;
  int32_t analyticsBatchingDelay = 0;
  int32_t analyticsBatchingDelayStartup = 0;
  std::optional<std::map<std::string, std::vector<int32_t>>> analyticsMilestones;
};

// What analytics remembers from run to run.
struct AnalyticsData {
  std::string gameRoundId;
  int32_t eventCounter = 0;
};

struct FirebaseConfig {
  std::optional<std::set<std::string>> eventAllowlist;
};

struct MemoryInfo {
  int64_t totalMemory = 0;  // Bytes, as the next one.
  int64_t availableMemory = 0;
  bool isLowMemory = false;
};

struct SessionInfo {
  int32_t sessionNumber = 0;
  base::DateTime sessionStartTime;
  base::TimeSpan sessionLength;
  base::TimeSpan sessionLastBreakLength;
  base::TimeSpan sessionTotalBreakLength;
};

class IAnalyticsProxy {
 public:
  virtual ~IAnalyticsProxy() = default;

  // Raised when the player allows or forbids the use of the advertising id.
  virtual base::Event<>& IdfaUpdated() = 0;
  // Whether this is the first run after an update of the app.
  virtual bool UpdatingUser() = 0;
  virtual std::optional<std::string> Token() = 0;
  // Ends once there is a token.
  virtual base::Task<> InitCallTask() = 0;
  // Ends well only if the collector accepted the batch.
  virtual base::Task<> SendAnalyticsEventsAsync(std::string postContent) = 0;
  virtual std::optional<SessionInfo> GetSessionInfo() = 0;
  virtual AnalyticsData GetAnalyticsData() = 0;
  virtual void SetAnalyticsData(const AnalyticsData& data) = 0;
  virtual bool IsIdfaAuthorized() = 0;
  virtual void InitAppsFlyer() = 0;
  virtual MemoryInfo GetMemoryInfo() = 0;
  virtual base::DateTime GetDateTimeNowUtc() = 0;
  virtual void SendAppsFlyerEvent(const std::string& eventName) = 0;
  virtual void SendAppsFlyerPurchaseEvent(const std::string& currencyIsoCode, base::Decimal revenue,
                                          const std::string& contentType) = 0;
  virtual void InitAdjust() = 0;
  virtual void SendAdjustEvent(const std::string& eventName, const std::map<std::string, std::string>& payload) = 0;
  virtual std::shared_ptr<const AnalyticsConfigData> GetConfigData() = 0;
  // Absent where there are no such settings.
  virtual std::shared_ptr<const FirebaseConfig> GetFirebaseConfig() = 0;
};

}  // namespace analytics
