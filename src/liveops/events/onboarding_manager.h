/*
 * Declares the stored onboarding data and the manager that reads and changes it. The data is
 * loaded when the manager is made, the getters answer from that copy, and the setters write it
 * back, which is why the source has to be a mutable one.
 */
#pragma once
#include <boost/describe/class.hpp>
#include <optional>

#include "base/ordered_map.h"
#include "foundation/i_data_source.h"
#include "foundation/i_date_time_provider.h"
#include "liveops/i_onboarding_manager.h"

namespace liveops::events {

struct OnboardingEventData {
  // Also what GetState returns for a type that was never stored.
  OnboardingState state = OnboardingState::Hidden;
  base::DateTime cooldownEndTime;
  std::optional<base::DateTime> cooldownStartTime;  // one in the future is a clock's that was ahead
};
// Code that goes through the members with Boost.Describe sees only those listed here, so a new
// field has to be added to this line too.
BOOST_DESCRIBE_STRUCT(OnboardingEventData, (), (state, cooldownEndTime, cooldownStartTime))

struct OnboardingData {
  base::OrderedMap<std::string, OnboardingEventData> states;  // by the type of the event

  static constexpr const char* Path = "Onboarding/OnboardingData.json";
};
BOOST_DESCRIBE_STRUCT(OnboardingData, (), (states))

class OnboardingManager final : public IOnboardingManager {
 public:
  using Source = foundation::IMutableDataSource<OnboardingData>;

  OnboardingManager(Source& source, const foundation::IDateTimeProvider& dateTimeProvider)
      : source_(source), dateTimeProvider_(dateTimeProvider) {}

  base::Event<const std::string&, OnboardingState>& StateChanged() override { return stateChanged_; }
  OnboardingState GetState(const std::string& eventType) const override { return DataOf(eventType).state; }
  void SetState(const std::string& eventType, OnboardingState state) override;

  // Unlike SetState, this doesn't fire StateChanged.
  void SetCooldown(const std::string& eventType, base::TimeSpan cooldown) override;
  base::DateTime GetCooldownEndTime(const std::string& eventType) const override {
    return DataOf(eventType).cooldownEndTime;
  }
  bool IsCooldowning(const std::string& eventType) const override;

 private:
  OnboardingEventData DataOf(const std::string& eventType) const;

  Source& source_;
  const foundation::IDateTimeProvider& dateTimeProvider_;
  // Initialized from source_, so it must stay declared below it.
  OnboardingData data_ = source_.Load().result;
  base::Event<const std::string&, OnboardingState> stateChanged_;
};

}  // namespace liveops::events
