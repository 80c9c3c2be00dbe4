#pragma once
#include "engine/scene/templates.h"

namespace ui::flow {

// Where a state gets something to show: copies of a template, or an object that is in the scene already.
class AssetSource {
 public:
  AssetSource(engine::Template original, engine::SceneObject& parent) : original_(original), parent_(&parent) {}
  explicit AssetSource(engine::SceneObject& object) : instance_(&object) {}

  // The same as long as it lives, made when somebody first asks.
  engine::SceneObject& GetInstance();
  template <class T>
  T& GetInstance() {
    return GetInstance().Get<T>();
  }
  // One more.
  engine::SceneObject& MakeInstance() const;
  // An object that was there before stays.
  void DestroyInstance();

 private:
  engine::Template original_;
  engine::Ref<engine::SceneObject> parent_;
  engine::Ref<engine::SceneObject> instance_;
};

}  // namespace ui::flow
