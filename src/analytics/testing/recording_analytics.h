#pragma once

#include <string>
#include <vector>

#include "analytics/analytics_event_proxy.h"
#include "analytics/i_analytics.h"
#include "analytics/testing/memory_event_counter.h"

namespace analytics::testing {

// Takes the place of the whole pipeline in other rooms' tests: every event is sent, as its sender made it. Needs no
// linking.
class RecordingAnalytics : public IAnalytics {
 public:
  std::vector<AnalyticsEventProxy> events;

  // The events in their text form: "Screen_Shown {screen_name: Settings} {}".
  std::vector<std::string> Texts() const {
    std::vector<std::string> texts;
    for (const AnalyticsEventProxy& event : events) texts.push_back(event.ToText());
    return texts;
  }

  IEventCounter& EventCounter() override { return counter_; }
  void Init() override {}
  void SendEvent(AnalyticsEvent event) override {
    counter_.IncrementCount(event.name);
    events.emplace_back(event);
  }
  void AddDecorators(const Components<IAnalyticsDecorator>&, const Categories&) override {}
  void AddSinks(const Components<IAnalyticsSink>&, const Categories&) override {}
  void AddPreprocessors(const Components<IAnalyticsPreprocessor>&, const Categories&) override {}
  void AddPostprocessors(const Components<IAnalyticsPostprocessor>&, const Categories&) override {}

 private:
  MemoryEventCounter counter_;
};

}  // namespace analytics::testing
