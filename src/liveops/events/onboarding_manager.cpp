/*
 * Keeps an onboarding state and a cooldown for each event type, and saves all of them after each
 * change.
 */
#include "liveops/events/onboarding_manager.h"

namespace liveops::events {

OnboardingEventData OnboardingManager::DataOf(const std::string& eventType) const {
  const auto found = data_.states.find(eventType);
  // An unknown type reads as default data, and no entry is made for it.
  return found == data_.states.end() ? OnboardingEventData{} : found->second;
}

void OnboardingManager::SetState(const std::string& eventType, OnboardingState state) {
  // Makes the entry if there is none, and leaves its cooldown alone.
  data_.states[eventType].state = state;
  source_.Save(data_);
  stateChanged_(eventType, state);
}

void OnboardingManager::SetCooldown(const std::string& eventType, base::TimeSpan cooldown) {
  auto& data = data_.states[eventType];
  const auto now = dateTimeProvider_.UtcNow();
  data.cooldownStartTime = now;
  data.cooldownEndTime = now + cooldown;
  source_.Save(data_);
}

bool OnboardingManager::IsCooldowning(const std::string& eventType) const {
  const auto data = DataOf(eventType);
  const auto now = dateTimeProvider_.UtcNow();
  // The start counts, the end doesn't: one hour set at 10:00 holds at 10:00 but not at 11:00. If
  // the clock is put back to 9:00, the start lies ahead and there is no cooldown. Without a start
  // only the end matters.
  return data.cooldownStartTime.value_or(now) <= now && now < data.cooldownEndTime;
}

}  // namespace liveops::events
