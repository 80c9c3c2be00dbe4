#pragma once
#include <string>

#include "ads/known/i_ad_type.h"
#include "engine/scene/component.h"
#include "engine/ui/interface.h"
#include "engine/ui/text.h"

namespace ads {

// An ad that only says what it stands for, and lasts until it is closed.
class FakeAdScreen : public engine::Component, public engine::IBackHandler {
 public:
  engine::Ref<engine::Text> adType;
  engine::Ref<engine::Text> placement;
  engine::Ref<engine::SceneObject> closeWithoutReward;

  base::Event<> clicked;
  // True if the ad was seen to its end.
  base::Event<bool> closed;

  void Setup(AdType type, const std::string& placementName);
  void AdClicked() { clicked(); }
  void Close() { End(true); }
  void CloseWithNoReward() { End(false); }
  bool BackPressed() override;

 private:
  void End(bool isRewarded);
};
BOOST_DESCRIBE_STRUCT(FakeAdScreen, (engine::Component), (adType, placement, closeWithoutReward))

}  // namespace ads
