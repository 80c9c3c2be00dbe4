#pragma once
#include <functional>

#include "engine/scene/scene_object.h"
#include "sdk/i_mediation.h"

namespace sdk {

// A strip at the edge of the screen, next to what notches cover. On a phone it is as wide as the narrower side.
class AdBanner : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> strip;

  std::function<void()> clicked;

  void SetPlace(BannerPlace place);
  void Click() { clicked(); }
  void Close();

  static bool IsOnTablet();

 protected:
  void Enabled() override { Resized(); }
  void Resized() override;
};
BOOST_DESCRIBE_STRUCT(AdBanner, (engine::Component), (strip))

}  // namespace sdk
