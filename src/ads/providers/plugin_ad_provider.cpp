/*
 * Turns JSON messages from the platform's side into the provider's events. A message reaches the
 * scene object, OnMessage parses it, and ProcessCallback looks up its action in a table that gives
 * the ad type and the kind of news, converts the rest and tells it. If that throws,
 * OnSenselessNews uses the same table to settle what the message was about, so that no load or
 * show stays open because of it.
 */
#include "ads/providers/plugin_ad_provider.h"

#include <algorithm>

#include "ads/known/log.h"
#include "base/attempt.h"
#include "base/json.h"
#include "engine/engine.h"
#include "sdk/i_ad_report.h"

namespace ads {

namespace {

using sdk::AdNews;

// One row of the table: what an action's name says about the ad type and the news.
struct Action {
  std::string_view name;
  AdType type;
  AdNews news;

  // After either of these the ad is no longer on screen, so the show has to end even if the rest
  // of the message can't be read.
  bool EndsShow() const { return news == AdNews::Hidden || news == AdNews::DisplayFailed; }
};
// The names must match the messages letter by letter. They follow no strict pattern,
// "AdFailedToDisplay" for one type and "AdDisplayFailed" for the other, so a row can't be derived
// from its counterpart. A name without a row is ignored.
constexpr Action actions[] = {
    {"OnInterstitialLoadedEvent", AdType::Interstitial, AdNews::Loaded},
    {"OnInterstitialLoadFailedEvent", AdType::Interstitial, AdNews::LoadFailed},
    {"OnInterstitialAdFailedToDisplayEvent", AdType::Interstitial, AdNews::DisplayFailed},
    {"OnInterstitialAdRevenuePaidEvent", AdType::Interstitial, AdNews::RevenuePaid},
    {"OnInterstitialAdClickedEvent", AdType::Interstitial, AdNews::Clicked},
    {"OnInterstitialAdHiddenEvent", AdType::Interstitial, AdNews::Hidden},
    {"OnInterstitialAdExpiredEvent", AdType::Interstitial, AdNews::Expired},
    {"OnRewardedAdLoadedEvent", AdType::RewardedVideo, AdNews::Loaded},
    {"OnRewardedAdLoadFailedEvent", AdType::RewardedVideo, AdNews::LoadFailed},
    {"OnRewardedAdDisplayFailedEvent", AdType::RewardedVideo, AdNews::DisplayFailed},
    {"OnRewardedAdRevenuePaidEvent", AdType::RewardedVideo, AdNews::RevenuePaid},
    {"OnRewardedAdClickedEvent", AdType::RewardedVideo, AdNews::Clicked},
    {"OnRewardedAdReceivedRewardEvent", AdType::RewardedVideo, AdNews::RewardReceived},
    {"OnRewardedAdHiddenEvent", AdType::RewardedVideo, AdNews::Hidden},
};

// Null for an unknown name. Otherwise it points into the constant table and stays valid.
const Action* FindAction(std::string_view name) {
  const auto* found = std::ranges::find(actions, name, &Action::name);
  return found == std::end(actions) ? nullptr : found;
}

// What is no text counts as none.
std::string TextOf(const base::Json& value) { return value.is_string() ? value.get<std::string>() : ""; }

// `absent` stands in for a missing member alone. One that is there but holds null or a number
// gives "": with "null" as the default, {"creative_id": null} still becomes "".
std::string TextOr(const std::string& absent, const base::Json& payload, const char* member) {
  return payload.contains(member) ? TextOf(payload[member]) : absent;
}

}  // namespace

void PluginAdProvider::CreateCallbackHelper() {
  auto& helper = engine::Engine::Current().Scene().Lasting().AddChild(CallbackHelperName()).Add<CallbackHelper>();
  // The lambda holds this, so the subscription is a member and goes when the provider goes.
  callback_ = helper.callback.Subscribe([this](const std::string& message) { OnMessage(message); });
}

void PluginAdProvider::OnMessage(const std::string& message) {
  // What bids for an ad is nobody else's business.
  if (message.find("\"token\"") == std::string::npos)
    LogVerbose("[{0}] MessageFromNative \"{1}\"", {NameForLogs(), message});
  const auto payload = base::Json::parse(message);
  const auto action = TextOf(payload.at("action"));
  // The action was read beforehand, because the fallback needs it when the rest of the message
  // fails.
  if (!base::Attempt(NameForLogs() + " told " + action, [&] { ProcessCallback(action, payload); }))
    OnSenselessNews(action, TextOr("", payload, "adunit_id"));
}

// Whichever ad it was, there is none: nobody shall wait for it.
void PluginAdProvider::OnSenselessNews(const std::string& action, const std::string& adUnitId) {
  const auto* known = FindAction(action);
  if (!known) return;
  // For example, a hidden event without "network_name" throws in ConvertAdInfo before TellHidden
  // is reached, so the show is ended here instead.
  if (known->EndsShow()) EndSilentShow(known->type);
  // Without an id there is no telling whose load has failed, so nothing is said.
  if (known->news == AdNews::Loaded && !adUnitId.empty())
    adEvents[known->type].failedToLoad({adUnitId, {}, "What was loaded makes no sense"});
}

void PluginAdProvider::ProcessCallback(const std::string& action, const base::Json& payload) {
  const auto* known = FindAction(action);
  if (!known) return;
  const auto& events = adEvents[known->type];
  switch (known->news) {
    case AdNews::Loaded:
      return events.loaded(ConvertAdInfo(payload));
    case AdNews::LoadFailed:
      return events.failedToLoad(ConvertErrorInfo(payload));
    case AdNews::DisplayFailed:
      // The end of a show and the reward go through the base's Tell methods, while the other news
      // goes straight to the events.
      return TellFailedToDisplay(known->type, ConvertErrorInfo(payload));
    case AdNews::RevenuePaid:
      return events.shown(ConvertAdInfo(payload));
    case AdNews::Clicked:
      return events.clicked(ConvertAdInfo(payload));
    case AdNews::RewardReceived:
      return TellRewarded(known->type);
    case AdNews::Hidden:
      return TellHidden(known->type, ConvertAdInfo(payload));
    case AdNews::Expired:
      return events.expired(TextOf(payload.at("adUnitId")));
  }
}

// Unit and network must be there, or `at` throws and the message counts as senseless. Creative and
// revenue may be missing: revenue is then -1, which can be told from a real 0. A revenue that is
// there but isn't a number throws too.
AdInfo PluginAdProvider::ConvertAdInfo(const base::Json& payload) const {
  return {TextOf(payload.at("adunit_id")),
          {},
          TextOf(payload.at("network_name")),
          TextOr("null", payload, "creative_id"),
          payload.value("revenue", -1.0)};
}

// Needs the unit alone; a missing error text becomes "".
ErrorInfo PluginAdProvider::ConvertErrorInfo(const base::Json& payload) const {
  return {TextOf(payload.at("adunit_id")), {}, TextOr("", payload, "error_message")};
}

}  // namespace ads
