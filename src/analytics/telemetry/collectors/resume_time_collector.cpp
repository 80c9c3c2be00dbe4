/*
 * Times the way from the app's return to the end of the next frame. Losing the focus and pausing
 * each leave a time behind; when the pause ends, OnResume() uses them and the advertisement flag
 * to decide whether this return counts. If so, it notes the start in resumedAt_, and Measure()
 * reports the difference after the frame. The fifth measurement drops all subscriptions.
 */
#include "analytics/telemetry/collectors/resume_time_collector.h"

#include <utility>

#include "ads/i_ad_manager.h"
#include "analytics/telemetry/attempt.h"
#include "base/waits.h"
#include "foundation/i_device_info_provider.h"

namespace analytics {
namespace {

constexpr std::int32_t resumeReports = 5;
constexpr double maxPauseUnfocusEventGapInSeconds = 1;

base::DateTime Now() { return base::Context::Current().Clock().UtcNow(); }

}  // namespace

void ResumeTimeCollector::SetEnabled(bool enable) {
  enable = enable && reportsCounter_ < resumeReports;
  // The same settings again must not subscribe a second time.
  if (std::exchange(isEnabled_, enable) == enable) return;
  subscriptions_.clear();
  if (!enable) return;
  auto& app = app_.lifecycleEvents;
  subscriptions_.push_back(app.ApplicationPauseEvent().Subscribe([this](bool isPaused) { OnPause(isPaused); }));
  subscriptions_.push_back(app.ApplicationFocusEvent().Subscribe([this](bool hasFocus) {
    if (!hasFocus) unfocusDetectionTime_ = Now();
  }));
  subscriptions_.push_back(adManager_.adWasShown.Subscribe([this](const auto&) { isAdBeingShown_ = false; }));
  subscriptions_.push_back(adManager_.adWillBeShown.Subscribe([this](const auto&) { isAdBeingShown_ = true; }));
}

void ResumeTimeCollector::OnPause(bool isPaused) {
  if (isPaused)
    pauseDetectionTime_ = Now();
  else
    OnResume();
}

// Who comes back from an advertisement never left.
void ResumeTimeCollector::OnResume() {
  if (std::exchange(isAdBeingShown_, false) || WasGapExceeded()) return;
  const bool isMeasurable =
      Attempt("ResumeTime initialization", [this] { resumedAt_ = clock_.GetTimeSinceManualStartupMs(); });
  if (isMeasurable) Detach(Measure());
}

// Leaving takes the focus and pauses the app at once; else something else was in front of it.
bool ResumeTimeCollector::WasGapExceeded() {
  // Both times are taken out, so that an old one is never compared with one of a later pause.
  const auto unfocused = std::exchange(unfocusDetectionTime_, {}), paused = std::exchange(pauseDetectionTime_, {});
  // Either event may come first, hence the absolute value. A gap of 0.2 seconds counts as leaving,
  // 3 seconds don't; if one of the times is missing, the return is measured.
  return unfocused && paused && std::abs((*unfocused - *paused).TotalSeconds()) > maxPauseUnfocusEventGapInSeconds;
}

base::Task<> ResumeTimeCollector::Measure() {
  co_await base::EndOfFrame();
  // While this waited for the frame, the collector may have been destroyed or switched off.
  if (!IsAlive() || !isEnabled_) co_return;
  const auto milliseconds = std::int32_t(clock_.GetTimeSinceManualStartupMs() - resumedAt_);
  ReportEvent(Metric::ResumeTime, float(milliseconds));
  ReportTrace(Metric::ResumeTime, milliseconds);
  if (++reportsCounter_ >= resumeReports) SetEnabled(false);
}

}  // namespace analytics
