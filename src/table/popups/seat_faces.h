#pragma once
#include <vector>

#include "engine/movement/state_machine.h"
#include "engine/ui/picture.h"
#include "meta/i_avatars.h"

namespace table {

// The four players as a popup shows them: with the faces that they chose, or with animated ones.
class SeatFaces : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Picture>> staticAvatars;  // by seat
  std::vector<engine::Ref<engine::SceneObject>> staticAvatarsContainers;
  std::vector<engine::Ref<engine::SceneObject>> animatedAvatarsContainers;
  std::vector<engine::Ref<engine::StateMachine>> usAvatarsAnimators;
  std::vector<engine::Ref<engine::StateMachine>> themAvatarsAnimators;

  void SetUp(const meta::IAvatars* avatars, bool avatarsEnabled);
  void SetTriggers(const char* us, const char* them);
};
BOOST_DESCRIBE_STRUCT(SeatFaces, (engine::Component),
                      (staticAvatars, staticAvatarsContainers, animatedAvatarsContainers, usAvatarsAnimators,
                       themAvatarsAnimators))

}  // namespace table
