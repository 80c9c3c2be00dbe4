#pragma once
#include <memory>
#include <string>

namespace sdk {

// One place for interstitials.
class INativeAdUnit {
 public:
  virtual ~INativeAdUnit() = default;
  virtual void RequestWithCpmFloor(float cpmFloor, bool isInTestMode) = 0;
  virtual void Show() = 0;
  // For an auction, whose winner is then asked for its ad.
  virtual void RequestBiddingToken() = 0;
  virtual void RequestWithBidPayload(const std::string& bidPayload, bool isInTestMode) = 0;
};

// An advertising network on the platform's side.
class INativeAdNetwork {
 public:
  virtual ~INativeAdNetwork() = default;
  // It tells all its news to the scene object of this name: MessageFromNative, with a JSON object whose "action" says
  // what has happened.
  virtual void Configure(const std::string& callbackObject) = 0;
  virtual bool IsInitialized() = 0;
  virtual std::shared_ptr<INativeAdUnit> GetInterstitialAdUnit(const std::string& adUnitId) = 0;
};

// All networks that the app was built with, by the names of their classes.
class INativeAds {
 public:
  virtual ~INativeAds() = default;
  virtual std::shared_ptr<INativeAdNetwork> Create(const std::string& className) = 0;
};

}  // namespace sdk
