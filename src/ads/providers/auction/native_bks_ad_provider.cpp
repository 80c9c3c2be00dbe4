/*
 * Loads interstitials through an auction and leaves the other kinds to the base class. A load
 * collects a bidding token from the network, asks for the idfa and posts a bid request to the
 * server; if the first bid reaches the floor, its payload goes to the ad unit. Won auctions are
 * kept by unit, so that reports converted later get the auction's id and revenue. The coroutines
 * check after their waits whether the provider still lives before they touch its members.
 */
#include "ads/providers/auction/native_bks_ad_provider.h"

#include <boost/algorithm/string/erase.hpp>
#include <boost/algorithm/string/trim.hpp>

#include "ads/known/log.h"
#include "base/json.h"
#include "engine/device/device.h"
#include "foundation/app/command_line.h"
#include "foundation/http/address.h"
#include "foundation/http/engine_http_connection.h"
#include "foundation/http/http_connection_extensions.h"

namespace ads {

namespace {

using base::Json;

constexpr const char* biddingServers = ".bidding.velmor.invalid";

struct BiddingServerRequest {
  // By the bidders' names at the auction. Bid puts in just one, the network of this provider.
  std::map<std::string, Json> bidderData;
};
BOOST_DESCRIBE_STRUCT(BiddingServerRequest, (), (bidderData))

struct SdkRenderingData {
  std::string bidPayload;  // for the network, which makes an ad of it
};
BOOST_DESCRIBE_STRUCT(SdkRenderingData, (), (bidPayload))

struct BidData {
  float price = 0;  // in US dollars for a thousand impressions
  ads::SdkRenderingData sdkRenderingData;
};
BOOST_DESCRIBE_STRUCT(BidData, (), (price, sdkRenderingData))

struct BiddingServerResponse {
  std::vector<BidData> bids;  // the first one wins
};
BOOST_DESCRIBE_STRUCT(BiddingServerResponse, (), (bids))

struct BiddingServerErrorResponse {};
BOOST_DESCRIBE_STRUCT(BiddingServerErrorResponse, (), ())

}  // namespace

// The auction may go on after this call, where the catch in Request can't see its exceptions. That
// is why LoadFromAuction catches them itself.
void NativeBksAdProvider::Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings) {
  if (type != AdType::Interstitial) return NativeAdProvider::Load(type, adUnitId, cpmFloor, settings);
  Detach(LoadFromAuction(adUnitId, cpmFloor));
}

// ---- The auction

base::Task<> NativeBksAdProvider::LoadFromAuction(std::string adUnitId, float cpmFloor) {
  // Taken before the first wait, since the provider may be destroyed during one. From then on
  // neither its members nor its events may be used.
  const auto isAlive = WatchLife();
  try {
    const auto [token, error] = co_await CollectToken(adUnitId);
    if (!isAlive()) co_return;
    if (error) {
      LogError("[{0}] Failed to get bidding token for ad unit \"{1}\" with error: {2}",
               {NameForLogs(), adUnitId, *error});
      // The auction gets its id only when Bid is called, so this failure carries none.
      Fail({.adUnitId = adUnitId}, "Failed to get bidding token: " + *error);
      co_return;
    }
    const auto idfa = co_await proxy_.IDFA().Get();
    if (!isAlive()) co_return;
    co_await Bid({base::Context::Current().Randomness().NextId(), token, adUnitId, cpmFloor, idfa});
  } catch (...) {
    // Also needed here: the exception may have come out of a wait during which the provider was
    // destroyed.
    if (!isAlive()) co_return;
    Fail({.adUnitId = adUnitId}, "Exception with message: \"" + CaughtError(adUnitId).message + "\"");
  }
}

// Another question takes the place of one that was never answered.
base::Task<NativeBksAdProvider::TokenAnswer> NativeBksAdProvider::CollectToken(const std::string& adUnitId) {
  // The new completion has to be in the map before the network is asked, because ProcessCallback
  // looks it up by unit and at() throws if there is none. This is no coroutine: it hands on the
  // completion's task, so the reference to the id isn't used after the call.
  const auto answer = (tokenRequests_[adUnitId] = {}).Get();
  NativeAdUnit(adUnitId).RequestBiddingToken();
  return answer;
}

