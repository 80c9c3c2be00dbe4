/*
 * Counts events by name in a map that lives only as long as the object, so each test starts from
 * nothing.
 */
#pragma once

#include <map>
#include <string>

#include "analytics/i_event_counter.h"

namespace analytics::testing {

class MemoryEventCounter : public IEventCounter {
 public:
  void IncrementCount(std::string_view eventName) override { ++counts_[std::string(eventName)]; }
  std::optional<int> TryGetEventCount(std::string_view eventName) override {
    const auto found = counts_.find(std::string(eventName));
    // A name never counted gives no value, which differs from a count set to 0.
    return found == counts_.end() ? std::nullopt : std::optional(found->second);
  }
  void SetEventCount(std::string_view eventName, int count) override { counts_[std::string(eventName)] = count; }

 private:
  std::map<std::string, int> counts_;
};

}  // namespace analytics::testing
