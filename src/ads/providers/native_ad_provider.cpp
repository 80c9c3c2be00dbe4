#include "ads/providers/native_ad_provider.h"

#include "ads/known/log.h"
#include "base/json.h"
#include "base/waits.h"
#include "engine/engine.h"

namespace ads {

namespace {

constexpr double secondsBetweenQuestions = 0.1;
constexpr const char* hiddenAction = "OnInterstitialAdHiddenEvent";
constexpr const char* failedToDisplayAction = "OnInterstitialAdFailedToDisplayEvent";

// What is no text counts as none.
std::string TextOf(const base::Json& value) { return value.is_string() ? value.get<std::string>() : ""; }

std::string TextOr(const std::string& absent, const base::Json& payload, const char* member) {
  return payload.contains(member) ? TextOf(payload[member]) : absent;
}

}  // namespace

base::Task<> NativeAdProvider::Init() {
  auto& helper = engine::Engine::Current().Scene().Root().AddChild(CallbackHelperName()).Add<CallbackHelper>();
  callback_ = helper.callback.Subscribe([this](const std::string& message) { OnMessage(message); });
  network_ = nativeAds_.Create(AndroidClassName());
  network_->Configure(CallbackHelperName());
  SetInitialized();
  co_return;
}

// ---- Asking

sdk::INativeAdUnit& NativeAdProvider::NativeAdUnit(const std::string& adUnitId) {
  auto& unit = adUnits_[adUnitId];
  if (!unit) unit = network_->GetInterstitialAdUnit(adUnitId);
  return *unit;
}

void NativeAdProvider::Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData&) {
  if (type == AdType::Interstitial) return Detach(LoadOnceInitialized(adUnitId, cpmFloor, alive_));
  adEvents[type].failedToLoad({adUnitId, {}, "This network has no rewarded videos"});
}

base::Task<> NativeAdProvider::LoadOnceInitialized(std::string adUnitId, float cpmFloor, Alive alive) {
  try {
    co_await WaitForInitialization(alive);
    if (!alive.expired()) LoadInterstitial(adUnitId, cpmFloor);
  } catch (...) {
    adEvents.interstitial.failedToLoad(CaughtError(adUnitId));
  }
}

base::Task<> NativeAdProvider::WaitForInitialization(Alive alive) {
  if (network_->IsInitialized()) co_return;
  LogInfo("[{0}] Not yet initialized. Ad request will be paused.", {NameForLogs()});
  const double& now = base::Context::Current().Frames().realTime;
  const double start = now;
  do {
    co_await base::DelayRealtime(secondsBetweenQuestions);
    if (alive.expired()) co_return;
  } while (!network_->IsInitialized());
  LogInfo("[{0}] Initialized after: {1} seconds", {NameForLogs(), now - start});
}

void NativeAdProvider::LoadInterstitial(const std::string& adUnitId, float cpmFloor) {
  NativeAdUnit(adUnitId).RequestWithCpmFloor(cpmFloor, TestMode());
}

void NativeAdProvider::Display(AdType type, const std::string& adUnitId) {
  if (type == AdType::Interstitial) return NativeAdUnit(adUnitId).Show();
  TellFailedToDisplay(type, {adUnitId, {}, "This network has no rewarded videos"});
}

// ---- Hearing

void NativeAdProvider::OnMessage(const std::string& message) {
  const auto payload = base::Json::parse(message);
  const auto action = TextOf(payload.at("action"));
  // What bids for an ad is nobody else's business.
  if (!payload.contains("token")) LogVerbose("[{0}] MessageFromNative \"{1}\"", {NameForLogs(), message});
  try {
    ProcessCallback(action, payload);
  } catch (...) {
    base::Context::Current().Log().Exception(std::current_exception(), NameForLogs() + " told " + action);
    // Whichever ad it was, there is none any more.
    if (action == hiddenAction || action == failedToDisplayAction) EndSilentShow(AdType::Interstitial);
  }
}

void NativeAdProvider::ProcessCallback(const std::string& action, const base::Json& payload) {
  const auto& events = adEvents.interstitial;
  if (action == "OnInterstitialLoadedEvent") return events.loaded(ConvertAdInfo(payload));
  if (action == "OnInterstitialLoadFailedEvent") return events.failedToLoad(ConvertErrorInfo(payload));
  if (action == "OnInterstitialAdRevenuePaidEvent") return events.shown(ConvertAdInfo(payload));
  if (action == "OnInterstitialAdClickedEvent") return events.clicked(ConvertAdInfo(payload));
  if (action == "OnInterstitialAdExpiredEvent") return events.expired(TextOf(payload.at("adUnitId")));
  if (action == hiddenAction) return TellHidden(AdType::Interstitial, ConvertAdInfo(payload));
  if (action == failedToDisplayAction) return TellFailedToDisplay(AdType::Interstitial, ConvertErrorInfo(payload));
}

AdInfo NativeAdProvider::ConvertAdInfo(const base::Json& payload) const {
  return {TextOf(payload.at("adunit_id")),
          {},
          TextOf(payload.at("network_name")),
          TextOr("null", payload, "creative_id"),
          payload.value("revenue", -1.0)};
}

ErrorInfo NativeAdProvider::ConvertErrorInfo(const base::Json& payload) const {
  return {TextOf(payload.at("adunit_id")), {}, TextOr("", payload, "error_message")};
}

}  // namespace ads
