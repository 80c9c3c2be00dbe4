#pragma once
#include <boost/describe.hpp>
#include <memory>
#include <string>

#include "base/kept.h"
#include "base/routine.h"
#include "engine/scene/ref.h"

namespace engine {

class Scene;
class SceneObject;

// A part of a scene object that gives it looks or behaviour. Override the callbacks that you need; the others cost
// nothing. An error in a callback goes to the console and the frame goes on.
class Component : public base::Kept {
 public:
  SceneObject& Object() const { return *object_; }
  // Of the object.
  const std::string& Name() const;

  bool IsEnabled() const { return isEnabled_; }
  void SetEnabled(bool enabled);
  // Enabled, and its object and all objects above it are active.
  bool IsRunning() const { return isRunning_; }
  // Nothing is drawn or touched before this is true.
  bool HasStarted() const { return hasStarted_; }

  // Takes this component alone from its object, at the end of the frame; it stops running at once.
  void Destroy();

  // A routine goes on once a frame while the component runs, and ends when that is switched off or destroyed.
  base::Routines::Id StartRoutine(base::Routine routine);
  void StopRoutine(const base::Routines::Id& id);
  void StopRoutines();

  // Whoever keeps a component keeps its object's memory.
  std::shared_ptr<const Kept> KeepAlive() const override;

 protected:
  // Before anything else, once; in a new tree for all components before anybody is Enabled. An object that begins
  // inactive gets it when it is first activated.
  virtual void Created() {}
  virtual void Enabled() {}
  // Before the first update.
  virtual void Start() {}
  // Every frame, with scaled seconds. Don't call these two of Component itself: they unsubscribe.
  virtual void Update(float /*seconds*/) { isIdle_ = true; }
  // After all updates and all movement.
  virtual void LateUpdate() { isIdle_ = true; }
  // The rectangle of the object has another size than at the last call.
  virtual void Resized() {}
  virtual void Paused(bool /*isPaused*/) {}
  virtual void Focused(bool /*hasFocus*/) {}
  // For all components before anybody is Disabled.
  virtual void Quitting() {}
  virtual void Disabled() {}
  virtual void Destroyed() {}

 private:
  friend class Scene;
  friend class SceneObject;

  SceneObject* object_ = nullptr;
  std::unique_ptr<base::Routines> routines_;
  std::uint64_t runningSince_ = 0;  // which edition of the scene
  bool isEnabled_ = true;
  bool wasCreated_ = false;
  bool isRunning_ = false;
  bool hasStarted_ = false;
  bool isEnding_ = false;
  bool isIdle_ = false;
  bool updates_ = true;
  bool updatesLate_ = true;
};
BOOST_DESCRIBE_STRUCT(Component, (), ())

}  // namespace engine
