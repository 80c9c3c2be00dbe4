#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/scene/scene_object.h"

namespace engine {

// One number of an object or its components that a clip can move; clip.h lists them.
class ClipProperty {
 public:
  // Nothing if there is none of this name.
  static std::optional<ClipProperty> Find(SceneObject& object, std::string_view name);

  bool IsAlive() const { return bool(owner_); }
  // On or off, nothing between.
  bool IsSwitch() const { return flag_ || (part_ && part_->isSwitch); }
  float Get() const;
  void Set(float value) const;

 private:
  // What every object has: three numbers, of which some are moved.
  struct Part {
    std::string_view name;
    Vector3 (*get)(const SceneObject& object);
    void (*set)(SceneObject& object, Vector3 value);
    unsigned axes;  // those that the bare name means: 1 is x, 2 y, 4 z
    bool isSwitch = false;
  };
  static const Part* FindPart(std::string_view name);
  bool FindField(Component& component, std::string_view field, std::string_view member);

  Ref<base::Kept> owner_;  // the object or the component
  SceneObject* object_ = nullptr;
  const Part* part_ = nullptr;
  unsigned axes_ = 0;
  float* number_ = nullptr;
  bool* flag_ = nullptr;
};

}  // namespace engine
