#pragma once
#include <functional>

#include "ads/known/ads_config.h"
#include "ads/providers/ad_provider.h"

namespace host::waiting {

// No network brings ads yet: each is there at once, over at once, and its reward is earned. Who plays a network says
// what happens instead.
class AdProvider final : public ads::AdProvider {
 public:
  using Ask = std::function<void(ads::AdType type, const std::string& adUnitId)>;

  Ask load = [this](ads::AdType type, const std::string& adUnitId) {
    adEvents[type].loaded(ads::AdInfo::Empty(adUnitId));
  };
  Ask display = [this](ads::AdType type, const std::string& adUnitId) {
    TellRewarded(type);
    TellHidden(type, ads::AdInfo::Empty(adUnitId));
  };

  std::string Name() const override { return "max"; }
  base::Task<> Init() override {
    SetInitialized();
    return base::Task<>::FromResult();
  }

  using ads::AdProvider::TellFailedToDisplay;
  using ads::AdProvider::TellHidden;
  using ads::AdProvider::TellRewarded;

 protected:
  void Load(ads::AdType type, const std::string& adUnitId, float, const ads::AdUnitData&) override {
    load(type, adUnitId);
  }
  void Display(ads::AdType type, const std::string& adUnitId) override { display(type, adUnitId); }
};

}  // namespace host::waiting
