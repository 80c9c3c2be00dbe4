#pragma once
#include "base/date_time.h"

namespace foundation {

// The date as the services see it; a setting can move it.
class IDateTimeProvider {
 public:
  virtual ~IDateTimeProvider() = default;
  virtual base::DateTime UtcNow() const = 0;
};

}  // namespace foundation
