/*
 * Walks through the units of a slot, asking one at a time, and waits for a delayed retry when the
 * walk ends without an ad. Load() decides whether a walk may start or go on, and LoadNextUnit()
 * moves index_ forward and asks. The answer comes back through the unit's events: a failure is
 * counted and calls Load() again, which goes on behind the unit that failed, while a loaded ad
 * ends the walk. Between walks index_ is -1, and only then are the units taken anew from the
 * layout.
 */
#include "ads/loading/ad_slot_loader.h"

#include <algorithm>

#include "ads/known/log.h"
#include "base/context.h"
#include "base/waits.h"

namespace ads {

AdSlotLoader::AdSlotLoader(AdType type, std::string name, std::unique_ptr<IAdSlotLayout> layout,
                           const AdUnitServices& services)
    : type_(type), layout_(std::move(layout)), services_(services) {
  slot_->id = std::move(name);
  slot_->requestId = base::Context::Current().Randomness().NextId();
  ReloadAdUnits();
}

void AdSlotLoader::ReloadAdUnits() {
  layout_->Reload();
  // This compares pointers: the same units in the same order keep their subscriptions.
  if (adUnits_ == layout_->AdUnits()) return;
  // Cleared before adUnits_ changes, since the handlers hold references to units that adUnits_
  // keeps alive. A unit in both lists would otherwise be heard twice.
  subscriptions_.clear();
  adUnits_ = layout_->AdUnits();
  for (const auto& unit : adUnits_) Subscribe(*unit);
}

void AdSlotLoader::Subscribe(AdUnit& unit) {
  // The unit shares this object, so a later request id or base floor reaches it without another
  // call.
  unit.SetSlot(slot_);
  auto& events = unit.events;
  subscriptions_.push_back(events.loaded.Subscribe([this, &unit](const AdInfo& ad) { OnLoaded(unit, ad); }));
  subscriptions_.push_back(events.failedToLoad.Subscribe([this, &unit](const ErrorInfo&) { OnFailedToLoad(unit); }));
  subscriptions_.push_back(events.hidden.Subscribe([this](const AdInfo&) { Load(); }));
  subscriptions_.push_back(events.expired.Subscribe([this](const std::string&) { Load(); }));
  subscriptions_.push_back(events.failedToDisplay.Subscribe([this](const ErrorInfo&) { Load(); }));
}

void AdSlotLoader::Load() {
  const auto isAny = [this](const auto& question) {
    return std::ranges::any_of(adUnits_, [&](const auto& unit) { return question(*unit); });
  };
  if (isAny([](const AdUnit& unit) { return unit.IsLoading() || unit.IsLoaded(); })) return;
  // Other units in the middle of a walk would make index_ point to the wrong one.
  if (index_ < 0) ReloadAdUnits();
  if (!isAny([](const AdUnit& unit) { return unit.IsConfigured(); }))
    return LogInfo("Ad slot \"{0}\" has no adunits configured", {Name()});
  // No retry is planned here, since waiting doesn't lower the counts. With a single unit and a
  // limit of 2, the first failure leads to a retry; the second makes 2 < 2 false and ends here.
  if (!isAny([this](const AdUnit& unit) { return MayRequest(unit); })) {
    index_ = -1;
    return LogInfo("Ad slot \"{0}\" load skipped due to all adunits hit request limit", {Name()});
  }
  if (throttler_.ShouldThrottle()) {
    LogWarning("Ad slot \"{0}\" skipped due to memory pressure", {Name()});
    return services_.analytics.LogEvent(AnalyticEvents::AdRequestThrottled,
                                        {{"ad_slot_id", Name()}, {"request_slot_id", slot_->requestId}});
  }
  LoadNextUnit();
}

void AdSlotLoader::LoadAfter(const AdInfo& parentAd) {
  // Revenue is for one impression, the floor for a thousand: 0.005 becomes 5. A negative revenue
  // means no floor.
  slot_->baseCpmFloor = parentAd.revenue < 0 ? -1 : static_cast<float>(parentAd.revenue) * 1000;
  ResetRequestLimit();
  Load();
}

void AdSlotLoader::ResetRequestLimit() {
  LogInfo("Reseting request limits for ad slot \"{0}\"", {Name()});
  failCounts_.clear();
}

// A unit may answer inside the call, and another one may have been asked then.
void AdSlotLoader::LoadNextUnit() {
  while (++index_ < std::ssize(adUnits_)) {
    // A copy of the pointer, because an answer inside Request() can lead to a reload that replaces
    // adUnits_.
    const auto unit = adUnits_[index_];
    const bool mayRequest = MayRequest(*unit);
    if (!unit->IsConfigured()) LogInfo("Ad slot \"{0}\" adunit {1} not configured", {Name(), unit->ToText()});
    LogInfo("Ad slot \"{0}\" adunit {1} request limit ({2} < {3}) -> {4}",
            {Name(), unit->ToText(), FailCountOf(*unit), unit->RequestCountLimit(), mayRequest});
    if (mayRequest) return unit->Request(retryCount_);
  }
  index_ = -1;
  Detach(Retry());
}

bool AdSlotLoader::MayRequest(const AdUnit& unit) const {
  const int limit = unit.RequestCountLimit();
  // A limit of 0 shuts the unit out from the start, as 0 < 0 is false.
  return unit.IsConfigured() && (limit == -1 || FailCountOf(unit) < limit);
}

int AdSlotLoader::FailCountOf(const AdUnit& unit) const {
  const auto failed = failCounts_.find(unit.AdUnitId());
  return failed == failCounts_.end() ? 0 : failed->second;
}

void AdSlotLoader::OnLoaded(const AdUnit& unit, const AdInfo& adInfo) {
  // The unit has reported its success under the old id by now; the new one counts from here on.
  slot_->requestId = base::Context::Current().Randomness().NextId();
  index_ = -1;
  retryCount_ = 0;
  failCounts_.erase(unit.AdUnitId());
  loaded(adInfo);
}

void AdSlotLoader::OnFailedToLoad(const AdUnit& unit) {
  ++failCounts_[unit.AdUnitId()];
  Load();
}

base::Task<> AdSlotLoader::Retry() {
  if (isRetryPending_) co_return;
  isRetryPending_ = true;
  // Counted up first, so the first delay after an ad is asked for with 1.
  const float delay = services_.configManager.GetRetryRequestTimeout(++retryCount_, Name());
  LogInfo("Ad slot (\"{0}\",{1}) retry request in {2} seconds", {Name(), shortTypes[type_], delay});
  co_await base::DelayRealtime(delay);
  // The loader may have been destroyed during the wait.
  if (!IsAlive()) co_return;
  // Must come before Load(), which can end in Retry() again; with the flag still set, that call
  // would return and no retry would follow.
  isRetryPending_ = false;
  Load();
}

}  // namespace ads
