#pragma once

#include <memory>

#include "analytics/i_analytics_components.h"
#include "analytics/i_analytics_proxy.h"
#include "foundation/i_logger.h"

namespace analytics {

class AnalyticsSinkCore;

// The way to our own collector. There is one queue of events on the disk, which all sinks of a process share.
class HalvesterAnalyticsSink : public IAnalyticsSink {
 public:
  // Throws std::logic_error if there is one already with a proxy of another type.
  HalvesterAnalyticsSink(foundation::ILogger& logger, std::shared_ptr<IAnalyticsProxy> proxy);
  explicit HalvesterAnalyticsSink(std::shared_ptr<IAnalyticsProxy> proxy);

  void Initialize() override;
  void SendEvent(const AnalyticsEvent& event) override;

 private:
  std::shared_ptr<AnalyticsSinkCore> core_;
};

}  // namespace analytics
