#pragma once
#include "sdk/ad_banner.h"
#include "sdk/ad_network.h"

namespace sdk {

// Shows ads in the scene, above everything else.
class AdDisplay final : public IAdDisplay {
 public:
  base::Task<bool> Watch(AdFormat format, const std::string& creative, std::function<void()> clicked) override;
  void ShowBanner(BannerPlace place, std::function<void()> clicked) override;
  void HideBanner() override;
  bool IsTablet() const override { return AdBanner::IsOnTablet(); }

 private:
  engine::Ref<AdBanner> banner_;
};

}  // namespace sdk
