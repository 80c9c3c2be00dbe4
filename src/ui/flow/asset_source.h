#pragma once
#include <stdexcept>

#include "engine/scene/templates.h"

namespace ui::flow {

// Where a state gets something to show: copies of a template, or an object that is in the scene already.
class AssetSource {
 public:
  AssetSource(engine::Template original, engine::SceneObject& parent) : original_(original), parent_(parent) {}
  explicit AssetSource(engine::SceneObject& object) : instance_(object) {}

  // The same as long as it lives, made when somebody first asks. An object of the scene doesn't come back.
  engine::Ref<engine::SceneObject> GetInstance();
  template <class T>
  T& GetInstance() {
    const auto instance = GetInstance();
    if (T* found = instance->Find<T>()) return *found;
    throw std::logic_error("Missing component of type " + engine::TypeName(typeid(T)) + " on object " +
                           instance->Name() + ".");
  }
  // One more copy; of an object in the scene there is only the one.
  engine::Ref<engine::SceneObject> MakeInstance() const;
  void DestroyInstance();

 private:
  engine::Template original_;
  engine::Ref<engine::SceneObject> parent_;
  engine::Ref<engine::SceneObject> instance_;
};

}  // namespace ui::flow
