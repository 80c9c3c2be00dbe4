#pragma once
#include <boost/describe/enum.hpp>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "ads/known/i_ad_info.h"
#include "ads/known/i_ad_type.h"
#include "ads/known/i_safe_event.h"
#include "base/record.h"
#include "base/task.h"

namespace ads {

// Standard banners are 320 points wide, big ones 728.
enum class BannerType { Banner = 1, BigBanner = 2 };
BOOST_DESCRIBE_ENUM(BannerType, Banner, BigBanner)

enum class BannerPosition { Top = 1, Bottom = 2 };
BOOST_DESCRIBE_ENUM(BannerPosition, Top, Bottom)
// Any other place is none: one new word must not cost all settings.
inline base::EnumTexts TextsOf(BannerPosition) { return {{{"Top", "top"}, {"Bottom", "bottom"}}, BannerPosition()}; }

// What came of the wish to show an ad.
struct AdShowResult {
  bool wasShown = false;
  // Ends with the ad: true when a reward was earned, or simply when it was shown. False at once without an ad.
  base::Task<bool> task = base::Task<bool>::FromResult(false);
  std::optional<ads::AdInfo> adInfo{};
  // Two in the end, when another ad follows the first at once.
  std::shared_ptr<const std::vector<ads::AdInfo>> ads{};
};

struct AdWillBeShownEventArgs {
  AdType type{};
  std::string placement;
};

struct AdWasShownEventArgs {
  AdType type{};
  std::string placement;
  std::vector<AdInfo> ads;
};

// All that the game needs of advertising.
class IAdManager {
 public:
  virtual ~IAdManager() = default;

  // Placements are names like "game_start" and "hint_bid".
  virtual AdShowResult ShowInterstitial(std::string_view placement) = 0;
  // With the player's ads switched off, the reward is earned at once.
  virtual AdShowResult ShowRewardedVideo(std::string_view placement) = 0;
  virtual bool HasCachedRewardedVideo() const = 0;
  // A full-screen ad is running.
  virtual bool AdInProgress() const = 0;
  // Around every full-screen ad, or both of a pair.
  SafeEvent<const AdWillBeShownEventArgs&> adWillBeShown;
  SafeEvent<const AdWasShownEventArgs&> adWasShown;
  // The banner doesn't come in the middle of a round that began without it.
  virtual void OnRoundStart() = 0;

  virtual void ShowBanner() = 0;
  virtual void HideBanner() = 0;
  virtual bool CanShowBanner() const = 0;
  virtual BannerType GetBannerType() const = 0;
  virtual ads::BannerPosition BannerPosition() const = 0;
  // The class of the active ad provider; empty without one.
  virtual std::string GetAdProviderType() const = 0;
  // Its banners lie over the game, which keeps their place free.
  static constexpr std::string_view mediationProvider = "MAXAdProvider";

  base::Event<ads::BannerPosition> onBannerShown;
  base::Event<> onBannerShowFailed;
};

}  // namespace ads
