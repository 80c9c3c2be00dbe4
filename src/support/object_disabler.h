#pragma once
#include <vector>

#include "engine/scene/scene_object.h"

namespace support {

// Takes away what would be in the way of its object, for as long as that is there.
class VelmorZendeskObjectDisabler : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> objectsToDisable;

 protected:
  void Enabled() override { SetAllActive(false); }
  void Disabled() override { SetAllActive(true); }

 private:
  void SetAllActive(bool isActive) const {
    for (const auto& object : objectsToDisable)
      if (object) object->SetActive(isActive);
  }
};
BOOST_DESCRIBE_STRUCT(VelmorZendeskObjectDisabler, (engine::Component), (objectsToDisable))

}  // namespace support
