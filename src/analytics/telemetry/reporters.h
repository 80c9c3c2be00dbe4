#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "analytics/telemetry/metric.h"
#include "base/task.h"
#include "sdk/performance_traces.h"

// The ways on which measurements leave the app: as events, and as times in the phone's own statistics.
namespace analytics {

class IAnalytics;

class IEventReporter {
 public:
  virtual ~IEventReporter() = default;
  virtual void SetEnabled(bool enable) = 0;
  virtual void ReportEvent(Metric metric, const std::string& metricValue) = 0;
  virtual void ReportEvent(Metric metric, float metricValue) = 0;
};

// Who takes traces is spoken to as the phone itself.
using ITraceReporter = sdk::IPerformanceTraces;

// What those who measure see of all this.
class IMetricReporter {
 public:
  virtual ~IMetricReporter() = default;
  virtual void ReportEvent(Metric metric, const std::string& metricValue) = 0;
  virtual void ReportEvent(Metric metric, float metricValue) = 0;
  virtual void ReportTrace(Metric metric, std::int32_t millisecondsDuration) = 0;
};

class AnalyticsEventReporter final : public IEventReporter {
 public:
  AnalyticsEventReporter(IAnalytics& analytics, foundation::ILogger& logger) : analytics_(analytics), logger_(logger) {}
  void SetEnabled(bool enable) override { enabled_ = enable; }
  void ReportEvent(Metric metric, const std::string& metricValue) override { Send(metric, metricValue, 0); }
  void ReportEvent(Metric metric, float metricValue) override { Send(metric, std::nullopt, metricValue); }

 private:
  void Send(Metric metric, std::optional<std::string> text, float number);

  IAnalytics& analytics_;
  foundation::ILogger& logger_;
  bool enabled_ = false;
};

// A phone that can't take traces gets none.
class AndroidTraceReporter final : public ITraceReporter {
 public:
  void SetEnabled(bool enable) override;
  void StartTrace(const std::string& traceName) override;
  void StopTrace(const std::string& traceName) override;
  void SetAttribute(const std::string& traceName, const std::string& attributeName,
                    const std::string& attributeValue) override;
  void SetMetric(const std::string& traceName, const std::string& metricName, std::int64_t metricValue) override;

 private:
  template <class Call>
  void Tell(const Call& call);

  sdk::IPerformanceTraces* traces_ = nullptr;  // while this is on
};

class ReportersRegistry final : public IMetricReporter {
 public:
  ReportersRegistry(IAnalytics& analytics, foundation::ILogger& logger) : logger_(logger), events_(analytics, logger) {}

  void SetEnabled(bool enable);
  ITraceReporter& TraceReporter() { return *traces_; }

  void ReportEvent(Metric metric, const std::string& metricValue) override;
  void ReportEvent(Metric metric, float metricValue) override;
  // The trace begins now, for the time itself is over.
  void ReportTrace(Metric metric, std::int32_t millisecondsDuration) override;

 private:
  static base::Task<> StopLater(std::shared_ptr<ITraceReporter> traces, std::string name, double seconds);
  void LogEvent(Metric metric, const std::string& value) const;

  foundation::ILogger& logger_;
  AnalyticsEventReporter events_;
  std::shared_ptr<ITraceReporter> traces_ = std::make_shared<AndroidTraceReporter>();
};

}  // namespace analytics
