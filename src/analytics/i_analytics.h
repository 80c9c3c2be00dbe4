#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "analytics/i_analytics_components.h"
#include "analytics/i_event_counter.h"
#include "base/decimal.h"

namespace analytics {

// Where everybody sends events: analytics.SendCardPlayedEvent(). Sending never fails towards the sender.
class IAnalytics {
 public:
  virtual ~IAnalytics() = default;

  virtual IEventCounter& EventCounter() = 0;
  // Opens the way for events; those sent before are lost. Components can only be added until then.
  virtual void Init() = 0;
  virtual void SendEvent(AnalyticsEvent event) = 0;
  virtual void AddDecorators(const Components<IAnalyticsDecorator>& decorators, const Categories& categories) = 0;
  virtual void AddSinks(const Components<IAnalyticsSink>& sinks, const Categories& categories) = 0;
  virtual void AddPreprocessors(const Components<IAnalyticsPreprocessor>& preprocessors,
                                const Categories& categories) = 0;
  virtual void AddPostprocessors(const Components<IAnalyticsPostprocessor>& postprocessors,
                                 const Categories& categories) = 0;

  // A text that may be absent: std::nullopt sends the key without a value.
  using Text = std::optional<std::string>;

  // One operation for each line of the catalogue, for instance
  //   void SendScreenShownWithSourceEvent(Text screen_name, Text source);
  // They are templates only so that a file pays for no more of them than it calls.
#define PARAMETER(type, key) type key
#define ENTRY(type, key) {#key, key}
#define EVENT(operation, name, categories, fixed, ...)                                   \
  template <class Self = IAnalytics>                                                     \
  void operation(EACH(PARAMETER, __VA_ARGS__)) {                                         \
    static_cast<Self*>(this)->Send(name, categories, fixed, {EACH(ENTRY, __VA_ARGS__)}); \
  }
#include "analytics/i_event_catalogue.inc"
#undef ENTRY
#undef PARAMETER

 private:
  struct Entry {
    std::string_view key;
    base::EventValue value;
  };

  // These four are columns of their own for those who read the events; all other keys are payload.
  static bool IsColumn(std::string_view key) {
    return key == "screen_name" || key == "argument_type" || key == "argument_value" || key == "game_type";
  }

  void Send(const char* name, std::initializer_list<std::string_view> categories, std::initializer_list<Entry> fixed,
            std::initializer_list<Entry> arguments) {
    AnalyticsEvent event;
    event.name = name;
    event.categories.assign(categories.begin(), categories.end());
    event.categories.emplace_back("Global");
    for (const auto& entries : {fixed, arguments}) {
      for (const auto& [key, value] : entries)
        (IsColumn(key) ? event.data : event.payload).Add(std::string(key), value);
    }
    SendEvent(std::move(event));
  }
};

}  // namespace analytics
