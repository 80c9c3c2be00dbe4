/*
 * Passes Google's loads and shows on to its SDK, and builds the bidding requests of Meta and
 * Liftoff. Each bidder fills in its own ids and puts the token where its network expects it, then
 * AddTerms adds to the same JSON.
 */
#include "ads/providers/network_ad_providers.h"

#include "ads/i_advertising_id_manager.h"
#include "ads/known/log.h"
#include "ads/providers/ad_formats.h"
#include "base/json.h"

namespace ads {

// ---- Google

base::Task<> GoogleAdProvider::Init() {
  CreateCallbackHelper();
  SetInitialized();
  return base::Task<>::FromResult();
}

void GoogleAdProvider::Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData&) {
  LogInfo("[Google] Request {0} \"{1}\" cpm: {2}", {spokenTypes[type], adUnitId, cpmFloor});
  google_.Request(adFormats[type], adUnitId, cpmFloor);
}

void GoogleAdProvider::Display(AdType type, const std::string& adUnitId) { google_.Show(adFormats[type], adUnitId); }

// ---- Bidders

base::Json MetaAdProvider::CreateBiddingRequest(const BidRequest& request) const {
  // Warns and goes on: the request is built all the same.
  if (request.idfa == AdvertisingIdConstants::ZeroAdvertisingId) LogWarning("[Meta] IDFA is zero. Bidder may not bid");
  // Takes the part before the first underscore: "123_456" gives "123". Without an underscore, find
  // returns npos and the whole id is used.
  const auto publisher = request.adUnitId.substr(0, request.adUnitId.find('_'));
  base::Json bid{
      {"id", request.auctionId}, {"user", {{"buyeruid", request.biddingToken}}}, {"ext", {{"platformid", publisher}}}};
  AddTerms(bid, request, {{"publisher", {{"id", publisher}}}}, TestMode());
  return bid;
}

base::Json LiftoffAdProvider::CreateBiddingRequest(const BidRequest& request) const {
  const auto& appId = configManager_.Config()->mediationSettings.liftoff.androidAppId;
  // Here too the request is still built, with an empty app id.
  if (appId.empty()) LogWarning("[Liftoff] Liftoff App Id was not set. Bidder will not receive any bids.");
  base::Json bid;
  bid["id"] = request.auctionId;
  AddTerms(bid, request, {{"id", appId}}, false);
  // Sets nothing but `ext` of the first impression, so its other members stay as they are.
  bid["imp"][0]["ext"] = {{"vungle", {{"bid_token", request.biddingToken}}}};
  return bid;
}

}  // namespace ads
