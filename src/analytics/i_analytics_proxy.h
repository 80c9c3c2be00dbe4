#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/date_time.h"
#include "base/decimal.h"
#include "base/event.h"
#include "base/task.h"
#include "foundation/i_device_info_provider.h"

// What analytics needs from the app.

namespace analytics {

// Remote settings, of the whole document; durations in milliseconds.
struct AnalyticsRemoteConfig {
  std::optional<std::vector<std::string>> appsflyerEventAllowlist{};
  std::optional<std::string> appsflyerEventWhitelist{};  // Separated by commas.
  int32_t analyticsBatchingStartupDuration = 0;
  int32_t analyticsBatchingDelay = 0;
  int32_t analyticsBatchingDelayStartup = 0;
  std::optional<std::map<std::string, std::vector<int32_t>>> analyticsMilestones{};
};
BOOST_DESCRIBE_STRUCT(AnalyticsRemoteConfig, (),
                      (appsflyerEventAllowlist, appsflyerEventWhitelist, analyticsBatchingStartupDuration,
                       analyticsBatchingDelay, analyticsBatchingDelayStartup, analyticsMilestones))

// What analytics remembers from run to run.
struct HostAnalyticsData {
  std::string gameRoundId;
  int32_t eventCounter = 0;
};
BOOST_DESCRIBE_STRUCT(HostAnalyticsData, (), (gameRoundId, eventCounter))

// The remote settings "firebase_config".
struct HostFirebaseConfig {
  std::optional<std::set<std::string>> eventAllowlist;  // Absent: all events.
};
BOOST_DESCRIBE_STRUCT(HostFirebaseConfig, (), (eventAllowlist))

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
  virtual HostAnalyticsData GetAnalyticsData() = 0;
  virtual void SetAnalyticsData(const HostAnalyticsData& data) = 0;
  virtual bool IsIdfaAuthorized() = 0;
  virtual void InitAppsFlyer() = 0;
  virtual foundation::MemoryInfo GetMemoryInfo() = 0;
  virtual base::DateTime GetDateTimeNowUtc() = 0;
  virtual void SendAppsFlyerEvent(const std::string& eventName) = 0;
  virtual void SendAppsFlyerPurchaseEvent(const std::string& currencyIsoCode, base::Decimal revenue,
                                          const std::string& contentType) = 0;
  virtual void InitAdjust() = 0;
  virtual void SendAdjustEvent(const std::string& eventName, const std::map<std::string, std::string>& payload) = 0;
  virtual AnalyticsRemoteConfig GetConfigData() = 0;
  virtual HostFirebaseConfig GetFirebaseConfig() = 0;
};

}  // namespace analytics
