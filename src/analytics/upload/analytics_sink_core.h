#pragma once

#include <memory>
#include <string>
#include <vector>

#include "analytics/i_analytics_components.h"
#include "analytics/i_analytics_proxy.h"
#include "analytics/upload/event_id_provider.h"
#include "analytics/upload/upload_queue.h"
#include "base/kept.h"
#include "base/task.h"
#include "foundation/i_logger.h"

namespace analytics {

// Takes every event to the collector: once it is in the queue, it stays there until a batch that holds it was accepted.
class AnalyticsSinkCore : public base::Kept {
 public:
  AnalyticsSinkCore(foundation::ILogger& logger, std::shared_ptr<IAnalyticsProxy> proxy);

  IAnalyticsProxy& Proxy() const { return *proxy_; }
  void Initialize();
  void SendEvent(const AnalyticsEvent& event);

 private:
  void Log(const AnalyticsEvent& event) const;

  // ---- One upload after the other, until the queue is empty
  base::Task<> Upload(bool atOnce);
  base::Task<> WaitForMore() const;
  base::Task<bool> SendBatch();
  std::string Join(const std::vector<std::string>& records) const;
  std::string RequestBody(const std::string& records) const;

  foundation::ILogger& logger_;
  std::shared_ptr<IAnalyticsProxy> proxy_;
  EventIdProvider eventIdProvider_;
  UploadQueue queue_;
  bool isInitialized_ = false;
  bool sendLoopIsActive_ = false;
};

}  // namespace analytics
