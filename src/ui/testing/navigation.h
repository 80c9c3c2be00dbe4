#pragma once
#include <memory>

#include "engine/engine.h"
#include "ui/screens/resources_navigation_screen.h"

namespace ui::testing {

// The template of each screen is named like its class.
struct TemplatesByClass final : IUIScreenTemplateProvider {
  engine::Template GetTemplateFor(const ScreenType& type) override {
    return engine::Engine::Current().Templates().Has(type.name) ? engine::Template(type.name) : engine::Template();
  }
};

// As the game has it.
inline ResourcesNavigationScreen& MakeNavigation(engine::SceneObject& parent) {
  auto& navigation = engine::Instantiate("Navigation", parent).Get<ResourcesNavigationScreen>();
  navigation.SetScreenTemplateProvider(std::make_shared<TemplatesByClass>());
  return navigation;
}

}  // namespace ui::testing
