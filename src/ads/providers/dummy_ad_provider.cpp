/*
 * Plays an ad network without loading anything: a request just remembers its unit, and the debug
 * calls raise the events that answer it. A show raises its events at once, from the stored ads and
 * flags, and is ended by EndLater when the test duration is over. The provider started last is
 * kept in the current context.
 */
#include "ads/providers/dummy_ad_provider.h"

#include "base/waits.h"

namespace ads {

namespace {

constexpr double startDuration = 0.01;  // seconds
constexpr ByAdType<const char*> creatives{"interstitial_creative", "rewarded_creative"};

ErrorInfo Failure(const std::string& adUnitId) { return {adUnitId, {}, "FAILED"}; }

DummyAdProvider*& LastStarted() { return base::Context::Current().Get<DummyAdProvider*>(); }

}  // namespace

DummyAdProvider* DummyAdProvider::Instance() { return LastStarted(); }

DummyAdProvider::~DummyAdProvider() {
  // Another provider may have been started since, and its entry must stay.
  if (Instance() == this) LastStarted() = nullptr;
}

base::Task<> DummyAdProvider::Init() {
  const auto isAlive = WatchLife();
  LastStarted() = this;
  co_await base::Delay(startDuration);
  if (isAlive()) SetInitialized();
}

// ---- Loading

std::string DummyAdProvider::RequestedUnit(AdType type) const {
  const auto& requested = kinds_[type].requestedAdUnitId;
  return requested.empty() ? adUnits[type] : requested;
}

void DummyAdProvider::Load(AdType type, const std::string& adUnitId, float, const AdUnitData&) {
  kinds_[type].requestedAdUnitId = adUnitId;
}

void DummyAdProvider::DebugLoad(AdType type, std::optional<AdInfo> adInfo) {
  DebugLoad(type, RequestedUnit(type), std::move(adInfo));
}

void DummyAdProvider::DebugLoad(AdType type, const std::string& adUnitId, std::optional<AdInfo> adInfo) {
  auto ad = std::move(adInfo).value_or(AdInfo{{}, {}, "dummy_network", creatives[type]});
  // Replaces any id in the given ad, since listeners know ads by the unit that was asked for.
  ad.adUnitId = adUnitId;
  kinds_[type].adInfos[adUnitId] = ad;
  adEvents[type].loaded(ad);
}

void DummyAdProvider::DebugFailToLoad(AdType type, const std::string& adUnitId) {
  adEvents[type].failedToLoad(Failure(adUnitId));
}

void DummyAdProvider::CheckIfExpired(AdType type, const std::string& adUnitId) {
  // Erasing takes the mark away, so one mark raises the event once.
  if (expiredAdUnits_.erase(adUnitId)) adEvents[type].expired(adUnitId);
}

// ---- Shows

void DummyAdProvider::Display(AdType type, const std::string& adUnitId) {
  TellShow(type, adUnitId);
  // Cleared after a failed show too, so a click is never left over for a later one.
  kinds_[type].shouldInvokeClicked = false;
  if (type == AdType::RewardedVideo) TellRewarded(type);
  Detach(EndLater(type, adUnitId));
}

void DummyAdProvider::TellShow(AdType type, const std::string& adUnitId) {
  const auto& events = adEvents[type];
  auto& kind = kinds_[type];
  // Reads the flag and clears it in one step, so just one show fails.
  if (std::exchange(kind.shouldFailToDisplay, false)) return events.failedToDisplay(Failure(adUnits[type]));
  const auto found = kind.adInfos.find(adUnitId);
  if (found == kind.adInfos.end()) return events.failedToDisplay(Failure(adUnitId));
  // A copy, because a listener may load another ad for this unit and overwrite the stored one
  // between these events.
  const auto ad = found->second;
  events.shown(ad);
  if (kind.shouldInvokeClicked) events.clicked(ad);
  // Raised directly, because TellHidden would also end the show, before its duration is over.
  events.hidden(ad);
}

base::Task<> DummyAdProvider::EndLater(AdType type, std::string adUnitId) {
  const auto isAlive = WatchLife();
  if (testAdDuration > base::TimeSpan()) co_await base::Delay(testAdDuration.TotalSeconds());
  if (isAlive()) EndShow(type, adUnitId);
}

}  // namespace ads
