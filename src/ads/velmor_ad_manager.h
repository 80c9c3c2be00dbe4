/*
 * Joins a stored on/off switch for ads with the game's own front to the general ad manager. The
 * front owns neither the manager nor the preferences nor the analytics, so all three must outlive
 * it. Init comes before the banner can be shown.
 */
#pragma once
#include <optional>

#include "ads/ad_manager.h"
#include "ads/banner_prefetch_delay.h"

namespace ads {

// Whether the player sees ads at all.
class AdsPreferences {
 public:
  explicit AdsPreferences(engine::IPreferences& preferences) : preferences_(preferences) {}
  // Read anew at each question, so a change takes effect at once. A player with no stored value
  // sees ads, and any number other than 1 means off.
  bool IsAdsEnabled() const { return preferences_.GetInt(key, 1) == 1; }
  void SetAdsEnabled(bool areEnabled) { preferences_.SetInt(key, areEnabled); }

 private:
  // Under another key the stored choices would be lost and ads would be on again.
  static constexpr const char* key = "ads_enabled";
  engine::IPreferences& preferences_;
};

// Advertising as this game has it: it can be switched off, and its banner is at the top and comes late.
class VelmorAdManager final : public IAdManager {
 public:
  VelmorAdManager(AdManager& manager, const AdsPreferences& preferences, analytics::IAnalytics& analytics);

  base::Task<> Init(const BannerPrefetchDelay& bannerPrefetchDelay);

  AdShowResult ShowInterstitial(std::string_view placement) override;
  AdShowResult ShowRewardedVideo(std::string_view placement) override;
  // Does not ask whether ads are switched off. In that case ShowRewardedVideo grants the reward
  // even if this says no.
  bool HasCachedRewardedVideo() const override { return manager_.Shows().HasCached(AdType::RewardedVideo); }
  // False before the first show, and again when the last task is done.
  bool AdInProgress() const override { return show_ && !show_->IsCompleted(); }
  void OnRoundStart() override;

  void ShowBanner() override;
  void HideBanner() override { manager_.Banner().Hide(); }
  bool CanShowBanner() const override;
  ads::BannerType GetBannerType() const override;
  // The method hides the type of the same name inside the class, so the type needs its namespace
  // in front.
  ads::BannerPosition BannerPosition() const override { return ads::BannerPosition::Top; }
  std::string GetAdProviderType() const override;

 private:
  AdShowResult Show(AdType type, std::string_view placement);
  void OnImpression(AdType type) const;

  AdManager& manager_;
  const AdsPreferences& preferences_;
  analytics::IAnalytics& analytics_;
  // Owned by the banner and null until Init.
  VelmorBannerController* bannerController_ = nullptr;
  std::optional<base::Task<bool>> show_;  // the last one
};

}  // namespace ads
