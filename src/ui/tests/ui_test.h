#pragma once
#include "analytics/testing/recording_analytics.h"
#include "engine/testing/engine_test.h"
#include "ui/register_components.h"
#include "ui/screens/resources_navigation_screen.h"

namespace ui::testing {

// A scene that knows this room's components, and a navigation in it.
class UiTest : public engine::testing::EngineTest {
 public:
  UiTest() { RegisterComponents(GetEngine().Types()); }

 protected:
  // As the game has it.
  ResourcesNavigationScreen& MakeNavigation() {
    auto& navigation = engine::Instantiate("Navigation", Root()).Get<ResourcesNavigationScreen>();
    navigation.SetScreenTemplateProvider(std::make_shared<ByName>());
    return navigation;
  }

  analytics::testing::RecordingAnalytics analytics_;

 private:
  // The template of each screen is named like its class.
  struct ByName : IUIScreenTemplateProvider {
    engine::Template GetTemplateFor(const ScreenType& type) override {
      return engine::Engine::Current().Templates().Has(type.name) ? engine::Template(type.name) : engine::Template();
    }
  };
};

}  // namespace ui::testing
