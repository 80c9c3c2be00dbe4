#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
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
  static std::shared_ptr<IGamesService> Simulated();
};

// A player who is always signed in, and a service that writes down what it is told.
class SimulatedGamesService : public IGamesService {
 public:
  explicit SimulatedGamesService(std::vector<AchievementDescription> itsDescriptions = {})
      : descriptions(std::move(itsDescriptions)) {}

  std::vector<AchievementDescription> descriptions;
  SignInStatus signInStatus = SignInStatus::Success;
  std::vector<std::string> unlocks;  // in their order, repeated ones too
  std::map<std::string, std::int32_t, std::less<>> steps;
  int screensShown = 0;

  base::Task<SignInStatus> SignIn() override { return base::Task<SignInStatus>::FromResult(signInStatus); }
  base::Task<SignInStatus> SignInManually() override { return SignIn(); }
  std::string UserId() const override { return signInStatus == SignInStatus::Success ? "simulated-player" : ""; }

  base::Task<std::vector<AchievementDescription>> LoadAchievementDescriptions() override {
    return base::Task<std::vector<AchievementDescription>>::FromResult(descriptions);
  }
  void UnlockAchievement(std::string_view id) override { unlocks.emplace_back(id); }
  void IncrementAchievement(std::string_view id, std::int32_t count) override { steps[std::string(id)] += count; }
  void ShowAchievementsUI() override { ++screensShown; }
};

inline std::shared_ptr<IGamesService> IGamesService::Simulated() { return std::make_shared<SimulatedGamesService>(); }

}  // namespace sdk
