#pragma once
#include "ads/i_ad_manager.h"

namespace ads {

// A game without advertising: no banner, and whoever asks for an ad goes on at once. Rewards are earned.
class NoAds : public IAdManager {
 public:
  AdShowResult ShowInterstitial(std::string_view) override { return {}; }
  AdShowResult ShowRewardedVideo(std::string_view) override { return {true, base::Task<bool>::FromResult(true)}; }
  bool HasCachedRewardedVideo() const override { return true; }
  bool AdInProgress() const override { return false; }
  void OnRoundStart() override {}
  void ShowBanner() override { onBannerShowFailed(); }
  void HideBanner() override {}
  bool CanShowBanner() const override { return false; }
  BannerType GetBannerType() const override { return BannerType::Banner; }
  ads::BannerPosition BannerPosition() const override { return ads::BannerPosition::Top; }
  std::string GetAdProviderType() const override { return {}; }
};

}  // namespace ads
