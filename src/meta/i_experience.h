#pragma once
#include <algorithm>
#include <cstdint>

namespace meta {

// What the player's experience comes to.
struct XpState {
  std::int64_t xp = 0;  // all of it
  std::int64_t currentLevelXp = 0;
  std::int64_t totalXpToNextLevel = 0;  // none at the top level
  std::int64_t level = 1;

  std::int64_t XpToNextLevel() const { return std::max<std::int64_t>(totalXpToNextLevel - currentLevelXp, 0); }
  bool operator==(const XpState&) const = default;
};

// The experience as a running game counts it: game.rules.GetAddOn<meta::IGameExperience>().
class IGameExperience {
 public:
  virtual ~IGameExperience() = default;
  virtual XpState State() const = 0;
  virtual XpState StateAtGameStart() const = 0;
};

}  // namespace meta
