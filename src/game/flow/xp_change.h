#pragma once
#include <cstdint>

namespace game {

// What a won game did to the player's experience.
struct XpChange {
  std::int64_t previousLevel = 0;
  std::int64_t level = 0;
  std::int64_t currentLevelXp = 0;
  std::int64_t totalXpToNextLevel = 0;  // none at the top level
  std::int64_t earnedXp = 0;
  std::int64_t totalXp = 0;

  bool operator==(const XpChange&) const = default;

  float LevelNormalizedProgress() const {
    return totalXpToNextLevel <= 0 ? 1 : static_cast<float>(currentLevelXp) / static_cast<float>(totalXpToNextLevel);
  }
  bool IsLevelUp() const { return previousLevel < level; }
};

}  // namespace game
