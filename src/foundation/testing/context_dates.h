#pragma once
#include "base/context.h"
#include "foundation/i_date_time_provider.h"

namespace foundation::testing {

// The date of the test's own clock.
struct ContextDates final : IDateTimeProvider {
  base::DateTime UtcNow() const override { return base::Context::Current().Clock().UtcNow(); }
};

}  // namespace foundation::testing
