#pragma once
#include <string>

#include "ads/i_ad_manager.h"
#include "ads/rules/ads_config_manager.h"
#include "sdk/i_mediation.h"
#include "sdk/i_pre_bids.h"

namespace ads {

// Lets one more network bid before the mediation asks the others: for the first interstitial, and for each banner.
class MAXAmazonHelper {
 public:
  MAXAmazonHelper(sdk::IPreBids& preBids, sdk::IMediation& mediation, const AdsConfigManager& configManager)
      : preBids_(preBids), mediation_(mediation), configManager_(configManager) {}

  // Without a key there are no such bids.
  void Init(bool enableLogs);
  void LoadInterstitial(const std::string& adUnitId);
  void CreateBanner(const std::string& bannerAdUnitId, BannerType bannerType);

 private:
  const AmazonSettings& Settings() const { return configManager_.Config()->amazonSettings; }
  void Load(sdk::AdFormat format, const std::string& adUnitId, sdk::PreBidRequest request);

  sdk::IPreBids& preBids_;
  sdk::IMediation& mediation_;
  const AdsConfigManager& configManager_;
  bool amazonSdkInitialized_ = false;
  bool isFirstInterstitialLoad_ = true;
};

}  // namespace ads
