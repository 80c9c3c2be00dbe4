/*
 * Turns an AdReport into the JSON text that a plug-in would send, and hands it to a scene object
 * through the engine. SendAdNews builds the message with MessageOf and leaves the sending to
 * SendAdMessage, which also takes ready-made messages. The format and the news choose the action,
 * and the kind of news decides which other fields go along.
 */
#include "sdk/ad_messages.h"

#include "base/json.h"
#include "engine/engine.h"

namespace sdk {

namespace {

// In the order of AdNews; empty where a plug-in has nothing to tell.
constexpr const char* interstitialActions[] = {
    "OnInterstitialLoadedEvent",        "OnInterstitialLoadFailedEvent", "OnInterstitialAdFailedToDisplayEvent",
    "OnInterstitialAdRevenuePaidEvent", "OnInterstitialAdClickedEvent",  "",
    "OnInterstitialAdHiddenEvent",      "OnInterstitialAdExpiredEvent"};
// News is the index here, so a new value in AdNews needs an entry at the same position in both
// tables.
constexpr const char* rewardedActions[] = {"OnRewardedAdLoadedEvent",        "OnRewardedAdLoadFailedEvent",
                                           "OnRewardedAdDisplayFailedEvent", "OnRewardedAdRevenuePaidEvent",
                                           "OnRewardedAdClickedEvent",       "OnRewardedAdReceivedRewardEvent",
                                           "OnRewardedAdHiddenEvent",        ""};

// An expired ad spells its unit's id in another way.
base::Json MessageOf(const AdReport& report) {
  const auto& actions = report.format == AdFormat::Rewarded ? rewardedActions : interstitialActions;
  base::Json message{{"action", actions[std::size_t(report.news)]}};
  if (report.news == AdNews::RewardReceived) return message;
  if (report.news == AdNews::Expired) {
    message["adUnitId"] = report.adUnitId;
    return message;
  }
  message["adunit_id"] = report.adUnitId;
  // The code itself isn't sent, it only selects the fields: a LoadFailed with code 5 carries "No
  // fill" and no network, creative or revenue.
  if (report.errorCode) {
    message["error_message"] = report.news == AdNews::LoadFailed ? "No fill" : "The ad is gone";
  } else {
    message["network_name"] = report.ad.networkName;
    message["creative_id"] = report.ad.creativeIdentifier;
    message["revenue"] = report.ad.revenue;
  }
  return message;
}

}  // namespace

void SendAdMessage(const std::string& object, const base::Json& message) {
  engine::Engine::Current().SendMessage(object, "MessageFromNative", message.dump());
}

void SendAdNews(const std::string& object, const AdReport& report) { SendAdMessage(object, MessageOf(report)); }

}  // namespace sdk
