/*
 * Carries measurements out of the app on two ways. ReportersRegistry logs each one and hands it
 * on: events go through a table to the matching IAnalytics method, and durations become a trace
 * that is started at once and stopped after that time. One SetEnabled switches both ways. Trace
 * calls reach the phone's plugin only while AndroidTraceReporter holds a pointer to it, and are
 * otherwise dropped without a word.
 */
#include "analytics/telemetry/reporters.h"

#include <map>
#include <utility>

#include "analytics/i_analytics.h"
#include "analytics/telemetry/attempt.h"
#include "base/number_format.h"
#include "base/record_json.h"
#include "base/waits.h"
#include "engine/device/plugins.h"

namespace analytics {
namespace {

using Operation = void (IAnalytics::*)(IAnalytics::Text, float);

// A metric must have an entry here to be sent as an event; for others Send logs an error. All
// entries share one signature, so text and number travel together whichever of them is meant.
const std::map<Metric, Operation> metric2AnalyticEvent{
    {Metric::FirstLoadTime, &IAnalytics::SendFirstLoadTimeEvent<>},
    {Metric::SubsequentLoadTime, &IAnalytics::SendSubsequentLoadTimeEvent<>},
    {Metric::FrameStability, &IAnalytics::SendFPSStabilityEvent<>},
    {Metric::FrameAverage, &IAnalytics::SendFPSAverageEvent<>},
    {Metric::RuntimeMemory, &IAnalytics::SendRuntimeMemoryUseEvent<>},
    {Metric::ThermalState, &IAnalytics::SendThermalStateEvent<>},
    {Metric::BatteryConsumption, &IAnalytics::SendBatteryConsumptionEvent<>},
    {Metric::ResumeTime, &IAnalytics::SendGameResumeTimeEvent<>},
    {Metric::AppInstallSize, &IAnalytics::SendInstallStorageSizeEvent<>},
    {Metric::DataDownloadVolume, &IAnalytics::SendDataDownloadVolumeEvent<>},
};

// Only these metrics can be reported as durations; ReportTrace refuses the rest.
const std::map<Metric, std::string> traceNames{
    {Metric::FirstLoadTime, "[QLX] First Load Time"},
    {Metric::SubsequentLoadTime, "[QLX] 1+ Load Time"},
    {Metric::ResumeTime, "[QLX] Game Resume Time"},
};

}  // namespace

// ---- Events

void AnalyticsEventReporter::Send(Metric metric, std::optional<std::string> text, float number) {
  if (!enabled_) return;
  const auto found = metric2AnalyticEvent.find(metric);
  // A text event comes with the number 0, and a number event with no text.
  if (found != metric2AnalyticEvent.end()) return (analytics_.*found->second)(std::move(text), number);
  if (auto* log = logger_.Error()) log->Log("ReportEvent: " + base::EnumText(metric) + " not implemented");
}

// ---- Traces

void AndroidTraceReporter::SetEnabled(bool enable) {
  // Turning off what was never on must not fetch the plugin.
  if (!enable && !traces_) return;
  // The plugin is looked up when traces are first turned on, not at construction. When turning
  // off, it is told so before the pointer is dropped.
  const bool isWorking = Attempt("TraceReporter initialization", [&] {
    if (!traces_) traces_ = &base::Context::Current().Get<engine::Plugins>().Get<sdk::IPerformanceTraces>();
    traces_->SetEnabled(enable);
  });
  // After a failure the pointer is cleared as well, so later trace calls do nothing until
  // SetEnabled(true) tries again.
  if (!enable || !isWorking) traces_ = nullptr;
}

// The single gate for trace calls: it skips them while there is no plugin and runs the others
// inside Attempt.
template <class Call>
void AndroidTraceReporter::Tell(const Call& call) {
  if (traces_) Attempt("TraceReporter", [&] { call(*traces_); });
}

void AndroidTraceReporter::StartTrace(const std::string& traceName) {
  Tell([&](auto& traces) { traces.StartTrace(traceName); });
}

void AndroidTraceReporter::StopTrace(const std::string& traceName) {
  Tell([&](auto& traces) { traces.StopTrace(traceName); });
}

void AndroidTraceReporter::SetAttribute(const std::string& traceName, const std::string& attributeName,
                                        const std::string& attributeValue) {
  Tell([&](auto& traces) { traces.SetAttribute(traceName, attributeName, attributeValue); });
}

void AndroidTraceReporter::SetMetric(const std::string& traceName, const std::string& metricName,
                                     std::int64_t metricValue) {
  Tell([&](auto& traces) { traces.SetMetric(traceName, metricName, metricValue); });
}

// ---- Both

void ReportersRegistry::SetEnabled(bool enable) {
  if (auto* log = logger_.Verbose()) log->Log("SetEnabled: " + base::BoolText(enable));
  traces_->SetEnabled(enable);
  events_.SetEnabled(enable);
}

void ReportersRegistry::ReportEvent(Metric metric, const std::string& metricValue) {
  // The log shows the event even while events_ is off and drops it.
  LogEvent(metric, metricValue);
  events_.ReportEvent(metric, metricValue);
}

void ReportersRegistry::ReportEvent(Metric metric, float metricValue) {
  LogEvent(metric, base::NumberText(metricValue));
  events_.ReportEvent(metric, metricValue);
}

void ReportersRegistry::LogEvent(Metric metric, const std::string& value) const {
  if (auto* log = logger_.Verbose()) log->Log("ReportEvent: " + base::EnumText(metric) + " Value: " + value);
}

void ReportersRegistry::ReportTrace(Metric metric, std::int32_t millisecondsDuration) {
  const auto name = traceNames.find(metric);
  if (name == traceNames.end()) {
    if (auto* log = logger_.Error()) log->Log("ReportEvent Unknown Metric: " + base::EnumText(metric));
    return;
  }
  if (auto* log = logger_.Verbose())
    log->Log("ReportTrace: " + base::EnumText(metric) + " Duration: " + std::to_string(millisecondsDuration));
  traces_->StartTrace(name->second);
  // Dividing by 1000.0 keeps the fraction: 1500 milliseconds become 1.5 seconds, not 1. The caller
  // doesn't wait for the end of the trace.
  Detach(StopLater(traces_, name->second, millisecondsDuration / 1000.0));
}

// Static and with its parameters by value, because the coroutine goes on after ReportTrace has
// returned. Its own share of the reporter keeps that alive until the trace is stopped, even if the
// registry is gone.
base::Task<> ReportersRegistry::StopLater(std::shared_ptr<ITraceReporter> traces, std::string name, double seconds) {
  co_await base::DelayRealtime(seconds);
  traces->StopTrace(name);
}

}  // namespace analytics
