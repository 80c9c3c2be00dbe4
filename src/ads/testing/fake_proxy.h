/*
 * Plays the app around advertising with public fields that a test sets and reads. Settings arrive
 * through Apply, which parses, stores and announces them; the other events are for the test to
 * raise. Calls from the code under test leave traces in the analytics recorder, crashMetadata and
 * revenues. The nested proxies are handed out by reference and live as long as the FakeProxy.
 */
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "ads/known/ads_config.h"
#include "ads/known/i_proxy.h"
#include "analytics/testing/recording_analytics.h"
#include "base/waits.h"

namespace ads::testing {

// Settings that come and go with a call.
struct FakeRemoteConfigProxy final : IRemoteConfigProxy {
  // Null until the first Apply, which is how a start without settings looks.
  std::shared_ptr<const ads::AdsConfig> config;
  base::Event<> updated;
  // Apply doesn't touch this, so new settings alone don't finish FetchingTask.
  base::Completion<> fetched;

  // As if the remote settings had this text in their section.
  void Apply(std::string_view section) {
    auto reading = base::ReadText<ads::AdsConfig>(section, {.names = base::Dialect::SnakeCase});
    // Thrown before config is replaced: a section with problems leaves the former settings in
    // place and raises no event.
    if (!reading) throw std::invalid_argument(base::TextOf(reading.problems));
    // Each call makes a new object, so whoever holds the former pointer keeps unchanged settings.
    config = std::make_shared<ads::AdsConfig>(std::move(reading.value));
    updated();
  }

  base::Event<>& Updated() override { return updated; }
  base::Task<> FetchingTask() override { return fetched.Get(); }
  std::shared_ptr<const ads::AdsConfig> AdsConfig() const override { return config; }
};

struct FakeIDFAProxy final : IIDFAProxy {
  std::string id = "00000000-0000-0000-0000-000000000000";
  base::Event<> updated;

  base::Event<>& Updated() override { return updated; }
  base::Task<std::string> Get() override { return base::Task<std::string>::FromResult(id); }
  std::string Status() const override { return "Authorized"; }
  base::Task<> RequestAuthorization() override { return base::Task<>::FromResult(); }
};

// An app that is whatever the test says, and that writes down what it is told.
struct FakeProxy final : IProxy {
  base::Event<> sessionStarted;
  base::Event<bool> applicationPaused;
  bool firstStartup = false;
  std::string appId = "velmor";
  std::string gameServerExternalId = "external-id";
  bool debugMode = false;
  bool productionServerEnvironment = false;
  double totalPauseTime = 0;
  double lifetimeSessionLength = 0;
  double lifetimeBackgroundTime = 0;
  FakeRemoteConfigProxy remoteConfig;
  analytics::testing::RecordingAnalytics analytics;
  FakeIDFAProxy idfa;
  // A list and not a map, so a test sees the order of the calls and repeated keys.
  std::vector<std::pair<std::string, std::string>> crashMetadata;
  std::vector<std::string> revenues;             // "0.0025 USD max Lamplight velmor_rewarded rewardedVideo"
  std::map<std::string, std::string> downloads;  // the files of addresses; all others are missing

  base::Event<>& SessionStarted() override { return sessionStarted; }
  base::Event<bool>& ApplicationPaused() override { return applicationPaused; }
  bool FirstStartup() const override { return firstStartup; }
  std::string AppId() const override { return appId; }
  std::string GameServerExternalId() const override { return gameServerExternalId; }
  bool DebugMode() const override { return debugMode; }
  bool ProductionServerEnvironment() const override { return productionServerEnvironment; }
  double TotalPauseTime() const override { return totalPauseTime; }
  double LifetimeSessionLength(bool includeBackgroundTime) const override {
    // With 100 in session length and 20 in background time this gives 120 with the flag and 100
    // without.
    return lifetimeSessionLength + (includeBackgroundTime ? lifetimeBackgroundTime : 0);
  }
  IRemoteConfigProxy& RemoteConfig() override { return remoteConfig; }
  analytics::IAnalytics& Analytics() override { return analytics; }
  IIDFAProxy& IDFA() override { return idfa; }
  void SetCrashMetadata(const std::string& key, const std::string& value) override {
    crashMetadata.emplace_back(key, value);
  }
  void TrackAdRevenue(base::Decimal revenue, const std::string& currencyCode, const std::string& mediation,
                      const std::string& networkName, const std::string& adUnitId, const std::string& adType) override {
    revenues.push_back(revenue.ToText() + " " + currencyCode + " " + mediation + " " + networkName + " " + adUnitId +
                       " " + adType);
  }
  base::Task<std::optional<std::string>> DownloadFile(std::string url) override {
    // Waits a frame before the lookup, so a file that is added or deleted meanwhile counts. The
    // address is taken by value because it has to outlive this wait.
    co_await base::NextFrame();
    co_return downloads.contains(url) ? std::optional(downloads.at(url)) : std::nullopt;
  }
  // A later download of the same address finds nothing; an unknown address changes nothing.
  void DeleteDownloadedFile(const std::string& url) override { downloads.erase(url); }
};

}  // namespace ads::testing
