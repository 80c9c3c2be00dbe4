#pragma once
#include <string>

#include "ads/i_ad_manager.h"
#include "ads/known/alive.h"
#include "ads/known/i_ad_info.h"
#include "ads/known/i_ad_type.h"
#include "ads/known/i_safe_event.h"
#include "ads/providers/pending_show.h"
#include "base/task.h"

namespace ads {

struct AdUnitData;

// What providers tell about ads of one kind. `shown` is the impression, and its ad knows its revenue.
struct AdEvents {
  SafeEvent<const AdInfo&> loaded;
  SafeEvent<const ErrorInfo&> failedToLoad;
  SafeEvent<const AdInfo&> shown;
  SafeEvent<const AdInfo&> clicked;
  SafeEvent<const AdInfo&> hidden;
  SafeEvent<const ErrorInfo&> failedToDisplay;
  SafeEvent<const std::string&> expired;  // the unit's id
};

// A source of ads. It speaks of them by the ids of the units for which they are asked, letter by letter.
class AdProvider : protected Alive {
 public:
  AdProvider() = default;
  AdProvider(const AdProvider&) = delete;
  AdProvider& operator=(const AdProvider&) = delete;
  virtual ~AdProvider() = default;

  // By which the settings call it.
  virtual std::string Name() const = 0;
  // The other providers start after it.
  virtual base::Task<> Init() = 0;
  // It takes requests.
  bool Initialized() const { return initialized_; }

  // ---- Full-screen ads
  ByAdType<AdEvents> adEvents;
  // Answered by `loaded` or `failedToLoad`, perhaps inside the call. The floor is -1 if there is none.
  void Request(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings);
  // `finished` is called once, after `hidden` or `failedToDisplay`, perhaps inside the call. It hears whether a reward
  // was earned.
  void Show(AdType type, const std::string& adUnitId, PendingShow::Finished finished);
  // For an ad that isn't there although nobody has told its end: as if it had been closed.
  void EndSilentShow(AdType type);
  // Raises `expired` if the ad that this unit holds can't be shown any more.
  virtual void CheckIfExpired(AdType /*type*/, const std::string& /*adUnitId*/) {}

  // ---- The banner
  SafeEvent<const AdInfo&> bannerAdLoaded;  // also with each new ad in it
  SafeEvent<const AdInfo&> bannerAdClicked;
  virtual void ShowBanner(BannerPosition /*position*/, float /*cpmFloor*/) {}
  virtual void HideBanner() {}
  virtual BannerType GetBannerType() const { return BannerType::Banner; }

  virtual void ShowMediationDebugger() {}

 protected:
  void SetInitialized() { initialized_ = true; }

  // What each provider does in its own way. An error is a load that failed, or a display.
  virtual void Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings) = 0;
  virtual void Display(AdType type, const std::string& adUnitId) = 0;

  // For a load that goes on after the call: what was caught goes to the exception log and becomes its failure.
  static ErrorInfo CaughtError(const std::string& adUnitId);

  // How a show goes. The last two end it.
  void TellRewarded(AdType type) { shows_[type].Reward(); }
  void TellHidden(AdType type, const AdInfo& adInfo);
  void TellFailedToDisplay(AdType type, const ErrorInfo& error);
  // For a provider that tells in another order.
  void EndShow(AdType type, const std::string& adUnitId) { shows_[type].End(adUnitId); }

 private:
  bool initialized_ = false;
  ByAdType<PendingShow> shows_;
};

}  // namespace ads
