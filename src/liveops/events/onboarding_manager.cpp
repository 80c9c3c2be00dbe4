#include "liveops/events/onboarding_manager.h"

namespace liveops::events {

OnboardingEventData OnboardingManager::DataOf(const std::string& eventType) const {
  const auto found = data_.states.find(eventType);
  return found == data_.states.end() ? OnboardingEventData{} : found->second;
}

void OnboardingManager::SetState(const std::string& eventType, OnboardingState state) {
  data_.states[eventType].state = state;
  source_.Save(data_);
  stateChanged_(eventType, state);
}

void OnboardingManager::SetCooldown(const std::string& eventType, base::TimeSpan cooldown) {
  data_.states[eventType].cooldownEndTime = dateTimeProvider_.UtcNow() + cooldown;
  source_.Save(data_);
}

}  // namespace liveops::events
