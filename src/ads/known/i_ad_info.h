#pragma once
#include <string>
#include <utility>

namespace ads {

// What a provider tells of an ad. An unknown network or creative is called "null".
struct AdInfo {
  std::string adUnitId;
  std::string auctionId;  // empty without an auction
  std::string networkName;
  std::string creativeId;
  double revenue = 0;  // in US dollars, for this one impression; -1 if nobody knows

  // There is no ad.
  static AdInfo Empty(std::string adUnitId) { return {std::move(adUnitId), {}, "null", "null", 0}; }
  bool operator==(const AdInfo&) const = default;
};

// Why there is no ad.
struct ErrorInfo {
  std::string adUnit;
  std::string auctionId;
  std::string message;
};

}  // namespace ads
