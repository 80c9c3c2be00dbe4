/*
 * Collects components into one set of tables, by kind and by category, and builds the facade from
 * them. The adders return the builder itself, so calls can be chained, and the default set is just
 * such a chain. No event passes through here.
 */
#include "analytics/analytics_builder.h"

#include "analytics/analytics.h"
#include "analytics/sinks/attribution_sinks.h"
#include "analytics/sinks/firebase_only_preprocessor.h"
#include "analytics/standard_decorators.h"
#include "analytics/upload/halvester_analytics_sink.h"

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

// The WithGlobal and WithMemoryInfo methods come from the macros in the header and file their
// components under that one category. The new components share the builder's proxy, save
// FirebaseOnlyPreprocessor, which takes none. Earlier and later calls fill the same tables.
AnalyticsBuilder& AnalyticsBuilder::WithDefaults() {
  return WithGlobalPreprocessors({std::make_shared<FirebaseOnlyPreprocessor>()})
      .WithGlobalDecorators(
          {std::make_shared<AnalyticsTrackerDecorator>(proxy_), std::make_shared<GameRoundIdDecorator>(proxy_)})
      .WithGlobalSinks({std::make_shared<HalvesterAnalyticsSink>(proxy_),
                        std::make_shared<AppsFlyerAnalyticsSink>(proxy_),
                        std::make_shared<FirebaseAnalyticsSink>(proxy_), std::make_shared<AdjustAnalyticsSink>(proxy_)})
      .WithMemoryInfoDecorators({std::make_shared<MemoryInfoDecorator>(proxy_)});
}

// The facade takes the tables by value, so what the builder is given afterwards doesn't reach it.
std::unique_ptr<IAnalytics> AnalyticsBuilder::Build() const {
  return std::make_unique<Analytics>(proxy_, counter_, tables_);
}

}  // namespace analytics
