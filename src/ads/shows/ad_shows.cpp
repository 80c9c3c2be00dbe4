/*
 * Decides whether a full-screen ad may start and hands the work to an AdShow. Show does this at
 * once; TryGetDelayed chooses and asks the rules now and returns a function that only begins the
 * show. Choosing needs the supply from Start. show_ is set when a show begins and kept after its
 * end, so IsShowingAd must also ask whether it is on.
 */
#include "ads/shows/ad_shows.h"

#include "ads/known/log.h"
#include "ads/shows/ad_show.h"

namespace ads {

AdShowResult AdShows::Show(AdType type, const std::string& placement, std::shared_ptr<AdUnit> overrideAdUnit) {
  const auto show = std::make_shared<AdShow>(*this, type, placement);
  // Comes before MayShow, because asking the interstitial rules raises their stored count.
  if (IsShowingAd()) return Fail(type, "Already showing an ad");
  if (!MayShow(type, placement, show->Unit())) return Fail(type, "ShouldShowForPlacement returned false");
  // This leaves a single unit, so the override cannot become the first of a pair.
  if (overrideAdUnit) show->ReplaceAdUnits(std::move(overrideAdUnit));
  return show->Begin();
}

std::function<AdShowResult()> AdShows::TryGetDelayed(AdType type, const std::string& placement) {
  auto show = std::make_shared<AdShow>(*this, type, placement);
  if (!MayShow(type, placement, show->Unit()) || !HasCached(type)) return nullptr;
  return [this, type, show]() mutable {
    if (!show) return Fail(type, "Already shown");
    // When refused here, the show is kept and the function can be called again.
    if (IsShowingAd()) return Fail(type, "Already showing an ad");
    auto result = show->Begin();
    // Or it would also count what its unit shows later.
    if (result.wasShown) show = nullptr;
    return result;
  };
}

// The player has asked for a rewarded one.
bool AdShows::MayShow(AdType type, const std::string& placement, const std::shared_ptr<AdUnit>& unit) const {
  return type == AdType::RewardedVideo ||
         services_.interstitialController.ShouldShowForPlacement(placement, unit.get());
}

AdShowResult AdShows::Fail(AdType type, const char* reason) {
  LogWarning("{0} failed. Reason: {1}", {showNames[type], reason});
  return {};
}

bool AdShows::HasCached(AdType type) const {
  if (!supply_) return false;
  // The front unit is the one that Begin would show, so the others do not matter.
  const auto adUnits = supply_->selectors[type]->Select(nullptr);
  return !adUnits.empty() && adUnits.front()->IsLoaded();
}

bool AdShows::IsShowingAd() const { return show_ && show_->IsOn(); }

void AdShows::OnTouchBehindAd() {
  SendAdEvent(services_.proxy.Analytics(), AnalyticEvents::AdBlockerClick);
  if (IsShowingAd()) show_->EndIfSilent();
}

AdUnits AdShows::Select(AdType type, Payload& payload) const {
  if (!supply_) return {};
  // Comes first, so that the selection can take expired ads into account.
  supply_->CheckIfAdsExpired();
  LogInfo("Selecting {0} adunit", {analyticsTypes[type]});
  const auto adUnits = supply_->selectors[type]->Select(&payload);
  for (const auto& unit : adUnits) {
    const auto worth = unit->IsLoaded()
                           ? base::FormatText("{0} -> {1}", {unit->RankingRevenueDescription(), unit->RankingRevenue()})
                           : "Not Loaded";
    LogInfo("{0} \"{1}\" - {2} {3}", {unit == adUnits.front() ? ">" : " ", unit->AdSlotId(), unit->ToText(), worth});
  }
  return adUnits;
}

}  // namespace ads
