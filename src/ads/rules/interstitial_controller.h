#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "ads/known/i_ad_unit.h"
#include "ads/known/i_proxy.h"
#include "ads/rules/ads_config_manager.h"
#include "ads/rules/frequency_rule.h"
#include "base/ordered_map.h"
#include "engine/i_preferences.h"

namespace ads {

// Decides whether a placement may show an interstitial now. Every rule is asked, and one that says no is enough.
class InterstitialController {
 public:
  // At this placement there are no rules.
  static constexpr const char* InterstitialAlwaysShow = "debug_always_show";
  // 1: there are none anywhere.
  static constexpr const char* RulesBypassPrefsKey = "QLX_AdManager_RulesBypassEnabled";
  using Restriction = std::function<bool(const std::string& placement)>;

  InterstitialController(const AdsConfigManager& configManager, IProxy& proxy, engine::IPreferences& preferences);

  // `adUnit` holds the ad in question; null if there is none.
  bool ShouldShowForPlacement(const std::string& placement, const IAdUnit* adUnit);
  bool ShouldShowForPlacement(const std::string& placement, const AdInfo& adInfo);

  // ---- What the game adds: things to count between two ads, and rules of its own
  void RegisterCustomCounter(const std::string& key, FrequencyRule::Counter counter) {
    frequency_.RegisterCustomCounter(key, std::move(counter));
  }
  void UnregisterCustomCounter(const std::string& key) { frequency_.UnregisterCustomCounter(key); }
  void ResetCustomCounters() { frequency_.ResetCustomCounters(); }
  // The event of a check tells the answer under this key. Who comes with a known one takes its place.
  void RegisterInterstitialRestriction(const std::string& analyticsKey, Restriction restriction);
  void UnregisterInterstitialRestriction(const std::string& analyticsKey) { checks_.erase(analyticsKey); }

  // ---- What is shown
  void InterstitialWillBeShown(const std::string& placement);
  void AdWasShown(AdType type, const std::string& placement, const std::string& networkName);

 private:
  struct Question {
    const std::string& placement;
    const PlacementConfig& settings;
    const AdInfo* ad;  // may be null
    std::int32_t checkCount;
  };
  using Check = std::function<bool(const Question& question)>;

  bool ShouldShow(const std::string& placement, const AdInfo* adInfo, const base::EventValue& funnelId);
  bool PassesNewcomersRule(const Question& question) const;
  bool PassesFrequencyRule(const Question& question) const;
  static bool PassesProbabilityRule(const Question& question);
  static bool PassesCpmRule(const Question& question);
  bool PassesNewcomersCpmRule(const Question& question) const;

  const AdsConfigManager& configManager_;
  IProxy& proxy_;
  engine::IPreferences& preferences_;
  base::OrderedMap<std::string, Check> checks_;
  FrequencyRule frequency_;
};

}  // namespace ads
