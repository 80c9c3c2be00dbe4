#pragma once

#include <optional>
#include <string_view>

namespace analytics {

// Counts how often each event was ever sent, over the whole life of the install.
class IEventCounter {
 public:
  virtual ~IEventCounter() = default;

  virtual void IncrementCount(std::string_view eventName) = 0;
  // Empty for a name that isn't counted.
  virtual std::optional<int> TryGetEventCount(std::string_view eventName) = 0;
  virtual void SetEventCount(std::string_view eventName, int count) = 0;
};

}  // namespace analytics
