#pragma once
#include "analytics/i_attribution_manager.h"
#include "base/task.h"

namespace analytics {

// Of an app that doesn't ask where its players come from.
class NoOpAttributionManager final : public IAttributionManager {
 public:
  base::Event<const AttributionData&>& AttributionChanged() override { return attributionChanged_; }
  AttributionData Attribution() const override { return {}; }
  void Initialize() override {}
  static base::Task<std::string> GetId() { return base::Task<std::string>::FromResult("no-op"); }

 private:
  base::Event<const AttributionData&> attributionChanged_;
};

}  // namespace analytics
