#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/task.h"

namespace sdk {

struct AchievementDescription {
  std::string id;
  std::string title;
};

// The platform's service for players: who they are, and what they have achieved in all their games. It alone knows what
// is unlocked, and how many steps an achievement takes.
class IGamesService {
 public:
  enum class SignInStatus { Success, InternalError, Canceled };

  virtual ~IGamesService() = default;

  // Without a word to the player.
  virtual base::Task<SignInStatus> SignIn() = 0;
  virtual base::Task<SignInStatus> SignInManually() = 0;
  virtual std::string UserId() const = 0;

  virtual base::Task<std::vector<AchievementDescription>> LoadAchievementDescriptions() = 0;
  // Never answered.
  virtual void UnlockAchievement(std::string_view id) = 0;
  virtual void IncrementAchievement(std::string_view id, std::int32_t steps) = 0;
  virtual void ShowAchievementsUI() = 0;
};

}  // namespace sdk
