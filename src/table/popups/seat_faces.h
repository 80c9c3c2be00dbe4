#pragma once
#include <vector>

#include "engine/movement/state_machine.h"
#include "engine/ui/picture.h"
#include "meta/i_avatars.h"

namespace table {

// A player in a popup: the face that they chose, or an animated one.
class SeatPicture : public engine::Component {
 public:
  engine::Ref<engine::Picture> staticAvatar;
  engine::Ref<engine::StateMachine> animator;

  void ShowStatic(const std::string& icon);
  void ShowAnimated();
  void SetTrigger(const char* trigger) { animator->SetTrigger(trigger); }
};
BOOST_DESCRIBE_STRUCT(SeatPicture, (engine::Component), (staticAvatar, animator))

// All four of them.
class SeatFaces : public engine::Component {
 public:
  std::vector<engine::Ref<SeatPicture>> seats;

  void SetUp(const meta::IAvatars* avatars, bool avatarsEnabled);
  void SetTriggers(const char* us, const char* them);
};
BOOST_DESCRIBE_STRUCT(SeatFaces, (engine::Component), (seats))

}  // namespace table
