#pragma once

#include <memory>

#include "analytics/component_tables.h"
#include "analytics/i_analytics.h"
#include "analytics/i_analytics_proxy.h"
#include "analytics/i_event_names.h"

namespace analytics {

// Collects the components that are known before the facade exists. Used once.
class AnalyticsBuilder {
 public:
  AnalyticsBuilder(std::shared_ptr<IAnalyticsProxy> proxy, std::shared_ptr<IEventCounter> counter)
      : proxy_(std::move(proxy)), counter_(std::move(counter)) {}

  AnalyticsBuilder& WithDecorators(const Components<IAnalyticsDecorator>& decorators, const Categories& categories);
  AnalyticsBuilder& WithSinks(const Components<IAnalyticsSink>& sinks, const Categories& categories);
  AnalyticsBuilder& WithPreprocessors(const Components<IAnalyticsPreprocessor>& preprocessors,
                                      const Categories& categories);
  AnalyticsBuilder& WithPostprocessors(const Components<IAnalyticsPostprocessor>& postprocessors,
                                       const Categories& categories);

  // The same for a single category: WithGlobalSinks(sinks), WithMemoryInfoDecorators(decorators) and so on.
#define SHORTCUT(category, kind)                                                              \
  AnalyticsBuilder& With##category##kind##s(const Components<IAnalytics##kind>& components) { \
    return With##kind##s(components, {#category});                                            \
  }
#define CATEGORY(category)         \
  SHORTCUT(category, Decorator)    \
  SHORTCUT(category, Sink)         \
  SHORTCUT(category, Preprocessor) \
  SHORTCUT(category, Postprocessor)
  ANALYTICS_CATEGORIES(CATEGORY)
#undef CATEGORY
#undef SHORTCUT

  // Everything that this room has, for an app that reaches the attribution services through its proxy.
  AnalyticsBuilder& WithDefaults();

  // Not yet initialized.
  std::unique_ptr<IAnalytics> Build() const;

 private:
  std::shared_ptr<IAnalyticsProxy> proxy_;
  std::shared_ptr<IEventCounter> counter_;
  ComponentTables tables_;
};

}  // namespace analytics
