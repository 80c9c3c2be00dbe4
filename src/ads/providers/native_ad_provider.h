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
  // The network's class.
  virtual std::string AndroidClassName() const = 0;
  virtual bool TestMode() const { return false; }

  void Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings) override;
  void Display(AdType type, const std::string& adUnitId) override;
  sdk::INativeAdUnit& NativeAdUnit(const std::string& adUnitId);

 private:
  base::Task<> LoadOnceInitialized(std::string adUnitId, float cpmFloor);
  base::Task<> WaitForInitialization();

  sdk::INativeAds& nativeAds_;
  std::shared_ptr<sdk::INativeAdNetwork> network_;
  std::map<std::string, std::shared_ptr<sdk::INativeAdUnit>> adUnits_;
};

}  // namespace ads
