#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/task.h"
#include "sdk/i_games_service.h"

namespace meta {

// Tells the platform's games service what the player has achieved. The service decides what becomes of it.
class AchievementProgressReporter {
 public:
  using Descriptions = std::vector<sdk::AchievementDescription>;

  explicit AchievementProgressReporter(sdk::IGamesService& service) : service_(service) {}

  // Without a word to the player, at the start of the app.
  void Authenticate() { base::Detach(LoadAfter(service_.SignIn())); }
  void AuthenticateManually() { base::Detach(LoadAfter(service_.SignInManually())); }
  std::string GetUserId() const { return service_.UserId(); }
  // Never ends for a player who doesn't sign in.
  base::Task<Descriptions> LoadAchievementDescriptions() const { return descriptions_.Get(); }

  void UnlockAchievement(std::string_view id) { service_.UnlockAchievement(id); }
  void IncrementAchievement(std::string_view id, std::int32_t increment) {
    service_.IncrementAchievement(id, increment);
  }
  void ShowAchievementsUI() { service_.ShowAchievementsUI(); }

 private:
  base::Task<> LoadAfter(base::Task<sdk::IGamesService::SignInStatus> signIn);

  sdk::IGamesService& service_;
  base::Completion<Descriptions> descriptions_;
};

}  // namespace meta
