#pragma once
#include "ads/i_ad_manager.h"
#include "ads/rules/ads_config_manager.h"
#include "base/context.h"

namespace ads {

// Whether there may be a banner now, and where.
class IBannerController {
 public:
  virtual ~IBannerController() = default;
  virtual bool BannerEnabled() const = 0;
  virtual ads::BannerPosition BannerPosition() const = 0;
  // Where somebody wants it.
  virtual void SetBannerPosition(ads::BannerPosition position) = 0;
};

// As the settings say; where they name no place, it is the one that was wanted last.
class DefaultBannerController : public IBannerController {
 public:
  explicit DefaultBannerController(const AdsConfigManager& configManager) : configManager_(configManager) {}

  bool BannerEnabled() const override { return configManager_.Config()->enableBanners; }
  ads::BannerPosition BannerPosition() const override {
    const auto configured = configManager_.Config()->bannerPosition;
    return configured == ads::BannerPosition() ? position_ : configured;
  }
  void SetBannerPosition(ads::BannerPosition position) override { position_ = position; }

 private:
  const AdsConfigManager& configManager_;
  ads::BannerPosition position_ = ads::BannerPosition::Bottom;
};

// This game's banner is at the top. It leaves the player alone at first: for some seconds since the start of the app,
// and then until the end of the round that began in them.
class VelmorBannerController : public DefaultBannerController {
 public:
  VelmorBannerController(const AdsConfigManager& configManager, double prefetchDelay)
      : DefaultBannerController(configManager), prefetchDelay_(prefetchDelay) {}

  bool BannerEnabled() const override {
    return !blockInCurrentGame_ && IsDelayFinished() && DefaultBannerController::BannerEnabled();
  }
  ads::BannerPosition BannerPosition() const override { return ads::BannerPosition::Top; }
  void OnRoundStart() { blockInCurrentGame_ = !IsDelayFinished(); }

 private:
  bool IsDelayFinished() const { return base::Context::Current().Frames().realTime >= prefetchDelay_; }

  double prefetchDelay_;
  bool blockInCurrentGame_ = false;
};

}  // namespace ads
