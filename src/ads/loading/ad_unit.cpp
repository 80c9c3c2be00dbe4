/*
 * Takes one ad at a time from request to end, moving between Idle, Loading and Loaded. Request()
 * asks the provider, whose events come back through Hear() to the handlers. These first bring
 * state and ad info up to date, then report where there is something to report, and pass the news
 * on through the unit's own events last. That order matters, because a listener may ask for the
 * next ad inside the event.
 */
#include "ads/loading/ad_unit.h"

#include <utility>

#include "ads/known/log.h"
#include "base/context.h"

namespace ads {

namespace {

// These overloads let Hear() filter by id with one template, whatever kind of news the event
// carries.
const std::string& IdIn(const AdInfo& adInfo) { return adInfo.adUnitId; }
const std::string& IdIn(const ErrorInfo& error) { return error.adUnit; }
const std::string& IdIn(const std::string& adUnitId) { return adUnitId; }

}  // namespace

AdUnit::AdUnit(AdProvider& provider, AdType type, AdUnitDataExtended settings, const AdUnitServices& services)
    : provider_(provider),
      type_(type),
      settings_(std::move(settings)),
      services_(services),
      adUnitId_(settings_.adUnit.AdUnitId()),
      adInfo_(ads::AdInfo::Empty(adUnitId_)) {
  Hear(&AdEvents::loaded, &AdUnit::OnLoaded);
  Hear(&AdEvents::failedToLoad, &AdUnit::OnFailedToLoad);
  Hear(&AdEvents::shown, &AdUnit::OnShown);
  Hear(&AdEvents::clicked, &AdUnit::OnClicked);
  Hear(&AdEvents::hidden, &AdUnit::OnHidden);
  Hear(&AdEvents::failedToDisplay, &AdUnit::OnFailedToDisplay);
  Hear(&AdEvents::expired, &AdUnit::OnExpired);
}

// Several units share a provider.
template <class News>
void AdUnit::Hear(SafeEvent<const News&> AdEvents::* event, void (AdUnit::*handler)(const News&)) {
  subscriptions_.push_back((provider_.adEvents[type_].*event).Subscribe([this, handler](const News& news) {
    // The provider's event is shared by its units of this type, so news with another id is dropped
    // here.
    if (IdIn(news) == adUnitId_) (this->*handler)(news);
  }));
}

// ---- The way of an ad

void AdUnit::Request(std::int32_t retryCount) {
  Log("Request");
  if (!IsConfigured() || state_ != State::Idle) {
    return LogInfo("Request {0} skipped: configured={1} loading={2} loaded={3}",
                   {spokenTypes[type_], IsConfigured(), IsLoading(), IsLoaded()});
  }
  services_.publisherSignals.SetSignals();
  // The count runs over all units of this type that share the stats, not over this one alone.
  requestCount_ = ++services_.stats.requestCount[type_];
  funnelId_ = services_.stats.NextFunnelId();
  // Taken over only now. SetSettings() may bring another id while an ad is loading or held, and
  // news about that ad still comes under the old one.
  adUnitId_ = settings_.adUnit.AdUnitId();
  cpmFloor_ = cpmFloorProvider_.CpmFloor(settings_.cpmFloor, slot_->baseCpmFloor, ToText());
  LogEvent(AnalyticEvents::AdRequest,
           {{"count", requestCount_}, {"retry_count", retryCount}, {"cpm_floor", cpmFloor_}});
  requestStartedTime_ = base::Context::Current().Clock().UtcNow();
  if (!provider_.Initialized()) return;
  // Set before the call, because a provider may answer inside it and OnFailedToLoad() ignores
  // failures while the unit isn't loading.
  state_ = State::Loading;
  provider_.Request(type_, adUnitId_, cpmFloor_, settings_.adUnit);
}

void AdUnit::Hold(ads::AdInfo ad) {
  adInfo_ = std::move(ad);
  state_ = State::Loaded;
}

void AdUnit::OnLoaded(const ads::AdInfo& adInfo) {
  Hold(adInfo);
  // This moves the floor of the next request; cpmFloor_ keeps the one that this ad was asked with,
  // for the report below.
  cpmFloorProvider_.OnLoaded(settings_.cpmFloor);
  Log("Loaded");
  Payload payload{
      {"count", requestCount_}, {"time", MillisecondsSinceRequest()}, {"adunit_tag", Tag()}, {"cpm_floor", cpmFloor_}};
  SetAdInfoAnalyticsPayload(payload, adInfo);
  LogEvent(AnalyticEvents::AdRequestSuccess, std::move(payload));
  events.loaded(adInfo);
}

// Some networks tell it twice, and whoever hears it asks again.
void AdUnit::OnFailedToLoad(const ErrorInfo& error) {
  if (!IsLoading()) return;
  adInfo_ = ads::AdInfo::Empty(adUnitId_);
  // Has to happen before the event at the end: the loader calls Load() from it, which does nothing
  // while a unit is loading.
  state_ = State::Idle;
  cpmFloorProvider_.OnFailedToLoad(settings_.cpmFloor);
  Log("Failed to load");
  Payload payload{{"count", requestCount_},
                  {"time", MillisecondsSinceRequest()},
                  {"cpm_floor", cpmFloor_},
                  {"error", error.message}};
  if (type_ == AdType::Interstitial && !error.auctionId.empty()) payload.Set("auction_id", error.auctionId);
  LogEvent(AnalyticEvents::AdRequestFailedToLoad, std::move(payload));
  events.failedToLoad(error);
}

void AdUnit::CheckIfExpired() {
  // There is no result here; an expiry that the provider tells arrives in OnExpired().
  if (IsLoaded()) provider_.CheckIfExpired(type_, adUnitId_);
}

void AdUnit::OnExpired(const std::string& adUnitId) {
  Log("Expired");
  // Reported before adInfo_ is emptied, as the network's name comes from it.
  LogEvent(AnalyticEvents::AdExpired, {{"network", adInfo_.networkName}});
  // A request under way stays Loading, so its answer still counts.
  if (IsLoaded()) state_ = State::Idle;
  adInfo_ = ads::AdInfo::Empty(adUnitId_);
  events.expired(adUnitId);
}

void AdUnit::Show(PendingShow::Finished finished) {
  // Idle from the start of the show, so the next ad can be requested while this one is on screen.
  // adInfo_ stays until the show ends or a new ad replaces it.
  state_ = State::Idle;
  // The callback takes a copy of the type and not `this`, so it doesn't need the unit to be alive
  // when the show finishes.
  provider_.Show(type_, adUnitId_, [type = type_, finished = std::move(finished)](bool isRewarded) {
    finished(isRewarded || type == AdType::Interstitial);
  });
}

void AdUnit::OnHidden(const ads::AdInfo& adInfo) {
  ForgetShownAd();
  events.hidden(adInfo);
}

void AdUnit::OnFailedToDisplay(const ErrorInfo& error) {
  Log("Failed to display");
  ForgetShownAd();
  events.failedToDisplay(error);
}

// The next one may have come meanwhile.
void AdUnit::ForgetShownAd() {
  if (!IsLoaded()) adInfo_ = ads::AdInfo::Empty(adUnitId_);
}

// ---- How others see it

double AdUnit::RankingRevenue() const { return adInfo_.revenue * settings_.rankingMultiplier * NetworkMultiplier(); }

std::string AdUnit::RankingRevenueDescription() const {
  // Leaves out the network's factor, which is 1 for rewarded videos.
  if (type_ == AdType::RewardedVideo)
    return base::FormatText("{0} * {1}", {adInfo_.revenue, settings_.rankingMultiplier});
  return base::FormatText("{0} * {1} * {2} ({3})",
                          {adInfo_.revenue, settings_.rankingMultiplier, NetworkMultiplier(), adInfo_.networkName});
}

double AdUnit::NetworkMultiplier() const {
  const auto& multipliers = services_.configManager.Config()->networkRankingMultiplier.interstitialRankings;
  const auto found = multipliers.find(adInfo_.networkName);
  // Networks that aren't listed count as 1. An interstitial with revenue 0.02, a ranking
  // multiplier of 1.5 and a network factor of 0.5 ranks at 0.015; a rewarded video with the same
  // figures ranks at 0.03.
  return type_ == AdType::RewardedVideo || found == multipliers.end() ? 1 : found->second;
}

std::string AdUnit::ToText() const {
  return base::FormatText("({0},\"{1}\",{2})", {Mediation(), adUnitId_, shortTypes[type_]});
}

// ---- What it reports

double AdUnit::MillisecondsSinceRequest() const {
  return (base::Context::Current().Clock().UtcNow() - requestStartedTime_).TotalMilliseconds();
}

void AdUnit::LogEvent(const AnalyticEvents::Names& names, Payload payload) const {
  // The slot's ids are read at the moment of the report, so an event after a load carries the
  // request id that the loader has set since.
  Merge(payload, {{"adunit", adUnitId_},
                  {"adunit_tag", Tag()},
                  {"mediation", Mediation()},
                  {"ad_slot_id", AdSlotId()},
                  {"funnel_id", funnelId_},
                  {"request_slot_id", slot_->requestId}});
  services_.analytics.LogEvent(names[type_], std::move(payload));
}

void AdUnit::Log(std::string_view what) const { LogInfo("{0} {1} {2}", {what, spokenTypes[type_], ToText()}); }

}  // namespace ads
