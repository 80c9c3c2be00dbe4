#include "ads/fake/fake_ad_screen.h"

#include "base/record_json.h"

namespace ads {

void FakeAdScreen::Setup(AdType type, const std::string& placementName) {
  adType->text = "Fake " + base::EnumText(type);
  placement->text = "Placement: " + placementName;
  closeWithoutReward->SetActive(type == AdType::RewardedVideo);
}

bool FakeAdScreen::BackPressed() {
  CloseWithNoReward();
  return true;
}

// Gone before anybody hears of it: the next ad may open at once.
void FakeAdScreen::End(bool isRewarded) {
  if (Object().IsBeingDestroyed()) return;
  Object().Destroy();
  closed(isRewarded);
}

}  // namespace ads
