#pragma once
#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <map>
#include <string>

#include "base/record.h"

namespace device {

// What a new sound does to the one that matters most in its group.
enum class Behaviour { Interrupt, Overlap, DoNotPlay };
BOOST_DESCRIBE_ENUM(Behaviour, Interrupt, Overlap, DoNotPlay)

// How the game plays a sound; its name is that of the clip, too.
struct SoundEffect {
  float pitchVariation = 0;  // up to 1, up and down
  std::string mixerGroup;
  // Sounds that compete share a group: none plays while a more important one does.
  std::string groupId;
  std::int32_t priorityInGroup = 0;
  Behaviour behaviourOnPriorityCollision = Behaviour::Interrupt;

  static constexpr base::Named names[] = {{"mixerGroup", "group"}};
  static constexpr base::Dialect dialect{.names = base::Dialect::SnakeCase};
};
BOOST_DESCRIBE_STRUCT(SoundEffect, (),
                      (pitchVariation, mixerGroup, groupId, priorityInGroup, behaviourOnPriorityCollision))

using SoundEffects = std::map<std::string, SoundEffect, std::less<>>;

}  // namespace device
