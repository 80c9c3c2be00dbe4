#include "analytics/analytics_builder.h"

#include "analytics/analytics.h"

namespace analytics {

AnalyticsBuilder& AnalyticsBuilder::WithDecorators(const Components<IAnalyticsDecorator>& decorators,
                                                   const Categories& categories) {
  AddUniqueItems(tables_.decorators, decorators, categories);
  return *this;
}

AnalyticsBuilder& AnalyticsBuilder::WithSinks(const Components<IAnalyticsSink>& sinks, const Categories& categories) {
  AddUniqueItems(tables_.sinks, sinks, categories);
  return *this;
}

AnalyticsBuilder& AnalyticsBuilder::WithPreprocessors(const Components<IAnalyticsPreprocessor>& preprocessors,
                                                      const Categories& categories) {
  AddUniqueItems(tables_.preprocessors, preprocessors, categories);
  return *this;
}

AnalyticsBuilder& AnalyticsBuilder::WithPostprocessors(const Components<IAnalyticsPostprocessor>& postprocessors,
                                                       const Categories& categories) {
  AddUniqueItems(tables_.postprocessors, postprocessors, categories);
  return *this;
}

std::unique_ptr<IAnalytics> AnalyticsBuilder::Build() const {
  return std::make_unique<Analytics>(proxy_, counter_, tables_);
}

}  // namespace analytics
