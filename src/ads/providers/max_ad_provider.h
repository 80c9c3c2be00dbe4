/*
 * Puts the mediation behind the common AdProvider interface: loads, shows and banner calls go out
 * to it, and its news comes back through the report handlers, where a full-screen report carries
 * its ad type and a banner report needs none. Pre-bids run beside this through the Amazon helper,
 * which shares the same mediation.
 */
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "ads/providers/ad_provider.h"
#include "ads/providers/max_amazon_helper.h"
#include "sdk/i_mediation.h"

namespace ads {

class IProxy;

// Most ads come from here: the mediation asks many networks for each.
class MAXAdProvider final : public AdProvider {
 public:
  // Holds references, and the provider copies nothing but those, so whatever is passed here must
  // live longer than the provider.
  struct Services {
    sdk::IMediation& mediation;
    sdk::IPreBids& preBids;
    const AdsConfigManager& configManager;
    const IProxy& proxy;
    bool writesDebugLogs = false;
  };

  explicit MAXAdProvider(const Services& services)
      : services_(services), amazon_(services.preBids, mediation_, services.configManager) {}

  std::string Name() const override { return "max"; }
  // Ends when the mediation has started.
  base::Task<> Init() override;
  void CheckIfExpired(AdType type, const std::string& adUnitId) override;

  // Makes a new banner only for another place, unit or floor.
  void ShowBanner(BannerPosition position, float cpmFloor) override;
  void HideBanner() override;
  BannerType GetBannerType() const override;

  void ShowMediationDebugger() override { mediation_.ShowMediationDebugger(); }

 protected:
  void Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings) override;
  void Display(AdType type, const std::string& adUnitId) override;

 private:
  // What a banner was made with. These three values are what a later request has to differ in to
  // need another banner.
  struct CreatedBanner {
    std::string adUnitId;
    BannerPosition position;
    float cpmFloor;
  };

  // All, if the settings name none.
  std::optional<std::vector<std::string>> AdUnitsToInit() const;
  void DisableSequentialLoadingForAdUnits();
  std::vector<AdUnitData> AdUnits() const;
  void SetCpmFloor(sdk::AdFormat format, const std::string& adUnitId, float cpmFloor);
  void CreateBanner(const CreatedBanner& banner);

  void OnReport(const sdk::AdReport& report);
  void OnFullScreenReport(AdType type, const sdk::AdReport& report);
  void OnBannerReport(const sdk::AdReport& report);

  Services services_;
  // Must stay between services_ and amazon_: members start in the order they are declared, this
  // one is bound from the first and handed to the second.
  sdk::IMediation& mediation_ = services_.mediation;
  MAXAmazonHelper amazon_;
  base::Completion<> started_;
  std::optional<CreatedBanner> banner_;
  // Declared last, so it is destroyed before the members above it.
  std::vector<base::Subscription> subscriptions_;
};

}  // namespace ads
