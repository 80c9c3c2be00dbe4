/*
 * Makes copies of a template below a parent, or hands out the one object it was given.
 */
#include "ui/flow/asset_source.h"

#include <utility>

namespace ui::flow {

engine::Ref<engine::SceneObject> AssetSource::GetInstance() {
  if (!instance_) instance_ = MakeInstance();
  return instance_;
}

engine::Ref<engine::SceneObject> AssetSource::MakeInstance() const {
  if (!parent_) return instance_;
  if (!original_) throw std::logic_error("GetAssetProvider failed; unsupported asset format.");
  try {
    return engine::Instantiate(original_, *parent_);
  } catch (const engine::TemplateError& error) {
    throw engine::TemplateError("Failed to instantiate asset " + original_.name + ".\n" + error.what());
  }
}

void AssetSource::DestroyInstance() {
  // The reference is emptied before Destroy, so a source with a template makes a new copy when
  // next asked.
  if (auto* instance = std::exchange(instance_, {}).Get()) instance->Destroy();
}

}  // namespace ui::flow
