/*
 * Keeps a proxy of each event in the order of arrival, so that a test can look at them once
 * sending is over.
 */
#pragma once

#include <vector>

#include "analytics/analytics_event_proxy.h"

namespace analytics::testing {

// Remembers what reached it.
class RecordingSink : public IAnalyticsSink {
 public:
  void Initialize() override {}
  void SendEvent(const AnalyticsEvent& event) override { events_.emplace_back(event); }

  const std::vector<AnalyticsEventProxy>& Events() const { return events_; }

 private:
  std::vector<AnalyticsEventProxy> events_;
};

}  // namespace analytics::testing
