/*
 * Declares a reporter that can stand wherever an event reporter or a trace reporter is wanted,
 * with one switch for both roles. Events are dropped, while trace calls are checked against the
 * name rules and the running traces.
 */
#pragma once
#include <set>

#include "analytics/telemetry/reporters.h"

namespace analytics {

// Takes the place of both reporters for developers: it sends nothing, and says what the services would refuse.
class EditorReporter final : public IEventReporter, public ITraceReporter {
 public:
  explicit EditorReporter(foundation::ILogger& logger);

  void SetEnabled(bool enable) override;
  void ReportEvent(Metric, const std::string&) override {}
  void ReportEvent(Metric, float) override {}
  void StartTrace(const std::string& traceName) override;
  void StopTrace(const std::string& traceName) override;
  void SetAttribute(const std::string& traceName, const std::string& attributeName,
                    const std::string& attributeValue) override;
  void SetMetric(const std::string& traceName, const std::string& metricName, std::int64_t metricValue) override;

 private:
  bool IsName(const std::string& text) const { return IsShortName(text, 100); }
  bool IsAttributeName(const std::string& text) const;
  bool IsShortName(const std::string& text, std::size_t mostLetters) const;
  // Returns false after logging, so that a check can end with "condition || Refuse(reason)".
  bool Refuse(const std::string& why) const;
  void Warn(const std::string& what) const;

  foundation::ILogger& logger_;
  bool enabled_ = false;
  // Names that were started and not yet stopped; each can run only once at a time.
  std::set<std::string> activeTraces_;
};

}  // namespace analytics
