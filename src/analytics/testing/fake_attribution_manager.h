#pragma once
#include <utility>

#include "analytics/i_attribution_manager.h"

namespace analytics::testing {

// Players come from where the test says: manager.Change({.mediaSource = "Card Friends"}).
struct FakeAttributionManager final : IAttributionManager {
  AttributionData attribution;
  base::Event<const AttributionData&> changed;

  void Change(AttributionData data) {
    attribution = std::move(data);
    changed(attribution);
  }

  base::Event<const AttributionData&>& AttributionChanged() override { return changed; }
  AttributionData Attribution() const override { return attribution; }
  void Initialize() override {}
};

}  // namespace analytics::testing
