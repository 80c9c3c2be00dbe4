#pragma once
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <string>

#include "base/date_time.h"
#include "base/event.h"

namespace liveops::events {

// How far a feature has introduced itself to the player. The order counts.
enum class OnboardingState : std::int32_t {
  Hidden,
  Foreshadowing,
  Unlocked,
  TutorialStarted,
  TutorialCompleted,
  OnboardingCompleted
};
BOOST_DESCRIBE_ENUM(OnboardingState, Hidden, Foreshadowing, Unlocked, TutorialStarted, TutorialCompleted,
                    OnboardingCompleted)

// Remembers for each type of event ("leaderboard") how far its introduction is.
class IOnboardingManager {
 public:
  virtual ~IOnboardingManager() = default;

  // With the type of the event; also when the state stays the same.
  virtual base::Event<const std::string&, OnboardingState>& StateChanged() = 0;
  // Hidden for an unknown type.
  virtual OnboardingState GetState(const std::string& eventType) const = 0;
  virtual void SetState(const std::string& eventType, OnboardingState state) = 0;

  // The time after one event in which there is no other of its type.
  virtual void SetCooldown(const std::string& eventType, base::TimeSpan cooldown) = 0;
  // The first date of all if there was none.
  virtual base::DateTime GetCooldownEndTime(const std::string& eventType) const = 0;
  virtual bool IsCooldowning(const std::string& eventType) const = 0;
};

}  // namespace liveops::events
