/*
 * Runs interstitials of a network that lives on the platform's side. Init creates the network and
 * reports ready without waiting for it; each load then waits on its own until the network has
 * started, and sends its request after that. Ad units are made at first use and kept by id, so a
 * show reaches the same unit as the load before it.
 */
#include "ads/providers/native_ad_provider.h"

#include "ads/known/log.h"
#include "base/waits.h"

namespace ads {

namespace {

constexpr double secondsBetweenQuestions = 0.1;

}  // namespace

base::Task<> NativeAdProvider::Init() {
  // The scene object comes first, so that it exists when the network learns its name and may begin
  // to send messages.
  CreateCallbackHelper();
  network_ = nativeAds_.Create(AndroidClassName());
  network_->Configure(CallbackHelperName());
  SetInitialized();
  co_return;
}

sdk::INativeAdUnit& NativeAdProvider::NativeAdUnit(const std::string& adUnitId) {
  // A new id gets an empty entry here, which the next line fills. Should that throw, the entry
  // stays empty and the next call tries again.
  auto& unit = adUnits_[adUnitId];
  if (!unit) unit = network_->GetInterstitialAdUnit(adUnitId);
  return *unit;
}

void NativeAdProvider::Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData&) {
  if (type == AdType::Interstitial) return Detach(LoadOnceInitialized(adUnitId, cpmFloor));
  adEvents[type].failedToLoad({adUnitId, {}, "This network has no rewarded videos"});
}

// Takes the id by value: the coroutine goes on after its caller's string may be gone.
base::Task<> NativeAdProvider::LoadOnceInitialized(std::string adUnitId, float cpmFloor) {
  const auto isAlive = WatchLife();
  try {
    co_await WaitForInitialization();
    // The wait also ends normally when the provider is gone, so this has to be asked before
    // members are touched.
    if (isAlive()) NativeAdUnit(adUnitId).RequestWithCpmFloor(cpmFloor, TestMode());
  } catch (...) {
    adEvents.interstitial.failedToLoad(CaughtError(adUnitId));
  }
}

base::Task<> NativeAdProvider::WaitForInitialization() {
  if (network_->IsInitialized()) co_return;
  LogInfo("[{0}] Not yet initialized. Ad request will be paused.", {NameForLogs()});
  const auto isAlive = WatchLife();
  // A reference, to read the time of a later frame after the waits: from 12.0 to 12.3 logs 0.3,
  // while a copy would log 0.
  const double& now = base::Context::Current().Frames().realTime;
  const double start = now;
  do {
    co_await base::DelayRealtime(secondsBetweenQuestions);
    if (!isAlive()) co_return;
  } while (!network_->IsInitialized());
  LogInfo("[{0}] Initialized after: {1} seconds", {NameForLogs(), now - start});
}

void NativeAdProvider::Display(AdType type, const std::string& adUnitId) {
  if (type == AdType::Interstitial) return NativeAdUnit(adUnitId).Show();
  TellFailedToDisplay(type, {adUnitId, {}, "This network has no rewarded videos"});
}

}  // namespace ads
