#pragma once
#include "ads/no_ads.h"

namespace ads::testing {

// A banner as the test wants it; other ads answer at once.
class FakeAdManager : public NoAds {
 public:
  ads::BannerType bannerType = ads::BannerType::Banner;
  ads::BannerPosition bannerPosition = ads::BannerPosition::Top;
  std::string provider{mediationProvider};
  bool canShowBanner = true;

  bool CanShowBanner() const override { return canShowBanner; }
  ads::BannerType GetBannerType() const override { return bannerType; }
  ads::BannerPosition BannerPosition() const override { return bannerPosition; }
  std::string GetAdProviderType() const override { return provider; }
};

}  // namespace ads::testing
