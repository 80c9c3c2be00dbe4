/*
 * Reports a session from public fields and lets the test raise its events. The fields and the
 * events are independent: raising started changes neither sessionId nor duration.
 */
#pragma once
#include "foundation/i_session_info_provider.h"

namespace foundation::testing {

// A session that is as long as the test says.
struct FakeSessionInfoProvider final : ISessionInfoProvider {
  std::int32_t sessionId = 1;
  base::TimeSpan duration;
  base::Event<> started, ended, resumed;

  base::Event<>& SessionStarted() override { return started; }
  base::Event<>& SessionEnded() override { return ended; }
  base::Event<>& SessionResumed() override { return resumed; }
  std::int32_t SessionId() const override { return sessionId; }
  base::TimeSpan SessionDuration() const override { return duration; }
  base::TimeSpan SessionTotalBreakDuration() const override { return {}; }
  // The same value as the current session, as if there had been none before it; breaks count as
  // zero.
  base::TimeSpan LifetimeSessionDuration() const override { return duration; }
  base::TimeSpan LifetimeSessionBreakDuration() const override { return {}; }
};

}  // namespace foundation::testing
