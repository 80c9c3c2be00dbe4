/*
 * Plays a games service in memory: tasks are finished when they are returned, and what is reported
 * gathers in public fields that can be read or preset. The sign-in status governs the user id, but
 * achievements are taken down whatever it is.
 */
#pragma once
#include <map>
#include <utility>

#include "sdk/i_games_service.h"
#include "sdk/write_down.h"

namespace sdk {

// A player who is always signed in, and a service that writes down what it is told.
class SimulatedGamesService : public IGamesService {
 public:
  // Descriptions are optional; without them the loaded list is empty.
  explicit SimulatedGamesService(std::vector<AchievementDescription> itsDescriptions = {})
      : descriptions(std::move(itsDescriptions)) {}

  std::vector<AchievementDescription> descriptions;
  SignInStatus signInStatus = SignInStatus::Success;
  std::vector<std::string> unlocks;  // in their order, repeated ones too
  std::map<std::string, std::int32_t, std::less<>> steps;
  int screensShown = 0;

  // Gives the status as it is at the call; changing the field later doesn't alter a task already
  // handed out.
  base::Task<SignInStatus> SignIn() override { return base::Task<SignInStatus>::FromResult(signInStatus); }
  base::Task<SignInStatus> SignInManually() override { return SignIn(); }
  std::string UserId() const override { return signInStatus == SignInStatus::Success ? "simulated-player" : ""; }

  base::Task<std::vector<AchievementDescription>> LoadAchievementDescriptions() override {
    return base::Task<std::vector<AchievementDescription>>::FromResult(descriptions);
  }
  void UnlockAchievement(std::string_view id) override { WriteDown(unlocks, std::string(id)); }
  // An unknown id starts at 0, so counts of 2 and 3 leave 5.
  void IncrementAchievement(std::string_view id, std::int32_t count) override { steps[std::string(id)] += count; }
  void ShowAchievementsUI() override { ++screensShown; }
};

}  // namespace sdk
