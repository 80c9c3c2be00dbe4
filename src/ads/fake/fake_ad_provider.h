#pragma once
#include <memory>
#include <string>
#include <vector>

#include "ads/loading/ad_unit.h"
#include "ads/shows/ad_shows.h"

namespace ads {

// Lets testers see the whole way of an ad without any network. It has one unit of each kind, whose ads are a screen of
// our own, and takes part only in debug mode and when a tester has switched it on.
class FakeAdProvider final : public AdProvider {
 public:
  FakeAdProvider(const AdUnitServices& services, AdShows& shows, const IProxy& proxy,
                 engine::IPreferences& preferences);

  std::string Name() const override { return "fake"; }
  base::Task<> Init() override { return base::Task<>::FromResult(); }
  void CheckIfExpired(AdType type, const std::string& adUnitId) override;

  const std::shared_ptr<AdUnit>& Unit(AdType type) const { return units_[type]; }
  bool IsInUse() const { return proxy_.DebugMode() && IsEnabled(); }

  // ---- What testers decide
  bool IsEnabled() const { return preferences_.GetInt(EnabledPrefsKey) == 1; }
  void SetEnabled(bool isEnabled) { preferences_.SetInt(EnabledPrefsKey, isEnabled); }
  // The next ad comes by itself.
  bool AutoLoad() const { return preferences_.GetInt(AutoLoadPrefsKey, 1) == 1; }
  void SetAutoLoad(bool isOn);
  void LoadAd(AdType type);
  // The next check finds this ad expired.
  ByAdType<bool> isExpired;

 protected:
  void Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings) override;
  void Display(AdType type, const std::string& adUnitId) override;

 private:
  static constexpr const char* EnabledPrefsKey = "QLX_AdManager_FakeAds_Enabled";
  static constexpr const char* AutoLoadPrefsKey = "QLX_AdManager_FakeAds_AutoLoad";

  std::shared_ptr<AdUnit> MakeUnit(AdType type, const AdUnitServices& services);
  void LoadNext(AdType type);
  base::Task<> LoadNextLater(AdType type);
  void OnClosed(AdType type, bool isRewarded);

  const IProxy& proxy_;
  engine::IPreferences& preferences_;
  ByAdType<std::shared_ptr<AdUnit>> units_;
  ByAdType<std::string> placements_{"No Data", "No Data"};  // of the last shows
  base::Subscription adWillBeShown_;
};

}  // namespace ads
