#pragma once
#include <map>
#include <optional>
#include <string>

#include "ads/known/i_proxy.h"
#include "ads/providers/native_ad_provider.h"

namespace ads {

// With it a network can be asked to bid.
struct BiddingTokenInfo {
  std::string adUnit;
  std::string token;
};

// What a bidder is asked for.
struct BidRequest {
  std::string auctionId{};
  std::string biddingToken{};
  std::string adUnitId{};
  float cpmFloor = -1;
  std::string idfa{};
};

// The base of the networks whose interstitials are sold at our own auction. The winner's price is what the ad earns.
class NativeBksAdProvider : public NativeAdProvider {
 public:
  NativeBksAdProvider(sdk::INativeAds& nativeAds, IProxy& proxy) : NativeAdProvider(nativeAds), proxy_(proxy) {}

  SafeEvent<const BiddingTokenInfo&> tokenCollected;
  SafeEvent<const ErrorInfo&> tokenFailedToCollect;

  // The ad for which somebody has already bid.
  void RequestInterstitial(const std::string& adUnitId, const std::string& bidPayload) {
    NativeAdUnit(adUnitId).RequestWithBidPayload(bidPayload, TestMode());
  }

 protected:
  // The network's name at auctions, and how it wants to be asked.
  virtual std::string BksName() const = 0;
  virtual base::Json CreateBiddingRequest(const BidRequest& request) const = 0;
  // The end of every such request: the device, the app, which the network knows by something more, and what is for
  // sale.
  static void AddTerms(base::Json& bid, const BidRequest& request, base::Json app, bool isTest);

  void Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings) override;
  void ProcessCallback(const std::string& action, const base::Json& payload) override;
  AdInfo ConvertAdInfo(const base::Json& payload) const override;
  ErrorInfo ConvertErrorInfo(const base::Json& payload) const override;

 private:
  struct TokenAnswer {
    std::string token;
    std::optional<std::string> error;
  };
  struct WonAuction {
    std::string id;
    float price = 0;  // for a thousand impressions
  };

  base::Task<> LoadFromAuction(std::string adUnitId, float cpmFloor);
  base::Task<> Bid(BidRequest request);
  base::Task<TokenAnswer> CollectToken(const std::string& adUnitId);
  void Fail(const BidRequest& request, const std::string& message) const;
  std::string ServerAddress() const;

  IProxy& proxy_;
  // By the ids of their units.
  std::map<std::string, base::Completion<TokenAnswer>> tokenRequests_;
  std::map<std::string, WonAuction> wonAuctions_;
};

}  // namespace ads
