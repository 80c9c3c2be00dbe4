#pragma once
#include <string>
#include <vector>

#include "analytics/i_analytics_components.h"
#include "base/date_time.h"
#include "base/event.h"

namespace debug {

struct AnalyticsEventDebuggerData {
  std::string name;
  base::DateTime timestamp;  // the device's local time
  std::string data;          // the whole event as JSON
};

// Keeps every event of this run, to be looked at.
class AnalyticsDebuggerSink final : public analytics::IAnalyticsSink {
 public:
  // The one that everybody reads.
  static const std::shared_ptr<AnalyticsDebuggerSink>& Instance();

  base::Event<> sinkUpdated;

  const std::vector<AnalyticsEventDebuggerData>& LoggedEvents() const { return loggedEvents_; }

  void Initialize() override {}
  void SendEvent(const analytics::AnalyticsEvent& event) override;

 private:
  std::vector<AnalyticsEventDebuggerData> loggedEvents_;
};

}  // namespace debug
