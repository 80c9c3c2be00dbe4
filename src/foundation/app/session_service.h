#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <string>

#include "analytics/i_analytics.h"
#include "base/date_time.h"
#include "foundation/i_data_source.h"
#include "foundation/i_date_time_provider.h"
#include "foundation/i_lifecycle_events.h"
#include "foundation/i_session_service.h"

namespace foundation {

struct SessionInfoData {
  std::int32_t sessionId = 0;  // 0: there was none yet
  base::DateTime sessionStartTime;
  base::DateTime sessionLastTime;  // the app was last seen in the foreground
  float sessionTotalBreakDurationInSeconds = 0;
  // Of the sessions that have ended.
  float lifetimeSessionDurationInSeconds = 0;
  float lifetimeSessionBreakDurationInSeconds = 0;
};
BOOST_DESCRIBE_STRUCT(SessionInfoData, (),
                      (sessionId, sessionStartTime, sessionLastTime, sessionTotalBreakDurationInSeconds,
                       lifetimeSessionDurationInSeconds, lifetimeSessionBreakDurationInSeconds))

namespace SessionConstants {
inline constexpr const char* SessionInfoDataPath = "AppInfo/SessionInfoData.json";
}

// Numbers the player's sessions and measures them. A session lasts for as long as the player comes back in time; only
// the beginning of the next one tells that it has ended.
class SessionService final : public ISessionService {
 public:
  static constexpr float SessionSaveTimerInSeconds = 1;

  // The record is saved every second: a BackgroundDataSource is made for that.
  SessionService(IMutableDataSource<SessionInfoData>& sessionInfoDataSource, const IDateTimeProvider& dateTimeProvider,
                 ILifecycleEvents& lifecycleEvents, analytics::IAnalytics& analytics);

  void Initialize() override;
  void StartNewSession();

  base::Event<>& SessionStarted() override { return sessionStarted_; }
  base::Event<>& SessionEnded() override { return sessionEnded_; }
  base::Event<>& SessionResumed() override { return sessionResumed_; }

  std::int32_t SessionId() const override { return data_.sessionId; }
  base::DateTime SessionStartTime() const { return data_.sessionStartTime; }
  base::TimeSpan SessionDuration() const override { return data_.sessionLastTime - data_.sessionStartTime; }
  base::TimeSpan SessionTotalBreakDuration() const override;
  base::TimeSpan LifetimeSessionDuration() const override;
  base::TimeSpan LifetimeSessionBreakDuration() const override;
  base::TimeSpan SessionLastBreakDuration() const { return sessionLastBreakDuration_; }

  // Nobody has come back from the background yet.
  bool IsFreshStart() const { return isFreshStart_; }
  std::string SessionState() const { return isFreshStart_ ? "fresh" : "background"; }

 private:
  void Refresh();
  void EndSession();
  void ResumeSession(base::TimeSpan away);
  void OnPause(bool isPaused);
  void OnUpdate(float seconds);
  void Save() { sessionInfoDataSource_.Save(data_); }

  IMutableDataSource<SessionInfoData>& sessionInfoDataSource_;
  const IDateTimeProvider& dateTimeProvider_;
  ILifecycleEvents& lifecycleEvents_;
  analytics::IAnalytics& analytics_;
  SessionInfoData data_;
  bool appWasPaused_ = false;
  float sessionSaveTimer_ = SessionSaveTimerInSeconds;
  base::TimeSpan sessionLastBreakDuration_;
  bool isFreshStart_ = true;
  base::Event<> sessionStarted_;
  base::Event<> sessionEnded_;
  base::Event<> sessionResumed_;
  base::Subscription pause_;
  base::Subscription update_;
};

}  // namespace foundation
