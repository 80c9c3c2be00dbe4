#pragma once
#include <cstdint>

#include "base/event.h"
#include "base/time_span.h"

namespace foundation {

// The player's present session and all before it. Durations include the breaks.
class ISessionInfoProvider {
 public:
  virtual ~ISessionInfoProvider() = default;

  virtual base::Event<>& SessionStarted() = 0;
  // Known only after a long absence, when the next one begins.
  virtual base::Event<>& SessionEnded() = 0;
  virtual base::Event<>& SessionResumed() = 0;

  virtual std::int32_t SessionId() const = 0;
  virtual base::TimeSpan SessionDuration() const = 0;
  virtual base::TimeSpan SessionTotalBreakDuration() const = 0;
  virtual base::TimeSpan LifetimeSessionDuration() const = 0;
  virtual base::TimeSpan LifetimeSessionBreakDuration() const = 0;
};

}  // namespace foundation
