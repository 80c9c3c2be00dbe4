#pragma once
#include <map>
#include <memory>
#include <string>

#include "ads/providers/ad_provider.h"
#include "base/json_fwd.h"
#include "engine/scene/component.h"
#include "sdk/i_native_ads.h"

namespace ads {

// Hears what a network on the platform's side tells.
class CallbackHelper : public engine::Component {
 public:
  base::Event<const std::string&> callback;
  void MessageFromNative(std::string message) { callback(message); }
};
BOOST_DESCRIBE_STRUCT(CallbackHelper, (engine::Component), ())

// What all networks on the platform's side have in common. They have interstitials only.
class NativeAdProvider : public AdProvider {
 public:
  explicit NativeAdProvider(sdk::INativeAds& nativeAds) : nativeAds_(nativeAds) {}

  // Ends at once; requests wait until the network itself has started.
  base::Task<> Init() override;

 protected:
  virtual std::string NameForLogs() const = 0;
  // The scene object that hears the network, and the network's class.
  virtual std::string CallbackHelperName() const = 0;
  virtual std::string AndroidClassName() const = 0;
  virtual bool TestMode() const { return false; }

  void Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings) override;
  void Display(AdType type, const std::string& adUnitId) override;
  // Once the network has started.
  virtual void LoadInterstitial(const std::string& adUnitId, float cpmFloor);
  sdk::INativeAdUnit& NativeAdUnit(const std::string& adUnitId);

  // An unknown action does nothing. Throws if the message isn't what it should be.
  virtual void ProcessCallback(const std::string& action, const base::Json& payload);
  virtual AdInfo ConvertAdInfo(const base::Json& payload) const;
  virtual ErrorInfo ConvertErrorInfo(const base::Json& payload) const;

 private:
  using Alive = std::weak_ptr<const void>;

  void OnMessage(const std::string& message);
  base::Task<> LoadOnceInitialized(std::string adUnitId, float cpmFloor, Alive alive);
  base::Task<> WaitForInitialization(Alive alive);

  sdk::INativeAds& nativeAds_;
  std::shared_ptr<sdk::INativeAdNetwork> network_;
  std::map<std::string, std::shared_ptr<sdk::INativeAdUnit>> adUnits_;
  base::Subscription callback_;
  std::shared_ptr<const void> alive_ = std::make_shared<int>();
};

}  // namespace ads
