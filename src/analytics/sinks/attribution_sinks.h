#pragma once

#include <memory>
#include <set>
#include <string>
#include <utility>

#include "analytics/i_analytics_components.h"
#include "analytics/i_analytics_proxy.h"

// The ways to services that find out who sent a player.

namespace analytics {

// Forwards the events that the remote settings name, in lower case; without settings none.
class AppsFlyerAnalyticsSink : public IAnalyticsSink {
 public:
  explicit AppsFlyerAnalyticsSink(std::shared_ptr<IAnalyticsProxy> proxy) : proxy_(std::move(proxy)) {}
  void Initialize() override;
  void SendEvent(const AnalyticsEvent& event) override;

 private:
  std::shared_ptr<IAnalyticsProxy> proxy_;
  std::set<std::string> eventWhitelist_;
};

// Forwards every event, with its few common fields as texts.
class AdjustAnalyticsSink : public IAnalyticsSink {
 public:
  explicit AdjustAnalyticsSink(std::shared_ptr<IAnalyticsProxy> proxy) : proxy_(std::move(proxy)) {}
  void Initialize() override;
  void SendEvent(const AnalyticsEvent& event) override;

 private:
  std::shared_ptr<IAnalyticsProxy> proxy_;
  bool isInitialized_ = false;
};

}  // namespace analytics
