/*
 * Lets the simulated ad network pass for a native one. The networks and units made here share one
 * state, with its list of calls and count of tokens, so the order of requests can be read across
 * all of them. Answers don't come back as results but as messages to the scene object whose name
 * was given to Configure, and that name travels from network to unit to callback.
 */
#include "sdk/simulated_native_ads.h"

#include "base/json.h"
#include "base/number_format.h"
#include "sdk/ad_messages.h"
#include "sdk/write_down.h"

namespace sdk {

namespace {

using Shared = SimulatedNativeAds::Shared;

// One ad unit; it owns a share of the common state, so it may outlive the network that made it.
class Unit final : public INativeAdUnit {
 public:
  Unit(std::shared_ptr<Shared> shared, std::string callbackObject, std::string id)
      : shared_(std::move(shared)), callbackObject_(std::move(callbackObject)), id_(std::move(id)) {}

  void RequestWithCpmFloor(float cpmFloor, bool isInTestMode) override {
    // Floor and bid payload take the same way from here on and differ just in the noted text.
    Load(base::NumberText(cpmFloor), isInTestMode);
  }
  void RequestWithBidPayload(const std::string& bidPayload, bool isInTestMode) override {
    Load(bidPayload, isInTestMode);
  }
  void Show() override {
    WriteDown(shared_->calls, "show " + id_);
    shared_->network->Show(AdFormat::Interstitial, id_, Tell());
  }
  void RequestBiddingToken() override {
    WriteDown(shared_->calls, "token " + id_);
    // The same mood that makes loads fail makes tokens fail. Otherwise the count goes up before it
    // is read, so the first is "simulated-token-1", and a failure uses up no number.
    if (shared_->network->mood.loadError)
      SendAdMessage(callbackObject_,
                    {{"action", "OnTokenCollectionFailed"}, {"adUnitId", id_}, {"error", "The network is in a mood"}});
    else
      SendAdMessage(callbackObject_, {{"action", "OnTokenCollected"},
                                      {"adUnitId", id_},
                                      {"token", "simulated-token-" + std::to_string(++shared_->tokens)}});
  }

 private:
  void Load(const std::string& what, bool isInTestMode) {
    // A floor of 1.5 for the unit "evening" in test mode gives "load evening 1.5 as a test".
    WriteDown(shared_->calls, "load " + id_ + " " + what + (isInTestMode ? " as a test" : ""));
    shared_->network->Load(AdFormat::Interstitial, id_, Tell());
  }
  AdNetwork::Tell Tell() const {
    // Takes a copy of the name, since the report may come when the unit is gone.
    return [object = callbackObject_](const AdReport& report) { SendAdNews(object, report); };
  }

  std::shared_ptr<Shared> shared_;
  std::string callbackObject_;
  std::string id_;
};

class Network final : public INativeAdNetwork {
 public:
  explicit Network(std::shared_ptr<Shared> shared) : shared_(std::move(shared)) {}

  void Configure(const std::string& callbackObject) override {
    WriteDown(shared_->calls, "configure " + callbackObject);
    callbackObject_ = callbackObject;
  }
  bool IsInitialized() override { return shared_->isInitialized; }
  std::shared_ptr<INativeAdUnit> GetInterstitialAdUnit(const std::string& adUnitId) override {
    WriteDown(shared_->calls, "unit " + adUnitId);
    // The unit copies the name as it is now, so Configure has to come first; a later one doesn't
    // reach units already made.
    return std::make_shared<Unit>(shared_, callbackObject_, adUnitId);
  }

 private:
  std::shared_ptr<Shared> shared_;
  std::string callbackObject_;
};

}  // namespace

std::shared_ptr<INativeAdNetwork> SimulatedNativeAds::Create(const std::string& className) {
  WriteDown(shared->calls, "create " + className);
  // The class name is noted but chooses nothing. Each call gives a new network without a callback
  // object, over the same shared state.
  return std::make_shared<Network>(shared);
}

}  // namespace sdk
