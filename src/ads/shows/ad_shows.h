#pragma once
#include <functional>
#include <memory>
#include <string>

#include "ads/i_ad_manager.h"
#include "ads/loading/ad_supply.h"
#include "ads/rules/interstitial_controller.h"
#include "ads/shows/back_to_back.h"

namespace ads {

// Shows ads that fill the screen, one at a time, and sees each from its call to its one end.
class AdShows {
 public:
  struct Services {
    const AdsConfigManager& configManager;
    InterstitialController& interstitialController;
    AnalyticsHelper& analytics;
    AdStats& stats;
    IProxy& proxy;
  };
  explicit AdShows(const Services& services) : services_(services) {}

  // Before this, every call fails.
  void Start(AdSupply& supply) { supply_ = &supply; }

  AdShowResult Show(AdType type, const std::string& placement, std::shared_ptr<AdUnit> overrideAdUnit = nullptr);
  // An ad that is ready and may be shown once: now or later, by calling it. Empty if there is none.
  std::function<AdShowResult()> TryGetDelayed(AdType type, const std::string& placement);
  bool HasCached(AdType type) const;
  bool IsShowingAd() const;
  // The log says why.
  static AdShowResult Fail(AdType type, const char* reason);
  // A touch went to the game in the middle of a show. Some seconds after its call that means that there is no ad.
  void OnTouchBehindAd();

  // ---- Around a show, which may be of two ads
  SafeEvent<const AdWillBeShownEventArgs&> adWillBeShown;
  SafeEvent<const AdWasShownEventArgs&> adWasShown;
  // An ad is seen, and has been counted.
  SafeEvent<AdType> impression;

 private:
  class AdShow;

  // What is chosen for the game, with a word on why.
  AdUnits Select(AdType type, Payload& payload) const;
  bool MayShow(AdType type, const std::string& placement, const std::shared_ptr<AdUnit>& unit) const;

  static constexpr ByAdType<const char*> showNames{"ShowInterstitial", "ShowRewardedVideo"};

  const Services services_;
  AdSupply* supply_ = nullptr;
  BackToBackCounter backToBack_{services_.configManager};
  std::shared_ptr<AdShow> show_;  // the last one, for there may still be news of its ad
};

}  // namespace ads
