#pragma once
#include "analytics/testing/recording_analytics.h"
#include "engine/testing/engine_test.h"
#include "ui/register_components.h"
#include "ui/testing/navigation.h"

namespace ui::testing {

// A scene that knows this room's components.
class UiTest : public engine::testing::EngineTest {
 public:
  UiTest() { RegisterComponents(GetEngine().Types()); }

 protected:
  analytics::testing::RecordingAnalytics analytics_;
};

}  // namespace ui::testing
