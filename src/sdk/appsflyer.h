#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "sdk/write_down.h"

namespace sdk {

// Finds out which advertisement led a player to the app, and takes links that open it. It answers with messages, each
// with one text, to the scene object that was named at the start: onConversionDataSuccess, onConversionDataFail,
// onAppOpenAttribution, onAppOpenAttributionFailure and onDeepLinking.
class IAppsFlyer {
 public:
  using Parameters = std::map<std::string, std::string>;
  enum class MediationNetwork { IronSource = 2, ApplovinMax = 3, Custom = 13 };
  struct AdRevenue {
    std::string monetizationNetwork;
    MediationNetwork mediationNetwork = MediationNetwork::Custom;
    std::string currency;
    double revenue = 0;
    Parameters additionalParameters{};
  };

  virtual ~IAppsFlyer() = default;
  virtual void SetIsDebug(bool isDebug) = 0;
  virtual void SetCustomerUserId(const std::string& id) = 0;
  virtual void InitSDK(const std::string& devKey, const std::string& appleAppId, const std::string& receiver) = 0;
  virtual void SubscribeForDeepLink() = 0;
  virtual void WaitForATTUserAuthorizationWithTimeoutInterval(int seconds) = 0;
  virtual void EnableTCFDataCollection(bool isEnabled) = 0;
  virtual void StartSDK() = 0;

  // Where a phone of the one kind or the other can be reached, so that it is noticed when the app is gone.
  virtual void RegisterUninstall(const std::vector<std::uint8_t>& token) = 0;
  virtual void UpdateServerUninstallToken(const std::string& token) = 0;

  virtual std::string GetAppsFlyerId() = 0;
  virtual void SendEvent(const std::string& name, const Parameters& parameters) = 0;
  virtual void LogAdRevenue(const AdRevenue& revenue) = 0;
  static std::shared_ptr<IAppsFlyer> Simulated();
};

// Nobody sent the player, unless somebody says otherwise before the start or by Report.
struct SimulatedAppsFlyer final : IAppsFlyer {
  struct Event {
    std::string name;
    Parameters parameters;
    bool operator==(const Event&) const = default;
  };

  std::string conversionData = R"({"af_status": "own"})";
  bool isDebug = false;
  bool isStarted = false;
  std::string customerUserId, devKey, receiver;
  int consentTimeout = 0;
  std::string uninstallToken;  // as text, also if it came as bytes
  std::vector<Event> events;
  std::vector<AdRevenue> adRevenues;

  // Any of the messages.
  void Report(const std::string& message, const std::string& text) const;

  void SetIsDebug(bool debug) override { isDebug = debug; }
  void SetCustomerUserId(const std::string& id) override { customerUserId = id; }
  void InitSDK(const std::string& key, const std::string&, const std::string& object) override {
    devKey = key;
    receiver = object;
  }
  void SubscribeForDeepLink() override {}
  void WaitForATTUserAuthorizationWithTimeoutInterval(int seconds) override { consentTimeout = seconds; }
  void EnableTCFDataCollection(bool) override {}
  void StartSDK() override;
  void RegisterUninstall(const std::vector<std::uint8_t>& token) override {
    uninstallToken.assign(token.begin(), token.end());
  }
  void UpdateServerUninstallToken(const std::string& token) override { uninstallToken = token; }
  std::string GetAppsFlyerId() override { return "0000000000000-0000000000000000004"; }
  void SendEvent(const std::string& name, const Parameters& parameters) override {
    WriteDown(events, {name, parameters});
  }
  void LogAdRevenue(const AdRevenue& revenue) override { WriteDown(adRevenues, revenue); }
};

}  // namespace sdk
