#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "ads/direct/halvester_ad_provider.h"
#include "ads/fake/fake_ad_provider.h"
#include "ads/providers/ad_provider_factory.h"
#include "ads/shows/ad_blocker.h"
#include "ads/shows/ad_shows.h"
#include "ads/shows/banner.h"

namespace ads {

// Makes all that advertising consists of, and starts it in order.
class AdManager : Alive {
 public:
  static constexpr const char* Version = "5.6.1-rc.3";

  AdManager(IProxy& proxy, engine::IPreferences& preferences);
  AdManager(const AdManager&) = delete;
  AdManager& operator=(const AdManager&) = delete;

  // Who may be the main provider; they are registered before the start.
  AdProviderFactory providerFactory;
  // A network that is asked beside it. They start in the order in which they are added, which is before the start.
  void AddNetwork(std::unique_ptr<AdProvider> provider) { networks_.push_back(std::move(provider)); }
  // Without one, the player can touch the game in the middle of a show.
  void SetAdBlocker(engine::Ref<AdBlocker> adBlocker);

  // Ends when all providers have started, or can't; that is logged. Further calls wait for the same start.
  base::Task<> Init();
  // All providers have started, and next it takes requests.
  SafeEvent<> initializeCompleted;
  bool Initialized() const { return supply_ != nullptr; }
  // Where no ad stands ready, one is asked for. Before the start that is too early.
  void RequestInterstitial() { Request(AdType::Interstitial); }
  void RequestRewardedVideo() { Request(AdType::RewardedVideo); }

  // ---- Its parts
  AdShows& Shows() { return shows_; }
  ads::Banner& Banner() { return banner_; }
  const AdsConfigManager& ConfigManager() const { return configManager_; }
  // Where the game adds what it counts between two ads, and rules of its own.
  InterstitialController& Interstitials() { return interstitialController_; }
  const AdStats& Stats() const { return stats_; }
  IProxy& Proxy() const { return proxy_; }
  FakeAdProvider& FakeAds() { return fakeAds_; }
  // Only after the start.
  AdSupply& Supply() { return *supply_; }
  // Null before the start.
  AdProvider* MainProvider() const { return providers_.Main(); }

  // The networks write more into the log from the next start on.
  bool DebugLogsEnabled() const;
  void SetDebugLogsEnabled(bool areEnabled);

 private:
  base::Task<> Start();
  base::Task<> InitAdProvider();
  base::Task<> RequestAfterPrefetchDelay(AdType type);
  void Request(AdType type);
  void MakeProviders();
  void OfferFakeAds();
  AdUnitServices UnitServices() { return {configManager_, analytics_, stats_, publisherSignals_}; }
  void MigrateAnalyticsMilestones();

  IProxy& proxy_;
  engine::IPreferences& preferences_;
  AdsConfigManager configManager_{proxy_.RemoteConfig()};
  AnalyticsHelper analytics_{proxy_.Analytics()};
  AdStats stats_{preferences_};
  InterstitialController interstitialController_{configManager_, proxy_, preferences_};
  PublisherSignals publisherSignals_{configManager_, stats_};
  std::vector<std::unique_ptr<AdProvider>> networks_;  // until the start
  AdProviders providers_;
  std::unique_ptr<HalvesterAdProvider> ownFilms_;  // not among the others, for no slot of the settings may name it
  std::unique_ptr<AdSupply> supply_;               // once all have started
  AdShows shows_{{configManager_, interstitialController_, analytics_, stats_, proxy_}};
  FakeAdProvider fakeAds_{{configManager_, analytics_, stats_, publisherSignals_}, shows_, proxy_, preferences_};
  ads::Banner banner_{configManager_, analytics_, proxy_};
  std::optional<base::Task<>> start_;
  std::vector<base::Subscription> subscriptions_;
};

}  // namespace ads
