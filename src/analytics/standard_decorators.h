#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "analytics/i_analytics_components.h"
#include "analytics/i_analytics_proxy.h"

namespace analytics {

// Says with every event which app it is from, when it happened, and whether there was a network. Throws
// std::invalid_argument, as the last one does, if somebody has said so before.
class AnalyticsTrackerDecorator : public IAnalyticsDecorator {
 public:
  explicit AnalyticsTrackerDecorator(std::shared_ptr<IAnalyticsProxy> proxy) : proxy_(std::move(proxy)) {}
  void DecorateEvent(AnalyticsEvent& event) override;

 private:
  std::shared_ptr<IAnalyticsProxy> proxy_;
};

// Gives everything from a round's start to its end one id, also over a restart of the app.
class GameRoundIdDecorator : public IAnalyticsDecorator {
 public:
  explicit GameRoundIdDecorator(std::shared_ptr<IAnalyticsProxy> proxy) : proxy_(std::move(proxy)) {}
  void DecorateEvent(AnalyticsEvent& event) override;

 private:
  std::string GameRoundId() const { return proxy_->GetAnalyticsData().gameRoundId; }
  void SetGameRoundId(std::string id);

  std::shared_ptr<IAnalyticsProxy> proxy_;
};

// Says how much memory the device has, in megabytes.
class MemoryInfoDecorator : public IAnalyticsDecorator {
 public:
  explicit MemoryInfoDecorator(std::shared_ptr<IAnalyticsProxy> proxy) : proxy_(std::move(proxy)) {}
  void DecorateEvent(AnalyticsEvent& event) override;

 private:
  std::shared_ptr<IAnalyticsProxy> proxy_;
};

}  // namespace analytics
