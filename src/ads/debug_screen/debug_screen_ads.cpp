/*
 * Runs the panel for one kind of ad: it lists the ad units, shows the one touched, and loads or
 * expires the fake ad. Init must come first, for the rest goes through the manager. Refresh stores
 * the list of units it has just displayed, and ShowAdUnit picks from that same list, so a button's
 * index fits what the tester sees.
 */
#include "ads/debug_screen/debug_screen_ads.h"

#include <algorithm>

namespace ads {

namespace {

// Each kind of ad remembers its chosen placement under a key of its own.
constexpr ByAdType<const char*> placementKeys{"QLX_DebugScreen_InterstitialPlacement",
                                              "QLX_DebugScreen_RewardedVideoPlacement"};
constexpr ByAdType<const char*> fakeAds{"Fake Ad Interstitial", "Fake Ad Rewarded Video"};

// Google's ids are long, and begin alike.
std::string ShortId(const std::string& id) {
  // Keeps four characters after the common beginning and the last five:
  // "ca-app-pub-1234567890123456/9876543210" becomes "ca-..1234..43210". Other ids stay whole.
  constexpr std::string_view google = "ca-app-pub-";
  return id.starts_with(google) ? "ca-.." + id.substr(google.size(), 4) + ".." + id.substr(id.size() - 5) : id;
}

std::string StatusOf(const AdUnit* unit) {
  if (!unit) return "No ad cached";
  if (unit->IsLoading()) return "Ad is loading..";
  // The ad's details are read only past this point, where the unit is known to hold an ad.
  if (!unit->IsLoaded()) return "No cached ad";
  const auto& ad = unit->AdInfo();
  return "Mediation: " + unit->Mediation() + "\nAdUnit: " + ShortId(ad.adUnitId) + "\nNetwork: " + ad.networkName;
}

}  // namespace

void DebugScreenAds::Init(AdManager& manager) {
  manager_ = &manager;
  // The list of placements is optional; without it, Show uses the one that is always shown.
  if (placements) FillPlacements();
}

void DebugScreenAds::FillPlacements() {
  auto& preferences = base::Context::Current().Get<engine::IPreferences>();
  const std::vector<std::string> ids{InterstitialController::InterstitialAlwaysShow};
  placements->SetOptions(ids);
  const auto last = std::ranges::find(ids, preferences.GetString(placementKeys[adType]));
  // A stored placement that is no longer offered, or none at all, falls back to the first. It is
  // set silently and before the subscription, so restoring saves nothing.
  placements->SetValueSilently(last == ids.end() ? 0 : int(last - ids.begin()));
  placementChanged_ = placements->changed.Subscribe([this, &preferences](int index) {
    preferences.SetString(placementKeys[adType], placements->options[std::size_t(index)]);
    preferences.Save();
  });
}

void DebugScreenAds::Refresh() {
  UpdateAdUnits();
  UpdateFakeAdButton();
}

// The first button is always there: it shows whatever is chosen by then.
void DebugScreenAds::UpdateAdUnits() {
  // Before the start there is no supply to ask, so the list is empty and each text reads "No ad
  // cached".
  shownUnits_ = manager_->Initialized() ? manager_->Supply().selectors[adType]->Select(nullptr) : AdUnits();
  for (std::size_t i = 0; i < adUnits.size(); ++i) {
    const auto* unit = i < shownUnits_.size() ? shownUnits_[i].get() : nullptr;
    // The parent is the unit's button. With three texts and two units, the second still loading,
    // only the first button stays.
    adUnits[i]->Object().Parent()->SetActive(i == 0 || (unit && unit->IsLoaded()));
    adUnits[i]->text = StatusOf(unit);
  }
}

void DebugScreenAds::ShowAdUnit(int index) {
  // A negative index turns into a huge number here, so it counts as beyond the list, and no
  // particular unit is asked for.
  const auto i = std::size_t(index);
  Detach(Show(i < shownUnits_.size() ? shownUnits_[i] : nullptr));
}

// Takes the unit by value: Refresh may replace the list during the show, and this share keeps the
// unit alive.
base::Task<> DebugScreenAds::Show(std::shared_ptr<AdUnit> unit) {
  showBegan();
  const auto& placement = placements ? placements->options[std::size_t(placements->value)]
                                     : std::string(InterstitialController::InterstitialAlwaysShow);
  co_await manager_->Shows().Show(adType, placement, std::move(unit)).task;
  // The screen can be closed while the ad runs, and then nobody is left to tell.
  if (IsAlive()) showEnded();
}

// ---- Fake ads

void DebugScreenAds::UpdateFakeAdButton() {
  const auto& fake = manager_->FakeAds();
  fakeAdButton->SetInteractive(fake.IsEnabled() && !fake.isExpired[adType]);
  fakeAdLabel->text = std::string(fake.Unit(adType)->IsLoaded() ? "Expire " : "Load ") + fakeAds[adType];
}

void DebugScreenAds::LoadOrExpireFakeAd() {
  auto& fake = manager_->FakeAds();
  if (fake.Unit(adType)->IsLoaded())
    fake.isExpired[adType] = true;
  else
    fake.LoadAd(adType);
  // Brings the label and the button up to date at once, without waiting for the next Refresh.
  UpdateFakeAdButton();
}

}  // namespace ads
