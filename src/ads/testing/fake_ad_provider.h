#pragma once
#include <algorithm>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "ads/known/ads_config.h"
#include "ads/providers/ad_provider.h"
#include "base/number_format.h"

namespace ads::testing {

// A provider that the test plays: it writes down what it is asked, and tells what the test lets it tell.
struct FakeAdProvider final : AdProvider {
  explicit FakeAdProvider(std::string itsName = "max") : name(std::move(itsName)) { SetInitialized(); }

  std::string name;
  std::vector<std::string> asked;    // "load unit 1.5", "display unit"
  std::vector<std::string> expired;  // units whose ads are gone
  // What else happens inside the call.
  std::function<void()> onLoad;
  std::function<void()> onDisplay;
  std::function<void()> onBanner;

  std::string Name() const override { return name; }
  base::Task<> Init() override { return base::Task<>::FromResult(); }

  void CheckIfExpired(AdType type, const std::string& adUnitId) override {
    if (std::ranges::count(expired, adUnitId)) adEvents[type].expired(adUnitId);
  }
  void ShowBanner(BannerPosition, float cpmFloor) override {
    asked.push_back("show banner " + base::NumberText(cpmFloor));
    if (onBanner) onBanner();
  }
  void HideBanner() override { asked.emplace_back("hide banner"); }

  using AdProvider::TellFailedToDisplay;
  using AdProvider::TellHidden;
  using AdProvider::TellRewarded;

 protected:
  void Load(AdType, const std::string& adUnitId, float cpmFloor, const AdUnitData&) override {
    asked.push_back("load " + adUnitId + " " + base::NumberText(cpmFloor));
    if (onLoad) onLoad();
  }
  void Display(AdType, const std::string& adUnitId) override {
    asked.push_back("display " + adUnitId);
    if (onDisplay) onDisplay();
  }
};

}  // namespace ads::testing
