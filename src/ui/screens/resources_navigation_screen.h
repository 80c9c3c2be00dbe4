#pragma once
#include "ui/adaptation/padding.h"
#include "ui/screens/navigation_screen.h"
#include "ui/splash_panel.h"

namespace ui {

struct ScreenTemplateNameConfig {
  std::string typeName;  // the class of the screen, without namespace
  std::string templateName;
};
BOOST_DESCRIBE_STRUCT(ScreenTemplateNameConfig, (), (typeName, templateName))

// Which template belongs to the class of a screen: assets/settings/screen_template_names.json.
struct ScreenTemplateNamesContainer {
  std::vector<ScreenTemplateNameConfig> screenTemplateNameConfigs;

  // The first entry counts; nothing if there is none.
  const std::string* GetScreenTemplateName(std::string_view typeName) const;
  void SetNames(const std::vector<std::pair<std::string, std::string>>& namesByTypes);
};
BOOST_DESCRIBE_STRUCT(ScreenTemplateNamesContainer, (), (screenTemplateNameConfigs))

class UiScreenTemplateProviderFromResources : public IUIScreenTemplateProvider {
 public:
  explicit UiScreenTemplateProviderFromResources(ScreenTemplateNamesContainer names) : names_(std::move(names)) {}
  using IUIScreenTemplateProvider::GetTemplateFor;
  engine::Template GetTemplateFor(const ScreenType& type) override;

 private:
  ScreenTemplateNamesContainer names_;
};

// The game's navigation: it keeps clear of the banner, and has the splash panel above all.
class ResourcesNavigationScreen : public NavigationScreen {
 public:
  engine::Ref<BannerUiPaddingInPixels> bannerOffset;
  engine::Ref<SplashPanel> splashPanel;

  void Init(ads::IAdManager& adManager, analytics::IAnalytics& analytics, ScreenManager& screenManager);
  BannerUiPaddingInPixels& BannerOffset() const { return *bannerOffset; }
  SplashPanel& Splash() const { return *splashPanel; }
  // Not under an advertisement: the key belongs to that.
  void OnAndroidBackPressed() override;

 private:
  ads::IAdManager* adManager_ = nullptr;
};
BOOST_DESCRIBE_STRUCT(ResourcesNavigationScreen, (NavigationScreen), (bannerOffset, splashPanel))

}  // namespace ui
