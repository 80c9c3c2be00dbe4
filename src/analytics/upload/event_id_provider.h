#pragma once

#include <cstdint>

#include "analytics/i_analytics_proxy.h"

namespace analytics {

// Numbers the events of an install from 1 on.
class EventIdProvider {
 public:
  explicit EventIdProvider(IAnalyticsProxy& proxy) : proxy_(proxy) {}

  std::int32_t GetEventId() {
    auto data = proxy_.GetAnalyticsData();
    ++data.eventCounter;
    proxy_.SetAnalyticsData(data);
    return data.eventCounter;
  }

  // The ids up to this one are taken.
  void GoOnAfter(std::int32_t id) {
    auto data = proxy_.GetAnalyticsData();
    if (data.eventCounter >= id) return;
    data.eventCounter = id;
    proxy_.SetAnalyticsData(data);
  }

 private:
  IAnalyticsProxy& proxy_;
};

}  // namespace analytics
