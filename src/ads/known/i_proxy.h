#pragma once
#include <memory>
#include <optional>
#include <string>

#include "analytics/i_analytics.h"
#include "base/decimal.h"
#include "base/event.h"
#include "base/task.h"

// All that advertising needs of the app.
namespace ads {

struct AdsConfig;

class IRemoteConfigProxy {
 public:
  virtual ~IRemoteConfigProxy() = default;
  // Whenever settings were applied, also the same ones.
  virtual base::Event<>& Updated() = 0;
  // Ends when fetched settings count.
  virtual base::Task<> FetchingTask() = 0;
  // Null without such a section.
  virtual std::shared_ptr<const ads::AdsConfig> AdsConfig() const = 0;
};

// The number by which advertisers know this device.
class IIDFAProxy {
 public:
  virtual ~IIDFAProxy() = default;
  virtual base::Event<>& Updated() = 0;
  // Only zeros if the player doesn't want to be known.
  virtual base::Task<std::string> Get() = 0;
  // "NotDetermined", "Restricted", "Denied" or "Authorized".
  virtual std::string Status() const = 0;
  virtual base::Task<> RequestAuthorization() = 0;
};

class IProxy {
 public:
  virtual ~IProxy() = default;

  // ---- The app and its life
  virtual base::Event<>& SessionStarted() = 0;
  // True when the app goes into the background, false when it is back.
  virtual base::Event<bool>& ApplicationPaused() = 0;
  virtual bool FirstStartup() const = 0;
  virtual std::string AppId() const = 0;
  virtual std::string GameServerExternalId() const = 0;
  virtual bool DebugMode() const = 0;
  virtual bool ProductionServerEnvironment() const = 0;
  // Seconds in the background since the start, and seconds of play in all sessions of this install.
  virtual double TotalPauseTime() const = 0;
  virtual double LifetimeSessionLength(bool includeBackgroundTime) const = 0;

  // ---- Its services
  virtual IRemoteConfigProxy& RemoteConfig() = 0;
  virtual analytics::IAnalytics& Analytics() = 0;
  virtual IIDFAProxy& IDFA() = 0;
  virtual void SetCrashMetadata(const std::string& key, const std::string& value) = 0;
  // `adType` is "interstitial", "rewardedVideo" or "banner".
  virtual void TrackAdRevenue(base::Decimal revenue, const std::string& currencyCode, const std::string& mediation,
                              const std::string& networkName, const std::string& adUnitId,
                              const std::string& adType) = 0;
  // The path of a local copy; nothing if there is none.
  virtual base::Task<std::optional<std::string>> DownloadFile(std::string url) = 0;
  // The copy that was made of this address, and nothing else. Throws if it can't be deleted.
  virtual void DeleteDownloadedFile(const std::string& url) = 0;
};

}  // namespace ads
