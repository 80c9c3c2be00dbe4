/*
 * Serves interstitial and rewarded ads from one list of creatives in the remote config, playing
 * video files that were downloaded beforehand. A request picks a creative whose file is present
 * and keeps it in selected_ for its kind; a show plays that pick, or picks again if it was dropped
 * meanwhile. What happens on the player comes back through the handlers made in Play, which turn
 * it into clicked, rewarded, hidden or failed events. A config update refreshes the unit settings,
 * drops picks that are no longer listed and hands the new list to the downloader.
 */
#include "ads/direct/halvester_ad_provider.h"

#include <algorithm>

#include "ads/known/log.h"
#include "base/attempt.h"
#include "base/context.h"
#include "foundation/logger_factory.h"

namespace ads {

namespace {

// The words that say the same of both kinds.
constexpr ByAdType<const char*> logNames{"interstitial", "rewarded"};
constexpr ByAdType<const char*> showErrors{"Error showing interstitial ad", "Error showing rewarded ad"};
constexpr ByAdType<const char*> usedFor{"", " for rewarded"};
constexpr ByAdType<const char*> clickNames{"Interstitial", "Rewarded"};

}  // namespace

HalvesterAdProvider::HalvesterAdProvider(AdsConfigManager& configManager, IProxy& proxy, Banner& banner,
                                         const AdUnitServices& services)
    : configManager_(configManager),
      proxy_(proxy),
      videoDownloader_(std::make_shared<VideoDownloader>(proxy)),
      videoPlayer_(banner) {
  // UnitSettings reads the config through configManager_, so a config has to be there before this
  // object is built.
  for (const auto type : {AdType::Interstitial, AdType::RewardedVideo})
    adUnits_[type] = std::make_shared<AdUnit>(*this, type, UnitSettings(), services);
}

base::Task<> HalvesterAdProvider::Init() {
  subscriptions_.push_back(configManager_.Updated().Subscribe([this] {
    LogInfo("[Halvester] Remote config updated");
    FollowConfig();
  }));
  subscriptions_.push_back(proxy_.SessionStarted().Subscribe([this] {
    interstitialImpressionsThisSession_ = 0;
    LogInfo("[Halvester] Reset session impression counter");
  }));
  LogInfo("[Halvester] Initialized HalvesterAdProvider");
  SetInitialized();
  // The subscription tells of later updates, so the config that is there already has to be applied
  // by hand.
  FollowConfig();
  return base::Task<>::FromResult();
}

AdUnitDataExtended HalvesterAdProvider::UnitSettings() const {
  AdUnitDataExtended settings;
  settings.adUnit.mediation = Name();
  settings.adUnit.androidAdUnitId = Config().creatives.empty() ? "" : "halvester_interstitial";
  settings.adUnit.tag = "default";
  return settings;
}

void HalvesterAdProvider::FollowConfig() {
  const auto& creatives = Config().creatives;
  for (const auto type : {AdType::Interstitial, AdType::RewardedVideo}) {
    adUnits_[type]->SetSettings(UnitSettings());
    auto& selected = selected_[type];
    // Picks are copies and outlive the config they came from. One whose id has left the list is
    // dropped here, and Play then chooses anew.
    if (selected && std::ranges::find(creatives, selected->id, &HalvesterCreative::id) == creatives.end())
      selected.reset();
  }
  videoDownloader_->StartPreDownloadingVideos(creatives);
}

// ---- Requests

void HalvesterAdProvider::Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData&) {
  LogInfo("[Halvester] Request {0} \"{1}\" cpm: {2}", {spokenTypes[type], adUnitId, cpmFloor});
  // Rewarded requests pass without this check. The counter rises in Play, not here, so an
  // interstitial that was loaded before the limit was reached can still be shown.
  if (type == AdType::Interstitial && IsSessionLimitReached())
    return adEvents[type].failedToLoad({adUnitId, {}, "Session impression limit reached"});
  selected_[type] = SelectCreative();
  if (!selected_[type]) return adEvents[type].failedToLoad({adUnitId, {}, "No suitable creative available"});
  adEvents[type].loaded(Describe(adUnitId, type == AdType::Interstitial ? selected_[type]->id : currentCreativeId_));
}

bool HalvesterAdProvider::IsSessionLimitReached() const {
  const auto limit = Config().perSessionImpressionLimit;
  // A limit below 1 means no limit. With a limit of 3, requests pass while the count is 0, 1 or 2,
  // and fail from 3 on until a new session resets it.
  if (limit < 1 || interstitialImpressionsThisSession_ < limit) return false;
  LogInfo("[Halvester] Session impression limit reached: {0} >= {1}", {interstitialImpressionsThisSession_, limit});
  return true;
}

