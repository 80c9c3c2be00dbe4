#pragma once
#include <string>
#include <vector>

#include "ads/ad_manager.h"
#include "engine/ui/drop_down.h"
#include "engine/ui/text.h"
#include "ui/stagework/button.h"

namespace ads {

// The testers' screen for one kind of ads: what stands ready, best first, each to be shown with a touch.
class DebugScreenAds : public engine::Component {
 public:
  AdType adType = AdType::Interstitial;
  engine::Ref<engine::DropDown> placements;
  std::vector<engine::Ref<engine::Text>> adUnits;  // each lies on the button of its unit
  engine::Ref<ui::stagework::Button> fakeAdButton;
  engine::Ref<engine::Text> fakeAdLabel;

  base::Event<> showBegan;
  base::Event<> showEnded;

  void Init(AdManager& manager);
  void Refresh();
  void ShowAdUnit(int index);
  void LoadOrExpireFakeAd();

 private:
  void FillPlacements();
  void UpdateAdUnits();
  void UpdateFakeAdButton();
  base::Task<> Show(std::shared_ptr<AdUnit> unit);

  AdManager* manager_ = nullptr;
  AdUnits shownUnits_;
  base::Subscription placementChanged_;
};
BOOST_DESCRIBE_STRUCT(DebugScreenAds, (engine::Component), (adType, placements, adUnits, fakeAdButton, fakeAdLabel))

}  // namespace ads
