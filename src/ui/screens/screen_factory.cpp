/*
 * Finds the template for a class of screen and makes the screen from it. ScreenMaker asks its own
 * provider and factory, or the shared UIScreenFactory where it has none, and turns a missing
 * result into an exception. UIScreenFactory itself only logs an error and returns an empty result.
 */
#include "ui/screens/screen_factory.h"

#include <stdexcept>

#include "base/context.h"

namespace ui {

IUIScreenTemplateProvider& ScreenMaker::ScreenTemplateProvider() const {
  return screenTemplateProvider_ ? *screenTemplateProvider_ : *UIScreenFactory::Instance();
}

IUIScreenFactory& ScreenMaker::ScreenFactory() const {
  return screenFactory_ ? *screenFactory_ : *UIScreenFactory::Instance();
}

engine::Template ScreenMaker::FindTemplate(const ScreenType& type, const AnyIntent& intent) const {
  const auto usual = ScreenTemplateProvider().GetTemplateFor(type);
  const auto* screen = usual ? type.findIn(engine::Prototype(usual)) : nullptr;
  if (!screen) throw std::runtime_error("there is no template for the screen " + type.name);
  // The usual template's own screen may choose another one for this intent. That must hold the
  // same class too, or the cast in INavigation::Open would fail later.
  const auto other = screen->TemplateFor(intent);
  if (!other) return usual;
  if (!type.findIn(engine::Prototype(other))) throw std::runtime_error(other.name + " is no " + type.name);
  return other;
}

UIScreenWithoutIntent& ScreenMaker::CreateScreen(const engine::Template& original, engine::SceneObject& parent) const {
  if (auto* screen = ScreenFactory().Create(original, parent)) return *screen;
  throw std::runtime_error("there is no screen in the template " + original.name);
}

std::vector<std::string> CheckTemplates(engine::Templates& templates) {
  std::vector<std::string> mistakes;
  for (const auto& name : templates.Names()) {
    try {
      const auto* screen = templates.Prototype(name).Find<UIScreenWithoutIntent>();
      // Templates without a screen count as having no mistake. An exception becomes an entry as
      // well, so one bad template doesn't end the check of the others.
      if (const auto mistake = screen ? screen->Mistake() : ""; !mistake.empty())
        mistakes.push_back(name + ".json: " + mistake);
    } catch (const std::exception& error) {
      mistakes.emplace_back(error.what());
    }
  }
  return mistakes;
}

engine::Ref<UIScreenFactory>& UIScreenFactory::Instance() {
  return base::Context::Current().Get<engine::Ref<UIScreenFactory>>();
}

const std::vector<engine::Template>& UIScreenFactory::GetScreenTemplates() const {
  return screenTemplatesContainer ? screenTemplatesContainer->screenTemplates : screenTemplates;
}

engine::Template UIScreenFactory::GetTemplateFor(const ScreenType& type) {
  // Enters an empty template before searching. If nothing is found it stays, so later calls for
  // this class return empty at once, without another search or log entry, even if templates were
  // added since.
  const auto [known, isNew] = cachedScreenTemplates_.try_emplace(type.type);
  if (!isNew) return known->second;
  for (const auto& each : GetScreenTemplates())
    if (each && type.findIn(engine::Prototype(each))) return known->second = each;
  base::Context::Current().Log().Error("Can't find screen with name '" + type.name + "' in navigation pool.");
  return {};
}

UIScreenWithoutIntent* UIScreenFactory::Create(const engine::Template& original, engine::SceneObject& parent) {
  // Looks in the prototype first, so a template without a screen leaves no stray object under the
  // parent.
  if (engine::Prototype(original).Find<UIScreenWithoutIntent>())
    return engine::Instantiate(original, parent).Find<UIScreenWithoutIntent>();
  base::Context::Current().Log().Error("There is no UIScreenWithoutIntent component in the template '" + original.name +
                                       "'.");
  return nullptr;
}

}  // namespace ui
