/*
 * Asks the pre-bid SDK for a bid and puts the answer, bid or error, on the mediation's ad unit as
 * a local extra parameter. Init has to succeed first: until then both kinds of request return
 * without asking. Each request takes its slot id from the settings and is dropped with a warning
 * if that is empty.
 */
#include "ads/providers/max_amazon_helper.h"

#include "ads/known/log.h"
#include "base/attempt.h"

namespace ads {

void MAXAmazonHelper::Init(bool enableLogs) {
  const auto& key = Settings().androidSdkKey;
  if (key.empty()) {
    LogWarning("Amazon sdk key is null or empty, please double check that it's properly configured");
    return;
  }
  base::Attempt("starting the pre-bids", [&] {
    preBids_.Start(key);
    if (enableLogs) {
      preBids_.SetLogging(true);
      preBids_.SetTestMode(true);
    }
    // Comes last, so if a call above throws, the flag stays false and no bids are asked for.
    amazonSdkInitialized_ = true;
  });
}

void MAXAmazonHelper::LoadInterstitial(const std::string& adUnitId) {
  if (!amazonSdkInitialized_ || !isFirstInterstitialLoad_) return;
  const auto& slotId = Settings().androidInterstitialId;
  if (slotId.empty()) return LogWarning("Amazon interstitial id is null or empty");
  // Spent after the slot id was found, so an empty id doesn't use up the one chance, but before
  // the load, so a failed bid does.
  isFirstInterstitialLoad_ = false;
  Load(sdk::AdFormat::Interstitial, adUnitId, {slotId});
}

void MAXAmazonHelper::CreateBanner(const std::string& bannerAdUnitId, BannerType bannerType) {
  if (!amazonSdkInitialized_) return;
  // Every other banner type is treated as a leaderboard, with its own slot and 728x90 instead of
  // 320x50.
  const bool isSmall = bannerType == BannerType::Banner;
  const auto& slotId = isSmall ? Settings().androidBannerId : Settings().androidLeaderboardId;
  if (slotId.empty()) return LogWarning("Amazon {0} id is null or empty", {isSmall ? "banner" : "leaderboard"});
  Load(sdk::AdFormat::Banner, bannerAdUnitId,
       isSmall ? sdk::PreBidRequest{slotId, 320, 50} : sdk::PreBidRequest{slotId, 728, 90});
}

// The mediation outlives whoever asks it. What goes wrong costs only this bid.
void MAXAmazonHelper::Load(sdk::AdFormat format, const std::string& adUnitId, sdk::PreBidRequest request) {
  request.mediationName = "max";
  const auto tellAs = [&](const char* key) {
    // Format and unit are copied because the answer may come after Load has returned. Capturing
    // the mediation instead of this keeps the answer independent of the helper's life.
    return [&mediation = mediation_, format, adUnitId, key](const std::any& answer) {
      mediation.SetLocalExtraParameter(format, adUnitId, key, answer);
    };
  };
  base::Attempt("a pre-bid", [&] { preBids_.Load(request, tellAs("amazon_ad_response"), tellAs("amazon_ad_error")); });
}

}  // namespace ads
