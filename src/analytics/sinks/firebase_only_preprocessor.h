#pragma once

#include <algorithm>

#include "analytics/i_analytics_components.h"
#include "analytics/sinks/firebase_analytics_sink.h"

namespace analytics {

// Takes all other sinks from the events of the category "FirebaseOnly".
class FirebaseOnlyPreprocessor : public IAnalyticsPreprocessor {
 public:
  void ProcessEvent(AnalyticsEvent& event) override {
    if (std::ranges::find(event.categories, "FirebaseOnly") == event.categories.end()) return;
    for (auto& [category, sinks] : event.sinks)
      std::erase_if(sinks, [](const auto& sink) { return !dynamic_cast<const FirebaseAnalyticsSink*>(sink.get()); });
  }
};

}  // namespace analytics
