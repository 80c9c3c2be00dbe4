#pragma once

#include <memory>
#include <stdexcept>

#include "analytics/component_tables.h"
#include "analytics/i_analytics.h"
#include "analytics/i_analytics_proxy.h"
#include "analytics/milestones.h"

namespace analytics {

struct NotInitializedException : std::logic_error {
  NotInitializedException() : logic_error("analytics is not initialized") {}
};

struct AlreadyInitializedException : std::logic_error {
  AlreadyInitializedException() : logic_error("analytics is already initialized") {}
};

// What our own collector would refuse: so far nothing.
struct HalvesterAnalyticsValidator {
  static bool ValidateEvent(const AnalyticsEvent& /*event*/) { return true; }
};

// The way of an event: it is counted, then category by category preprocessors, decorators, sinks and postprocessors
// have it, and at a milestone it goes to the sinks once more under the milestone's name.
class Analytics : public IAnalytics {
 public:
  Analytics(std::shared_ptr<IAnalyticsProxy> proxy, std::shared_ptr<IEventCounter> counter, ComponentTables tables);

  IEventCounter& EventCounter() override { return *counter_; }
  void Init() override;
  void SendEvent(AnalyticsEvent event) override;
  void AddDecorators(const Components<IAnalyticsDecorator>& decorators, const Categories& categories) override;
  void AddSinks(const Components<IAnalyticsSink>& sinks, const Categories& categories) override;
  void AddPreprocessors(const Components<IAnalyticsPreprocessor>& preprocessors, const Categories& categories) override;
  void AddPostprocessors(const Components<IAnalyticsPostprocessor>& postprocessors,
                         const Categories& categories) override;

 private:
  ComponentTables& OpenTables();
  void Process(AnalyticsEvent& event);
  void SendMilestone(AnalyticsEvent& event);

  std::shared_ptr<IEventCounter> counter_;
  ComponentTables tables_;
  MilestoneHelper milestones_;
  bool isInitialized_ = false;
};

}  // namespace analytics