std::optional<HalvesterCreative> HalvesterAdProvider::SelectCreative() {
  // Holds pointers into the config's own list, in its order. The chosen creative is copied on
  // return, so nothing points there afterwards.
  std::vector<const HalvesterCreative*> available;
  for (const auto& creative : Config().creatives)
    if (videoDownloader_->DownloadedFilePath(creative.videoUrl)) available.push_back(&creative);
  if (available.empty()) return std::nullopt;
  // Both ways give an index into `available`, not into the config's list. Neither can cope with an
  // empty one, hence the return above.
  const auto index = Config().enableProbability ? IndexByProbability(available) : NextIndex(available.size());
  for (const auto* creative : available)
    LogVerbose("[Halvester]  {0} {1} {2} {3}",
               {creative == available[index] ? ">" : " ", creative->id, creative->videoUrl, creative->probability});
  return *available[index];
}

// The probabilities are weights and needn't add up to 1. With weights 1 and 3 the total is 4; a
// random 0.5 gives a drawn 2, the first sum of 1 is too small, the second of 4 is enough, and
// index 1 is chosen.
std::size_t HalvesterAdProvider::IndexByProbability(const std::vector<const HalvesterCreative*>& available) const {
  float total = 0;
  for (const auto* creative : available) total += creative->probability;
  const float drawn = base::Context::Current().Randomness().NextFloat() * total;
  LogInfo("[Halvester] Selected halvester ad by probability {0} from (0, {1}) range", {drawn, total});
  float sum = 0;
  for (std::size_t index = 0; index < available.size(); ++index) {
    sum += available[index]->probability;
    if (drawn <= sum) return index;
  }
  return available.size() - 1;  // after rounding
}

std::size_t HalvesterAdProvider::NextIndex(std::size_t count) {
  LogInfo("[Halvester] Selected halvester ad by index {0}", {std::int64_t(selectCreativeCounter_)});
  // The old value is used, then raised: with 3 films and a counter of 4 this gives index 1. Both
  // kinds of ads share the counter, and the index may jump when the number of downloaded films
  // changes.
  return selectCreativeCounter_++ % count;
}

// ---- Shows

void HalvesterAdProvider::Display(AdType type, const std::string& adUnitId) {
  if (!base::Attempt("ad unit " + adUnitId, [&] { Play(type, adUnitId); }))
    TellFailedToDisplay(type, {adUnitId, {}, showErrors[type]});
}

void HalvesterAdProvider::Play(AdType type, const std::string& adUnitId) {
  auto& selected = selected_[type];
  if (!selected) {
    LogInfo("[Halvester] Selected {0} creative was invalidated, selecting another one", {logNames[type]});
    selected = SelectCreative();
  }
  // Looked up again, because the file may have been forgotten since the request, after a failed
  // show or a config update.
  const auto path = selected ? videoDownloader_->DownloadedFilePath(selected->videoUrl) : std::nullopt;
  if (!path) return TellFailedToDisplay(type, {adUnitId, {}, "No valid creative selected"});

  const auto creative = *selected;
  // Set before the film starts, since the handlers below read it when they describe a click or the
  // end.
  currentCreativeId_ = creative.id;
  LogInfo("[Halvester] Using creative{0}: Id={1}, URL={2}, RedirectURL={3}, CloseDelay={4}",
          {usedFor[type], creative.id, creative.videoUrl, creative.redirectUrl, creative.closeButtonDelayTime});
  // The handlers can run long after this method has returned, so they hold the unit id and the
  // address by value. They also hold `this`, so the provider must outlive the film.
  const auto clicked = [this, type, adUnitId] {
    LogInfo("[HalvesterAd] {0} clicked, opening URL", {clickNames[type]});
    adEvents[type].clicked(Describe(adUnitId, currentCreativeId_));
  };
  // Closing counts as watched, because the close button comes up only after the delay or at the
  // end of the film.
  const auto closed = [this, type, adUnitId] { OnClosed(type, adUnitId, true); };
  const auto failed = [this, type, adUnitId, url = creative.videoUrl](const std::string& message) {
    videoDownloader_->Forget(url);  // or the next request would choose it again
    OnFailed(type, adUnitId, message);
  };
  videoPlayer_.Play(*path, creative.redirectUrl, creative.closeButtonDelayTime, {clicked, closed, failed});
  adEvents[type].shown(Describe(adUnitId, creative.id));
  if (type == AdType::Interstitial) ++interstitialImpressionsThisSession_;
}

void HalvesterAdProvider::OnClosed(AdType type, const std::string& adUnitId, bool isWatched) {
  if (isWatched) TellRewarded(type);
  TellHidden(type, Describe(adUnitId, currentCreativeId_));
}

// The failure is told first, then the hiding. Passing false keeps OnClosed from giving a reward
// for a film that broke.
void HalvesterAdProvider::OnFailed(AdType type, const std::string& adUnitId, const std::string& message) {
  adEvents[type].failedToDisplay({adUnitId, {}, message});
  OnClosed(type, adUnitId, false);
}

AdInfo HalvesterAdProvider::Describe(const std::string& adUnitId, const std::string& creativeId) const {
  return {adUnitId, {}, Name(), creativeId, 0};
}

}  // namespace ads
