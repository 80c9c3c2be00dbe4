#pragma once
#include <memory>

#include "base/event.h"
#include "liveops/i_event.h"
#include "liveops/i_onboarding_manager.h"
#include "meta/progress/experience.h"

namespace leaderboards {

std::int64_t LevelOf(const meta::IInventory& inventory, const meta::XpConfigManager& experience);

// Leads a player to the first competition: it is announced and opened as the level grows, and followed by a rest.
class VelmorLeaderboardOnboarding {
 public:
  VelmorLeaderboardOnboarding(std::shared_ptr<liveops::events::Event> event,
                              liveops::events::IOnboardingManager& manager, meta::IInventory& inventory,
                              const meta::XpConfigManager& experience);

  base::Event<liveops::events::OnboardingState> OnboardingStateChanged;

 private:
  const liveops::events::LeaderboardOnboardingSchema& Schema() const;
  void OnLevel(std::int64_t level);
  void OnEventState(liveops::events::EventState state);

  std::shared_ptr<liveops::events::Event> event_;
  liveops::events::IOnboardingManager& manager_;
  base::Subscription itemChanged_, stateChanged_, onboardingChanged_;
};

}  // namespace leaderboards
