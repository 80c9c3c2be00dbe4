/*
 * Turns the player's XP level into the onboarding state that the manager keeps for the event's
 * type, and sets a cooldown there once the event is completed. The constructor subscribes to the
 * inventory, the event and the manager, then checks the level once itself. What the manager
 * reports for that type is passed on through OnboardingStateChanged.
 */
#include "leaderboards/onboarding.h"

namespace leaderboards {

using liveops::events::EventState;
using liveops::events::OnboardingState;

std::int64_t LevelOf(const meta::IInventory& inventory, const meta::XpConfigManager& experience) {
  return meta::XpUtility::GetState(inventory.QuantityOf(meta::ItemTypes::Xp), *experience.Config()).level;
}

VelmorLeaderboardOnboarding::VelmorLeaderboardOnboarding(std::shared_ptr<liveops::events::Event> event,
                                                         liveops::events::IOnboardingManager& manager,
                                                         meta::IInventory& inventory,
                                                         const meta::XpConfigManager& experience)
    : event_(std::move(event)), manager_(manager) {
  itemChanged_ =
      inventory.OnItemQuantityChanged().Subscribe([this, &inventory, &experience](std::string_view type, std::int64_t) {
        if (type == meta::ItemTypes::Xp) OnLevel(LevelOf(inventory, experience));
      });
  stateChanged_ = event_->stateChanged.Subscribe([this](EventState state) { OnEventState(state); });
  onboardingChanged_ = manager.StateChanged().Subscribe([this](const std::string& type, OnboardingState state) {
    if (type == event_->Type()) OnboardingStateChanged(state);
  });
  // The subscription reacts to later changes of XP; the level already reached is handled here.
  OnLevel(LevelOf(inventory, experience));
}

const liveops::events::LeaderboardOnboardingSchema& VelmorLeaderboardOnboarding::Schema() const {
  return *event_->GetOnboardingSchema<liveops::events::LeaderboardOnboardingSchema>();
}

void VelmorLeaderboardOnboarding::OnLevel(std::int64_t level) {
  const auto& type = event_->Type();
  const auto before = manager_.GetState(type);
  // Relies on the order of the enum: a state greater than Foreshadowing is left as it is, whatever
  // the level.
  if (before > OnboardingState::Foreshadowing) return;
  // With foreshadowLevel 5 and unlockLevel 8, level 4 gives Hidden, 5 to 7 Foreshadowing and 8
  // Unlocked.
  const auto now = level < Schema().foreshadowLevel ? OnboardingState::Hidden
                   : level < Schema().unlockLevel   ? OnboardingState::Foreshadowing
                                                    : OnboardingState::Unlocked;
  if (now != before) manager_.SetState(type, now);
}

void VelmorLeaderboardOnboarding::OnEventState(EventState state) {
  // Tested as a bit, so Completed is also found when combined with other flags.
  const bool isCompleted = (std::int32_t(state) & std::int32_t(EventState::Completed)) != 0;
  const auto cooldown = Schema().cooldown;
  // Set only while the end time is still the default one, so a second Completed doesn't restart
  // the cooldown.
  if (isCompleted && cooldown != base::TimeSpan() && manager_.GetCooldownEndTime(event_->Type()) == base::DateTime())
    manager_.SetCooldown(event_->Type(), cooldown);
}

}  // namespace leaderboards
