#pragma once
#include <map>
#include <optional>
#include <typeindex>
#include <vector>

#include "ui/screens/navigation.h"

namespace ui {

// Knows which template belongs to the class of a screen.
class IUIScreenTemplateProvider {
 public:
  virtual ~IUIScreenTemplateProvider() = default;
  // An empty one if there is none.
  virtual engine::Template GetTemplateFor(const ScreenType& type) = 0;

  template <class TScreen>
  engine::Template GetTemplateFor() {
    return GetTemplateFor(ScreenType::Of<TScreen>());
  }
};

// Makes a screen from its template.
class IUIScreenFactory {
 public:
  virtual ~IUIScreenFactory() = default;
  // Nothing if the template holds no screen.
  virtual UIScreenWithoutIntent* Create(const engine::Template& original, engine::SceneObject& parent) = 0;
};

// Whoever opens screens: with the scene's own UIScreenFactory as long as these are unset.
class ScreenMaker {
 public:
  IUIScreenTemplateProvider& ScreenTemplateProvider() const;
  void SetScreenTemplateProvider(std::shared_ptr<IUIScreenTemplateProvider> provider) {
    screenTemplateProvider_ = std::move(provider);
  }
  IUIScreenFactory& ScreenFactory() const;
  void SetScreenFactory(std::shared_ptr<IUIScreenFactory> factory) { screenFactory_ = std::move(factory); }

 protected:
  // For a screen that will be told this; throws if there is none.
  engine::Template FindTemplate(const ScreenType& type, const AnyIntent& intent) const;
  // Throws if the template holds no screen.
  UIScreenWithoutIntent& CreateScreen(const engine::Template& original, engine::SceneObject& parent) const;

 private:
  std::shared_ptr<IUIScreenTemplateProvider> screenTemplateProvider_;
  std::shared_ptr<IUIScreenFactory> screenFactory_;
};

// Everything that is wrong in any template; also screens that could never close.
std::vector<std::string> CheckTemplates(engine::Templates& templates);

// The templates of a factory, as a data asset that several can share.
struct UIScreenFactoryTemplatesContainer {
  std::vector<engine::Template> screenTemplates;
};
BOOST_DESCRIBE_STRUCT(UIScreenFactoryTemplatesContainer, (), (screenTemplates))

// Both, as a component of the scene: the one that everybody uses who was given no other.
class UIScreenFactory : public engine::Component, public IUIScreenTemplateProvider, public IUIScreenFactory {
 public:
  std::optional<UIScreenFactoryTemplatesContainer> screenTemplatesContainer;
  // Used without a container.
  std::vector<engine::Template> screenTemplates;

  static engine::Ref<UIScreenFactory>& Instance();

  const std::vector<engine::Template>& GetScreenTemplates() const;
  using IUIScreenTemplateProvider::GetTemplateFor;
  // The first template that carries such a screen.
  engine::Template GetTemplateFor(const ScreenType& type) override;
  UIScreenWithoutIntent* Create(const engine::Template& original, engine::SceneObject& parent) override;

 protected:
  void Created() override { Instance() = *this; }

 private:
  std::map<std::type_index, engine::Template> cachedScreenTemplates_;
};
BOOST_DESCRIBE_STRUCT(UIScreenFactory, (engine::Component), (screenTemplatesContainer, screenTemplates))

}  // namespace ui
