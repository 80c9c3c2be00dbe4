/*
 * Puts the player's choice about ads in front of the general ad manager and passes its events on.
 * Init gives the banner its controller and then starts the manager; full-screen ads go through one
 * common Show, which remembers the running task. With ads switched off no request reaches the
 * manager.
 */
#include "ads/velmor_ad_manager.h"

#include "base/type_name.h"

namespace ads {

VelmorAdManager::VelmorAdManager(AdManager& manager, const AdsPreferences& preferences,
                                 analytics::IAnalytics& analytics)
    : manager_(manager), preferences_(preferences), analytics_(analytics) {
  // The handlers hold this object and are never removed here, so it must live as long as the
  // manager can report shows.
  auto& shows = manager.Shows();
  shows.adWillBeShown.SubscribeForever([this](const AdWillBeShownEventArgs& show) { adWillBeShown(show); });
  shows.adWasShown.SubscribeForever([this](const AdWasShownEventArgs& show) { adWasShown(show); });
  // A banner that returns by itself takes the same way as a new one, with the same checks and
  // events.
  manager.Banner().showAgain = [this] { ShowBanner(); };
  shows.impression.SubscribeForever([this](AdType type) { OnImpression(type); });
}

base::Task<> VelmorAdManager::Init(const BannerPrefetchDelay& bannerPrefetchDelay) {
  auto controller = std::make_unique<VelmorBannerController>(manager_.ConfigManager(), bannerPrefetchDelay.delay);
  // Taken before the move, which hands ownership to the banner. The controller must be set before
  // the manager starts, because CanShowBanner asks it as soon as the manager is initialized.
  bannerController_ = controller.get();
  manager_.Banner().SetController(std::move(controller));
  return manager_.Init();
}

// ---- Full-screen ads

AdShowResult VelmorAdManager::ShowInterstitial(std::string_view placement) {
  if (!preferences_.IsAdsEnabled()) return AdShows::Fail(AdType::Interstitial, "Ads disabled");
  return Show(AdType::Interstitial, placement);
}

AdShowResult VelmorAdManager::ShowRewardedVideo(std::string_view placement) {
  // Unlike an interstitial, which fails, this counts as shown and watched to the end: the player
  // gets the reward without an ad.
  if (!preferences_.IsAdsEnabled()) return {true, base::Task<bool>::FromResult(true)};
  return Show(AdType::RewardedVideo, placement);
}

AdShowResult VelmorAdManager::Show(AdType type, std::string_view placement) {
  auto result = manager_.Shows().Show(type, std::string(placement));
  // A refused attempt must not replace the task of an ad that is still running.
  if (result.wasShown) show_ = result.task;
  return result;
}

void VelmorAdManager::OnImpression(AdType type) const {
  // The remainder is zero at 5, 10, 15 and so on, counting interstitials only.
  if (type == AdType::Interstitial && manager_.Stats().ImpressionLifetimeCount(type) % 5 == 0)
    analytics_.SendAdImpressionInterstitialEveryFiveEvent();
}

// ---- The banner

void VelmorAdManager::ShowBanner() {
  // With ads switched off this ends silently; the failure event is kept for a banner that is
  // wanted but not allowed yet.
  if (!preferences_.IsAdsEnabled()) return;
  if (!CanShowBanner()) return onBannerShowFailed();
  manager_.Banner().Show();
  onBannerShown(BannerPosition());
}

bool VelmorAdManager::CanShowBanner() const {
  // The order matters: the controller is asked only once the manager is initialized.
  return manager_.Initialized() && manager_.Banner().Controller().BannerEnabled();
}

void VelmorAdManager::OnRoundStart() {
  // There is no controller before Init, and rounds that start earlier leave no trace.
  if (bannerController_) bannerController_->OnRoundStart();
}

BannerType VelmorAdManager::GetBannerType() const {
  const auto* provider = manager_.MainProvider();
  return provider ? provider->GetBannerType() : BannerType::Banner;
}

std::string VelmorAdManager::GetAdProviderType() const {
  const auto* provider = manager_.MainProvider();
  // Names the provider's actual class, not the interface. Without a provider the name is empty.
  return provider ? base::ShortNameOf(typeid(*provider)) : "";
}

}  // namespace ads
