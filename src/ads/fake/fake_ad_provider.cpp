/*
 * Acts as an ad provider without a network: its loads succeed at once, and its ads are screens
 * instantiated in the scene. Each kind has one unit, filled at construction if auto-load is on,
 * and refilled after a show or an expiry through LoadNext. Testers steer it through stored
 * preferences and the expiry flags. Results go out through the adEvents and Tell calls that a real
 * provider uses too.
 */
#include "ads/fake/fake_ad_provider.h"

#include <utility>

#include "ads/fake/fake_ad_screen.h"
#include "ads/known/log.h"
#include "base/waits.h"
#include "engine/engine.h"

namespace ads {

namespace {

constexpr double secondsAfterExpiry = 1;

constexpr ByAdType<const char*> adUnitIds{"fake_interstitial_adunit", "fake_rewarded_adunit"};
constexpr ByAdType<const char*> creatives{"fake_interstitial_creative", "fake_rewarded_creative"};
constexpr ByAdType<const char*> isLoadedAlready{"[Fake] Interstitial adunit is already loaded",
                                                "[Fake] Rewarded video adunit is already loaded"};
constexpr ByAdType<const char*> hasExpired{"[Fake] Interstitial adunit \"{0}\" has expired",
                                           "[Fake] Rewarded Video adunit \"{0}\" has expired"};

AdInfo NewAd(AdType type) { return {adUnitIds[type], {}, "fake", creatives[type], 0}; }

}  // namespace

FakeAdProvider::FakeAdProvider(const AdUnitServices& services, AdShows& shows, const IProxy& proxy,
                               engine::IPreferences& preferences)
    : proxy_(proxy),
      preferences_(preferences),
      units_{MakeUnit(AdType::Interstitial, services), MakeUnit(AdType::RewardedVideo, services)} {
  // Display isn't told the placement, so the last one announced for this kind is kept for the
  // screen to show.
  adWillBeShown_ = shows.adWillBeShown.Subscribe(
      [this](const AdWillBeShownEventArgs& show) { placements_[show.type] = show.placement; });
  SetInitialized();
}

std::shared_ptr<AdUnit> FakeAdProvider::MakeUnit(AdType type, const AdUnitServices& services) {
  AdUnitDataExtended settings;
  settings.adUnit.mediation = Name();
  settings.adUnit.androidAdUnitId = adUnitIds[type];
  settings.adUnit.tag = "default";
  auto unit = std::make_shared<AdUnit>(*this, type, std::move(settings), services);
  auto slot = std::make_shared<AdSlot>();
  slot->requestId = base::Context::Current().Randomness().NextId();
  unit->SetSlot(std::move(slot));
  // The ad is put straight into the new unit, without a loaded event. AutoLoad reads preferences_,
  // which is declared before units_ and therefore set by now.
  if (AutoLoad()) unit->Hold(NewAd(type));
  return unit;
}

// ---- Loading

void FakeAdProvider::SetAutoLoad(bool isOn) {
  preferences_.SetInt(AutoLoadPrefsKey, isOn);
  if (!isOn) return;
  LoadAd(AdType::Interstitial);
  LoadAd(AdType::RewardedVideo);
}

// Ignores the auto-load setting, so that a tester can fill a unit by hand while it is off.
void FakeAdProvider::LoadAd(AdType type) {
  if (units_[type]->IsLoaded()) return LogInfo(isLoadedAlready[type]);
  adEvents[type].loaded(NewAd(type));
}

// With auto-load off a request gets no answer at all, neither loaded nor failed, until LoadAd is
// called.
void FakeAdProvider::Load(AdType type, const std::string&, float, const AdUnitData&) { LoadNext(type); }

void FakeAdProvider::LoadNext(AdType type) {
  if (AutoLoad()) LoadAd(type);
}

void FakeAdProvider::CheckIfExpired(AdType type, const std::string& adUnitId) {
  // Reading the flag clears it, so one mark lets one ad expire.
  if (!std::exchange(isExpired[type], false)) return;
  LogInfo(hasExpired[type], {adUnitId});
  adEvents[type].expired(adUnitId);
  Detach(LoadNextLater(type));
}

base::Task<> FakeAdProvider::LoadNextLater(AdType type) {
  // The provider may be destroyed during the delay, so the watch is taken beforehand and asked
  // before any member is touched.
  const auto isAlive = WatchLife();
  co_await base::Delay(secondsAfterExpiry);
  if (isAlive()) LoadNext(type);
}

// ---- Shows

void FakeAdProvider::Display(AdType type, const std::string&) {
  // Each show gets a screen of its own, so the handlers subscribed forever don't pile up from show
  // to show.
  auto& object = engine::Instantiate("HalvesterAdsFakeScreen", engine::Engine::Current().Scene().Root());
  auto& screen = object.Get<FakeAdScreen>();
  screen.Setup(type, placements_[type]);
  screen.clicked.SubscribeForever([this, type] { adEvents[type].clicked(NewAd(type)); });
  screen.closed.SubscribeForever([this, type](bool isRewarded) { OnClosed(type, isRewarded); });
  adEvents[type].shown(NewAd(type));
}

// The reward is told before the hiding. The next load comes last, because LoadAd does nothing
// while the unit still counts as loaded.
void FakeAdProvider::OnClosed(AdType type, bool isRewarded) {
  if (isRewarded) TellRewarded(type);
  TellHidden(type, NewAd(type));
  LoadNext(type);
}

}  // namespace ads
