/*
 * Decides at the start and at each return from the background whether the last session goes on or
 * a new one begins, by the time since the app was last seen. OnUpdate() keeps moving that time
 * forward and saves it. The end of a session is reported only when the next one starts.
 * Initialize() already raises an event, so listeners that want it must subscribe before.
 */
#include "foundation/app/session_service.h"

#include <utility>

namespace foundation {

using base::TimeSpan;

SessionService::SessionService(IMutableDataSource<SessionInfoData>& sessionInfoDataSource,
                               const IDateTimeProvider& dateTimeProvider, ILifecycleEvents& lifecycleEvents,
                               analytics::IAnalytics& analytics)
    : sessionInfoDataSource_(sessionInfoDataSource),
      dateTimeProvider_(dateTimeProvider),
      lifecycleEvents_(lifecycleEvents),
      analytics_(analytics),
      data_(sessionInfoDataSource.Load().result) {}

void SessionService::Initialize() {
  Refresh();
  pause_ = lifecycleEvents_.ApplicationPauseEvent().Subscribe([this](bool isPaused) { OnPause(isPaused); });
  update_ = lifecycleEvents_.UpdateEvent().Subscribe([this](float seconds) { OnUpdate(seconds); });
}

void SessionService::Refresh() {
  // Measured before sessionLastTime changes: both branches overwrite it.
  const auto away = dateTimeProvider_.UtcNow() - data_.sessionLastTime;
  if (away > TimeSpan::FromSeconds(SessionTimeoutInSeconds)) {
    StartNewSession();
  } else {
    ResumeSession(away);
  }
}

void SessionService::ResumeSession(TimeSpan away) {
  sessionLastBreakDuration_ = away;
  // A return after 30 s adds 30 to the breaks, and sessionLastTime moves on too, so the session's
  // duration includes them.
  data_.sessionTotalBreakDurationInSeconds += float(away.TotalSeconds());
  data_.sessionLastTime = dateTimeProvider_.UtcNow();
  Save();
  sessionResumed_();
  analytics_.SendHostSessionResumeEvent(SessionState(), float(away.TotalSeconds()), std::to_string(SessionId()));
}

void SessionService::StartNewSession() {
  // A record without a start time has no session to end. EndSession() comes before the new number
  // and times because it reports the old ones.
  if (data_.sessionStartTime != base::DateTime()) EndSession();
  ++data_.sessionId;
  data_.sessionStartTime = data_.sessionLastTime = dateTimeProvider_.UtcNow();
  data_.sessionTotalBreakDurationInSeconds = 0;
  sessionLastBreakDuration_ = {};
  // Together with the end of the last session: whoever is killed in between would count that one twice.
  Save();
  sessionStarted_();
  analytics_.SendHostSessionStartEvent(SessionState(), SessionId(), std::to_string(SessionId()));
}

void SessionService::EndSession() {
  const auto duration = SessionDuration();
  data_.lifetimeSessionDurationInSeconds += float(duration.TotalSeconds());
  data_.lifetimeSessionBreakDurationInSeconds += data_.sessionTotalBreakDurationInSeconds;
  sessionEnded_();
  // With 130 s from start to last time and 30 s of breaks it sends 130000 ms, then 130 - 30 = 100
  // s.
  analytics_.SendHostSessionEndEvent(
      SessionId(), float(duration.TotalMilliseconds()), float((duration - SessionTotalBreakDuration()).TotalSeconds()),
      data_.sessionLastTime.ToText(base::DateTime::Decimals::Seven), std::to_string(SessionId()));
}

// A report of the end of a pause changes nothing unless a pause was reported before it.
void SessionService::OnPause(bool isPaused) {
  if (isPaused) {
    appWasPaused_ = true;
  } else if (std::exchange(appWasPaused_, false)) {
    // Set before Refresh(), whose analytics events carry SessionState().
    isFreshStart_ = false;
    Refresh();
  }
}

void SessionService::OnUpdate(float seconds) {
  sessionSaveTimer_ -= seconds;
  if (sessionSaveTimer_ > 0) return;
  sessionSaveTimer_ = SessionSaveTimerInSeconds;
  data_.sessionLastTime = dateTimeProvider_.UtcNow();
  Save();
}

TimeSpan SessionService::SessionTotalBreakDuration() const {
  return TimeSpan::FromSeconds(data_.sessionTotalBreakDurationInSeconds);
}
TimeSpan SessionService::LifetimeSessionDuration() const {
  // The stored sum covers ended sessions only, so the running one is added.
  return TimeSpan::FromSeconds(data_.lifetimeSessionDurationInSeconds) + SessionDuration();
}
TimeSpan SessionService::LifetimeSessionBreakDuration() const {
  return TimeSpan::FromSeconds(data_.lifetimeSessionBreakDurationInSeconds);
}

}  // namespace foundation
