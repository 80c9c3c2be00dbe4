#pragma once

#include <string>

#include "analytics/i_analytics_components.h"
#include "base/record.h"

namespace analytics {

// What was sent: a copy that no later step changes.
struct AnalyticsEventProxy {
  AnalyticsEventProxy() = default;
  explicit AnalyticsEventProxy(const AnalyticsEvent& event)
      : name(event.name), categories(event.categories), data(event.data), payload(event.payload) {}

  // "Screen_Shown {screen_name: Settings} {source: Game_Screen}": the data, then the payload.
  std::string ToText() const {
    const auto list = [](const EventValues& values) {
      std::string text;
      for (const auto& [key, value] : values) {
        text += (text.empty() ? "" : ", ") + key + ": " + (value.IsNull() ? "null" : value.ToText());
      }
      return " {" + text + "}";
    };
    return name + list(data) + list(payload);
  }

  std::string name;
  Categories categories;
  EventValues data;
  EventValues payload;

  static constexpr base::Named names[] = {
      {"name", "Name"}, {"categories", "Categories"}, {"data", "Data"}, {"payload", "Payload"}};
};
BOOST_DESCRIBE_STRUCT(AnalyticsEventProxy, (), (name, categories, data, payload))

}  // namespace analytics
