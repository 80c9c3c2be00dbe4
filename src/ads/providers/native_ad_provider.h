#pragma once
#include <map>
#include <memory>
#include <string>

#include "ads/providers/plugin_ad_provider.h"
#include "sdk/i_native_ads.h"

namespace ads {

// What all networks of one make have in common. They have interstitials only.
class NativeAdProvider : public PluginAdProvider {
 public:
  explicit NativeAdProvider(sdk::INativeAds& nativeAds) : nativeAds_(nativeAds) {}

  // Ends at once; requests wait until the network itself has started.
  base::Task<> Init() override;

 protected:
  // Whoever has waited asks whether the provider is still there.
  using Alive = std::weak_ptr<const void>;

  // The network's class.
  virtual std::string AndroidClassName() const = 0;
  virtual bool TestMode() const { return false; }

  void Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings) override;
  void Display(AdType type, const std::string& adUnitId) override;
  sdk::INativeAdUnit& NativeAdUnit(const std::string& adUnitId);
  Alive IsAlive() const { return alive_; }

 private:
  base::Task<> LoadOnceInitialized(std::string adUnitId, float cpmFloor, Alive alive);
  base::Task<> WaitForInitialization(Alive alive);

  sdk::INativeAds& nativeAds_;
  std::shared_ptr<sdk::INativeAdNetwork> network_;
  std::map<std::string, std::shared_ptr<sdk::INativeAdUnit>> adUnits_;
  std::shared_ptr<const void> alive_ = std::make_shared<int>();
};

}  // namespace ads
