#pragma once
#include <boost/describe/enum.hpp>
#include <string>

// How advertising networks speak of their ads.
namespace sdk {

enum class AdFormat { Interstitial, Rewarded, Banner };
BOOST_DESCRIBE_ENUM(AdFormat, Interstitial, Rewarded, Banner)

enum class AdNews { Loaded, LoadFailed, DisplayFailed, RevenuePaid, Clicked, RewardReceived, Hidden, Expired };
BOOST_DESCRIBE_ENUM(AdNews, Loaded, LoadFailed, DisplayFailed, RevenuePaid, Clicked, RewardReceived, Hidden, Expired)

struct NetworkAd {
  std::string creativeIdentifier;
  std::string networkName;
  double revenue = 0;  // in US dollars, for one impression
  bool operator==(const NetworkAd&) const = default;
};

struct AdReport {
  AdFormat format{};
  AdNews news{};
  std::string adUnitId;
  NetworkAd ad{};     // empty after a failure
  int errorCode = 0;  // of a failure
};

}  // namespace sdk
