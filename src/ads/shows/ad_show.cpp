/*
 * Carries one request for a full-screen ad from the choice of units to its result. The constructor
 * chooses, Begin reports the call and either fails or goes on to Display, and the callback given
 * to the unit leads to End or to DisplaySecond, which runs Choose and Begin again on the same
 * object. payload_ gathers facts on the way and goes out with the events that LogEvent sends. The
 * unit's own events come in through Hear. A shared_ptr must own the object, for Display calls
 * shared_from_this.
 */
#include "ads/shows/ad_show.h"

#include "ads/known/log.h"
#include "ads/shows/impression_reports.h"
#include "base/context.h"

namespace ads {

namespace {

// An ad that fills the screen takes every touch. It may need a moment to come.
constexpr double longestWaitForAd = 5;  // seconds

constexpr ByAdType<const char*> formats{"interstitial", "rewardedVideo"};

double Now() { return base::Context::Current().Frames().realTime; }

}  // namespace

AdShows::AdShow::AdShow(AdShows& shows, AdType type, std::string placement)
    : shows_(shows), type_(type), placement_(std::move(placement)) {
  Choose();
}

void AdShows::AdShow::Choose() {
  LogInfo("{0}({1})", {showNames[type_], placement_});
  // The second ad of a pair starts with a fresh payload, so nothing of the first gets into its
  // events.
  payload_ = {};
  adUnits_ = shows_.Select(type_, payload_);
}

AdShowResult AdShows::AdShow::Begin() {
  const auto unit = Unit();
  // This count goes up for calls that fail, too; showSuccessCount has only those that reach
  // Display.
  Merge(payload_, {{"count", ++services_.stats.showCount[type_]},
                   {"placement", placement_},
                   {"funnel_id", unit ? base::EventValue(unit->FunnelId()) : nullptr}});
  LogEvent(AnalyticEvents::AdCall);
  if (!shows_.supply_) {
    LogEvent(AnalyticEvents::AdCallFailNotInitialized);
    return Fail(type_, "Not initialized");
  }
  if (!unit || !unit->IsLoaded()) {
    const bool isStillLoading = unit && unit->IsLoading();
    LogEvent(isStillLoading ? AnalyticEvents::AdCallFailStillLoading : AnalyticEvents::AdCallFailNoAdToShow);
    shows_.supply_->Request(type_);
    return Fail(type_, "No ad to show");
  }
  const auto adInfo = unit->AdInfo();
  Display(unit);
  return {true, finished_.Get(), adInfo, ads_};
}

void AdShows::AdShow::Display(const std::shared_ptr<AdUnit>& unit) {
  // Set before adWillBeShown, so its listeners already find IsShowingAd true and cannot start
  // another show.
  isOn_ = true;
  shows_.show_ = shared_from_this();
  shows_.adWillBeShown({type_, placement_});

  SetAdUnitAnalyticsPayload(payload_, *unit);
  std::vector<const IAdUnit*> cached;
  for (const auto& each : adUnits_)
    if (each->IsLoaded()) cached.push_back(each.get());
  services_.analytics.LogEvent(AnalyticEvents::AdCached[type_],
                               GetPayloadForAdCachedEvent(*unit, cached, services_.stats.showCount[type_]));
  LogEvent(AnalyticEvents::AdCallSuccess);
  SetCrashMetadata(services_.proxy, std::string(analyticsTypes[type_]), unit->AdInfo());

  startedTime_ = Now();
  ++services_.stats.showSuccessCount[type_];
  ads_->push_back(unit->AdInfo());
  Hear(unit);
  // Asked before Show, because the callback changes the counter.
  const bool isPair = IsFirstOfPair();
  LogInfo("Show adunit {0}", {unit->ToText()});
  if (type_ == AdType::Interstitial) services_.interstitialController.InterstitialWillBeShown(placement_);
  unit->Show(
      [self = shared_from_this(), isPair](bool isRewarded) { isPair ? self->DisplaySecond() : self->End(isRewarded); });
}

bool AdShows::AdShow::IsFirstOfPair() const {
  if (type_ == AdType::RewardedVideo) return false;
  const auto before = shows_.backToBack_.ImpressionsBefore(placement_);
  LogInfo("Back to back interstitial counter is {0}", {before});
  // At 0 a pair is due, but it needs a second unit. With just one, a single ad is shown, the
  // counter stays at 0 and the pair remains due.
  return before == 0 && adUnits_.size() > 1;
}

// Without another ad, one was enough.
void AdShows::AdShow::DisplaySecond() {
  LogInfo("Only first interstitial finished");
  // Must come before Begin, which would otherwise see 0 and start another pair. With a frequency
  // of 2 this sets 3, End counts down to 2, and two single ads follow before the next pair.
  shows_.backToBack_.Restart(placement_);
  Choose();
  if (!Begin().wasShown) End(true);
}

void AdShows::AdShow::End(bool isRewarded) {
  LogInfo("{0} finished with result: {1}", {showNames[type_], isRewarded});
  if (type_ == AdType::Interstitial) shows_.backToBack_.CountDown(placement_);
  services_.interstitialController.AdWasShown(type_, placement_, ads_->back().networkName);
  services_.proxy.SetCrashMetadata("successful_creative_id", ads_->back().creativeId);
  shows_.adWasShown({type_, placement_, *ads_});
  // Listeners of adWasShown still see the show as on; whoever waits for finished_ finds it over
  // and may start the next.
  isOn_ = false;
  // An interstitial always finishes with true, a rewarded ad only with its reward.
  finished_.Set(isRewarded || type_ == AdType::Interstitial);
}

void AdShows::AdShow::EndIfSilent() {
  // A touch 4 seconds after the start changes nothing; from 5 seconds on, the unit is told to end
  // the show.
  if (Now() - startedTime_ >= longestWaitForAd) unit_->EndSilentShow();
}

// ---- What becomes of the ad

// Both of a pair may come from the same unit.
void AdShows::AdShow::Hear(const std::shared_ptr<AdUnit>& unit) {
  // Subscribing again would report each event twice. A different unit is added to the first, whose
  // subscriptions stay.
  if (unit == std::exchange(unit_, unit)) return;
  auto& events = unit->events;
  subscriptions_.push_back(events.shown.Subscribe([this, &unit = *unit](const AdInfo& ad) { OnShown(unit, ad); }));
  subscriptions_.push_back(events.clicked.Subscribe([this](const AdInfo&) { LogEvent(AnalyticEvents::AdClick); }));
  subscriptions_.push_back(events.hidden.Subscribe([this](const AdInfo&) { OnHidden(); }));
  subscriptions_.push_back(
      events.failedToDisplay.Subscribe([this](const ErrorInfo& error) { OnFailedToDisplay(error); }));
}

void AdShows::AdShow::OnShown(const AdUnit& unit, const AdInfo& adInfo) {
  SetAdInfoAnalyticsPayload(payload_, adInfo);
  LogEvent(AnalyticEvents::AdImpressionOfType);
  ProcessAdRevenue(services_.proxy, adInfo, unit.Mediation(), formats[type_]);
  services_.stats.CountImpression(type_);
  SendAdEvent(services_.proxy.Analytics(), AnalyticEvents::AdImpression);
  shows_.impression(type_);
}

void AdShows::AdShow::OnHidden() {
  // In milliseconds: 2.5 seconds since the start give 2500.
  payload_.Set("time", (Now() - startedTime_) * 1000);
  LogEvent(AnalyticEvents::AdClose);
}

void AdShows::AdShow::OnFailedToDisplay(const ErrorInfo& error) {
  payload_.Set("error", error.message);
  LogEvent(AnalyticEvents::AdFailedToDisplay);
}

void AdShows::AdShow::LogEvent(const AnalyticEvents::Names& names) const {
  services_.analytics.LogEvent(names[type_], payload_);
}

}  // namespace ads
