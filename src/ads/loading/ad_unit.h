#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "ads/known/ads_config.h"
#include "ads/known/i_ad_unit.h"
#include "ads/loading/cpm_floor_provider.h"
#include "ads/providers/ad_provider.h"
#include "ads/providers/publisher_signals.h"
#include "ads/reports/ad_stats.h"
#include "ads/reports/analytic_events.h"
#include "ads/reports/analytics_helper.h"
#include "ads/rules/ads_config_manager.h"
#include "base/date_time.h"

namespace ads {

// What a unit needs besides its provider.
struct AdUnitServices {
  const AdsConfigManager& configManager;
  AnalyticsHelper& analytics;
  AdStats& stats;
  const PublisherSignals& publisherSignals;
};

// What the units of one slot share.
struct AdSlot {
  std::string id;
  std::string requestId;    // of the present search for an ad
  float baseCpmFloor = -1;  // the price of the ad that led to the search, if there was one
};

// Asks its provider for one ad at a time, and holds it until it is shown.
class AdUnit final : public IAdUnit {
 public:
  AdUnit(AdProvider& provider, AdType type, AdUnitDataExtended settings, const AdUnitServices& services);
  AdUnit(const AdUnit&) = delete;
  AdUnit& operator=(const AdUnit&) = delete;

  // What becomes of its ads: what its provider tells, for this unit alone.
  AdEvents events;

  // ---- The way of an ad
  // Nothing happens, and nothing is told, if it has no id or is busy.
  void Request(std::int32_t retryCount);
  void CheckIfExpired();
  // An ad that nobody had to ask for.
  void Hold(ads::AdInfo ad);
  // `finished` hears whether a reward was earned; who sees an interstitial always earns one.
  void Show(PendingShow::Finished finished);
  // For an ad that isn't there although nobody has told its end.
  void EndSilentShow() { provider_.EndSilentShow(type_); }
  // Another unit may have its id now. A show may still hold this one, but it hears nothing any more.
  void Destroy() { subscriptions_.clear(); }

  bool IsLoading() const { return state_ == State::Loading; }
  bool IsLoaded() const { return state_ == State::Loaded; }

  // ---- Its place
  const AdUnitDataExtended& Settings() const { return settings_; }
  // Others for the same unit. Its ad stays.
  void SetSettings(AdUnitDataExtended settings) { settings_ = std::move(settings); }
  // After so many failed loads it is left out; -1 for never. The settings say it, unless somebody else does.
  std::int32_t RequestCountLimit() const {
    return requestCountLimitFunc ? requestCountLimitFunc() : settings_.requestLimitCount;
  }
  std::function<std::int32_t()> requestCountLimitFunc;
  bool IsConfigured() const { return !settings_.adUnit.AdUnitId().empty(); }
  void SetSlot(std::shared_ptr<const AdSlot> slot) { slot_ = std::move(slot); }

  // ---- How others see it
  AdType Type() const override { return type_; }
  std::string Mediation() const override { return provider_.Name(); }
  std::string AdUnitId() const override { return adUnitId_; }
  std::string Tag() const override { return settings_.adUnit.tag; }
  std::string AdSlotId() const override { return slot_->id; }
  std::int32_t FunnelId() const override { return funnelId_; }
  float CpmFloor() const override { return cpmFloor_; }
  const ads::AdInfo& AdInfo() const override { return adInfo_; }
  double RankingRevenue() const override;
  // How that comes about.
  std::string RankingRevenueDescription() const;
  std::string ToText() const;

 private:
  enum class State { Idle, Loading, Loaded };

  template <class News>
  void Hear(SafeEvent<const News&> AdEvents::* event, void (AdUnit::*handler)(const News&));
  void OnLoaded(const ads::AdInfo& adInfo);
  void OnFailedToLoad(const ErrorInfo& error);
  void OnShown(const ads::AdInfo& adInfo) { events.shown(adInfo); }
  void OnClicked(const ads::AdInfo& adInfo) { events.clicked(adInfo); }
  void OnHidden(const ads::AdInfo& adInfo);
  void OnFailedToDisplay(const ErrorInfo& error);
  void OnExpired(const std::string& adUnitId);

  void ForgetShownAd();
  double NetworkMultiplier() const;
  double MillisecondsSinceRequest() const;
  void LogEvent(const AnalyticEvents::Names& names, Payload payload) const;
  void Log(std::string_view what) const;

  AdProvider& provider_;
  const AdType type_;
  AdUnitDataExtended settings_;
  AdUnitServices services_;
  std::shared_ptr<const AdSlot> slot_ = std::make_shared<AdSlot>();

  State state_ = State::Idle;
  std::string adUnitId_;  // as the provider has heard it
  ads::AdInfo adInfo_;
  CpmFloorProvider cpmFloorProvider_;
  float cpmFloor_ = -1;
  std::int32_t requestCount_ = 0;
  std::int32_t funnelId_ = 0;
  base::DateTime requestStartedTime_;
  std::vector<base::Subscription> subscriptions_;
};

}  // namespace ads