base::Task<> NativeBksAdProvider::Bid(BidRequest request) {
  const auto isAlive = WatchLife();
  // Refers to the coroutine's own copy of the request, so it stays valid across the wait.
  const auto& adUnitId = request.adUnitId;
  const BiddingServerRequest auction{{{BksName(), CreateBiddingRequest(request)}}};
  // Forgets what the unit won before, or reports after a failed auction would still carry the old
  // id and price.
  wonAuctions_.erase(adUnitId);
  LogInfo("[{0}] Starting bidding request for ad unit \"{1}\"", {NameForLogs(), adUnitId});
  foundation::EngineHttpConnection server(ServerAddress());
  const auto response =
      co_await foundation::Post<BiddingServerResponse, BiddingServerErrorResponse>(server, "bks/auction", auction);
  if (!isAlive()) co_return;
  const bool isEmpty = boost::trim_copy(response.content).empty();  // that is an answer without bids
  // A body with text that can't be read is a failure, while an empty one goes on as an answer with
  // no bids.
  if (response.statusCode != 200 || !(response.data || isEmpty)) {
    LogInfo("[{0}] Bidding request failed for ad unit \"{1}\"", {NameForLogs(), adUnitId});
    co_return Fail(request, "Bid request failed");
  }
  const auto bids = response.data.value_or(BiddingServerResponse()).bids;
  LogInfo("[{0}] Bidding request for ad unit \"{1}\" completed with {2} bids", {NameForLogs(), adUnitId, bids.size()});
  if (bids.empty()) co_return Fail(request, "Bidder made no bids");
  const auto& [price, rendering] = bids.front();
  // A bid equal to the floor is good enough: 2.0 passes a floor of 2.0, and 1.9 doesn't. With the
  // floor at -1, which means none, a price of 0 passes too.
  if (price < request.cpmFloor)
    co_return Fail(request, base::FormatText("Bidder made a bid for ad unit \"{0}\" of {1} which was below the floor "
                                             "of {2}",
                                             {adUnitId, price, request.cpmFloor}));
  // Stored before the ad is requested, because the conversions below look here for the id and the
  // price, and a report might come inside the call.
  wonAuctions_[adUnitId] = {request.auctionId, price};
  RequestInterstitial(adUnitId, rendering.bidPayload);
}

// The kind is fixed, as only interstitials get as far as an auction.
void NativeBksAdProvider::Fail(const BidRequest& request, const std::string& message) const {
  adEvents.interstitial.failedToLoad({request.adUnitId, request.auctionId, message});
}

// An address given on the command line goes first. Otherwise the host begins with the app's id in
// production and with "staging" elsewhere.
std::string NativeBksAdProvider::ServerAddress() const {
  const auto testers = foundation::CommandLine::Get("bksurl").value_or("");
  const auto ours = "https://" + (proxy_.ProductionServerEnvironment() ? proxy_.AppId() : "staging") + biddingServers;
  foundation::Address address(testers.empty() ? ours : testers);
  address.Follow("/");  // whatever its own path was
  return address.Text();
}

void NativeBksAdProvider::AddTerms(Json& bid, const BidRequest& request, Json app, bool isTest) {
  const auto& facts = base::Context::Current().Get<engine::Device>().Facts();
  bid["device"] = {{"ifa", request.idfa},
                   {"lmt", 0},
                   {"dnt", 0},
                   {"os", "android"},
                   {"osv", boost::erase_all_copy(facts.operatingSystem, "iOS ")}};
  // The app arrives with the network's own entries; these two are added to them and replace any of
  // the same name.
  app["ver"] = facts.appVersion;
  app["bundle"] = facts.packageId;
  bid["app"] = std::move(app);
  bid["regs"] = {{"coppa", 0}};
  // Sent as the number 0 or 1, not as a JSON boolean.
  bid["test"] = int(isTest);
  bid["at"] = 2;
  bid["tmax"] = 2000;
  bid["cur"] = Json::array({"USD"});
  bid["imp"] = Json::array({{{"id", "wont-affect-bidding-but-cant-be-null"},
                             {"instl", 1},
                             {"tagid", request.adUnitId},
                             {"bidfloor", base::ToJson(request.cpmFloor)},
                             {"secure", 1},
                             {"banner", {{"w", 0}, {"h", 0}}}}});
}

// ---- What the network tells

void NativeBksAdProvider::ProcessCallback(const std::string& action, const Json& payload) {
  // The base class hears each action first, also the two token actions that are handled here.
  NativeAdProvider::ProcessCallback(action, payload);
  const auto textOf = [&payload](const char* member) { return payload.at(member).get<std::string>(); };
  if (action == "OnTokenCollected") {
    const BiddingTokenInfo info{textOf("adUnitId"), textOf("token")};
    // Listeners hear of the token before Set lets the waiting load go on.
    tokenCollected(info);
    tokenRequests_.at(info.adUnit).Set({info.token, {}});
  }
  if (action == "OnTokenCollectionFailed") {
    const ErrorInfo error{textOf("adUnitId"), {}, textOf("error")};
    tokenFailedToCollect(error);
    // The error, not the empty token, is what makes LoadFromAuction give up.
    tokenRequests_.at(error.adUnit).Set({{}, error.message});
  }
}

AdInfo NativeBksAdProvider::ConvertAdInfo(const Json& payload) const {
  auto adInfo = NativeAdProvider::ConvertAdInfo(payload);
  // A unit that has won no auction keeps what the base class read.
  if (const auto won = wonAuctions_.find(adInfo.adUnitId); won != wonAuctions_.end()) {
    adInfo.auctionId = won->second.id;
    // The price is for a thousand impressions and the revenue for one, so a bid of 5 dollars gives
    // 0.005.
    adInfo.revenue = won->second.price * 0.001F;
  }
  return adInfo;
}

ErrorInfo NativeBksAdProvider::ConvertErrorInfo(const Json& payload) const {
  auto error = NativeAdProvider::ConvertErrorInfo(payload);
  if (const auto won = wonAuctions_.find(error.adUnit); won != wonAuctions_.end()) error.auctionId = won->second.id;
  return error;
}

}  // namespace ads
