#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "sdk/ad_network.h"

namespace sdk {

// Google's own ads. What becomes of them is told to the scene object HalvesterGoogleAdProviderCallbacks.
class IGoogleAds {
 public:
  virtual ~IGoogleAds() = default;
  virtual void Request(AdFormat format, const std::string& adUnitId, float cpmFloor) = 0;
  virtual void Show(AdFormat format, const std::string& adUnitId) = 0;
};

// Writes down what it is asked: "load Rewarded evening 1.5".
class SimulatedGoogleAds final : public IGoogleAds {
 public:
  explicit SimulatedGoogleAds(std::shared_ptr<AdNetwork> network) : network_(std::move(network)) {}

  std::vector<std::string> calls;

  void Request(AdFormat format, const std::string& adUnitId, float cpmFloor) override;
  void Show(AdFormat format, const std::string& adUnitId) override;

 private:
  static void Tell(const AdReport& report);

  std::shared_ptr<AdNetwork> network_;
};

}  // namespace sdk
