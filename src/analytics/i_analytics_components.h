#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/event_value.h"
#include "base/ordered_map.h"

// What an event passes on its way. Each component is registered for some categories and sees their events only.

namespace analytics {

class IAnalytics;
class IAnalyticsSink;

using Categories = std::vector<std::string>;
using EventValues = base::EventValues;

template <class Component>
using Components = std::vector<std::shared_ptr<Component>>;
template <class Component>
using ComponentTable = base::OrderedMap<std::string, Components<Component>>;

struct AnalyticsEvent {
  std::string name{};
  Categories categories{};
  // The few fields that every event may have, such as "screen_name".
  EventValues data{};
  // What is particular to this one. A key without a value is sent, too.
  EventValues payload{};
  // Who gets this event; a preprocessor may take some out. Filled on the way.
  ComponentTable<IAnalyticsSink> sinks{};

  const std::string* ArgumentType() const { return TextOf("argument_type"); }
  const std::string* ArgumentValue() const { return TextOf("argument_value"); }

 private:
  const std::string* TextOf(const std::string& key) const {
    const auto found = data.find(key);
    return found == data.end() ? nullptr : found->second.As<std::string>();
  }
};

// Runs first and may change everything.
class IAnalyticsPreprocessor {
 public:
  virtual ~IAnalyticsPreprocessor() = default;
  virtual void ProcessEvent(AnalyticsEvent& event) = 0;
};

// Adds fields.
class IAnalyticsDecorator {
 public:
  virtual ~IAnalyticsDecorator() = default;
  virtual void DecorateEvent(AnalyticsEvent& event) = 0;
};

// Takes events out of the house. The event may change after the call: who keeps something, copies it.
class IAnalyticsSink {
 public:
  virtual ~IAnalyticsSink() = default;
  virtual void Initialize() = 0;
  virtual void SendEvent(const AnalyticsEvent& event) = 0;
};

// Runs after the sinks and may send further events.
class IAnalyticsPostprocessor {
 public:
  virtual ~IAnalyticsPostprocessor() = default;
  virtual void ProcessEvent(AnalyticsEvent& event, IAnalytics& analytics) = 0;
};

}  // namespace analytics
