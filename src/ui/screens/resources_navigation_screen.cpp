/*
 * Finds screen templates by class name in a configured list, and ties the game's navigation to the
 * advertisements, the banner offset and the splash panel.
 */
#include "ui/screens/resources_navigation_screen.h"

#include <algorithm>

#include "engine/engine.h"

namespace ui {

// The pointer leads into the vector, so it is valid only until SetNames or another change to the
// list.
const std::string* ScreenTemplateNamesContainer::GetScreenTemplateName(std::string_view typeName) const {
  const auto found = std::ranges::find(screenTemplateNameConfigs, typeName, &ScreenTemplateNameConfig::typeName);
  return found != screenTemplateNameConfigs.end() ? &found->templateName : nullptr;
}

void ScreenTemplateNamesContainer::SetNames(const std::vector<std::pair<std::string, std::string>>& namesByTypes) {
  screenTemplateNameConfigs.clear();
  for (const auto& [type, name] : namesByTypes) screenTemplateNameConfigs.push_back({type, name});
}

engine::Template UiScreenTemplateProviderFromResources::GetTemplateFor(const ScreenType& type) {
  const auto* name = names_.GetScreenTemplateName(type.name);
  // An unlisted class and a listed template that doesn't exist both give an empty template, on
  // which ScreenMaker::FindTemplate throws.
  return name && engine::Engine::Current().Templates().Has(*name) ? engine::Template(*name) : engine::Template();
}

void ResourcesNavigationScreen::Init(ads::IAdManager& adManager, analytics::IAnalytics& analytics,
                                     ScreenManager& screenManager) {
  adManager_ = &adManager;
  bannerOffset->Init(adManager, screenManager);
  splashPanel->Init(analytics);
}

void ResourcesNavigationScreen::OnAndroidBackPressed() {
  // Before Init there is no ad manager, and the key goes to the screens as usual.
  if (!adManager_ || !adManager_->AdInProgress()) NavigationScreen::OnAndroidBackPressed();
}

}  // namespace ui
