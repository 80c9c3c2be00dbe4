#pragma once
#include "sdk/ad_network.h"
#include "sdk/i_native_ads.h"

namespace sdk {

// Under every name it has the same simulated network, and it writes down what is asked: "load evening 1.5".
class SimulatedNativeAds final : public INativeAds {
 public:
  // What all its networks have in common.
  struct Shared {
    std::shared_ptr<AdNetwork> network;
    bool isInitialized = true;
    std::vector<std::string> calls;
    int tokens = 0;
  };

  explicit SimulatedNativeAds(std::shared_ptr<AdNetwork> network)
      : shared(std::make_shared<Shared>(std::move(network))) {}

  std::shared_ptr<INativeAdNetwork> Create(const std::string& className) override;

  const std::shared_ptr<Shared> shared;
};

}  // namespace sdk
