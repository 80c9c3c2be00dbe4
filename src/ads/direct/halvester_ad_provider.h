#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "ads/direct/video_downloader.h"
#include "ads/direct/video_player.h"
#include "ads/loading/ad_unit.h"

namespace ads {

// Shows films of our own, which the settings name and no network pays for. One list serves both kinds of ads.
class HalvesterAdProvider final : public AdProvider {
 public:
  HalvesterAdProvider(AdsConfigManager& configManager, IProxy& proxy, Banner& banner, const AdUnitServices& services);

  std::string Name() const override { return "halvester"; }
  base::Task<> Init() override;

  // One for each kind. Without films it isn't configured.
  const std::shared_ptr<AdUnit>& Unit(AdType type) const { return adUnits_[type]; }

 protected:
  void Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings) override;
  void Display(AdType type, const std::string& adUnitId) override;

 private:
  const HalvesterInterstitialsConfig& Config() const { return configManager_.Config()->halvesterAds.interstitials; }
  AdUnitDataExtended UnitSettings() const;
  void FollowConfig();
  bool IsSessionLimitReached() const;

  // ---- The choice of a film, among those that are there
  std::optional<HalvesterCreative> SelectCreative();
  std::size_t IndexByProbability(const std::vector<const HalvesterCreative*>& available) const;
  std::size_t NextIndex(std::size_t count);

  // ---- A show
  void Play(AdType type, const std::string& adUnitId);
  void OnClosed(AdType type, const std::string& adUnitId, bool isWatched);
  void OnFailed(AdType type, const std::string& adUnitId, const std::string& message);
  AdInfo Describe(const std::string& adUnitId, const std::string& creativeId) const;

  AdsConfigManager& configManager_;
  IProxy& proxy_;
  std::shared_ptr<VideoDownloader> videoDownloader_;
  VideoPlayer videoPlayer_;
  ByAdType<std::shared_ptr<AdUnit>> adUnits_;
  ByAdType<std::optional<HalvesterCreative>> selected_;  // by the last request
  std::string currentCreativeId_ = "null";               // of the film shown last
  std::uint32_t selectCreativeCounter_ = 0;
  std::int32_t interstitialImpressionsThisSession_ = 0;
  std::vector<base::Subscription> subscriptions_;
};

}  // namespace ads
