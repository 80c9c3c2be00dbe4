#include "ui/screens/screen_factory.h"

#include "base/context.h"

namespace ui {

engine::Ref<UIScreenFactory>& UIScreenFactory::Instance() {
  return base::Context::Current().Get<engine::Ref<UIScreenFactory>>();
}

const std::vector<engine::Template>& UIScreenFactory::GetScreenTemplates() const {
  return screenTemplatesContainer ? screenTemplatesContainer->screenTemplates : screenTemplates;
}

engine::Template UIScreenFactory::GetTemplateFor(const ScreenType& type) {
  const auto [known, isNew] = cachedScreenTemplates_.try_emplace(type.type);
  if (!isNew) return known->second;
  for (const auto& each : GetScreenTemplates())
    if (each && type.findIn(engine::Prototype(each))) return known->second = each;
  base::Context::Current().Log().Error("Can't find screen with name '" + type.name + "' in navigation pool.");
  return {};
}

UIScreenWithoutIntent* UIScreenFactory::Create(const engine::Template& original, engine::SceneObject& parent) {
  if (engine::Prototype(original).Find<UIScreenWithoutIntent>())
    return engine::Instantiate(original, parent).Find<UIScreenWithoutIntent>();
  base::Context::Current().Log().Error("There is no UIScreenWithoutIntent component in the template '" + original.name +
                                       "'.");
  return nullptr;
}

}  // namespace ui
