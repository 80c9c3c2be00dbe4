#pragma once

#include <cstddef>
#include <deque>

#include "analytics/analytics_event_proxy.h"

namespace analytics {

// Remembers the last events that reached it, oldest first, for the log and for tests.
class RecordingSink : public IAnalyticsSink {
 public:
  explicit RecordingSink(std::size_t capacity = 1000) : capacity_(capacity) {}

  void Initialize() override {}
  void SendEvent(const AnalyticsEvent& event) override {
    if (events_.size() == capacity_) events_.pop_front();
    events_.emplace_back(event);
  }

  const std::deque<AnalyticsEventProxy>& Events() const { return events_; }
  void Clear() { events_.clear(); }

 private:
  std::size_t capacity_;
  std::deque<AnalyticsEventProxy> events_;
};

}  // namespace analytics
