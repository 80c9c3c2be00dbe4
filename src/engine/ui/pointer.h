// What a finger does to the interface, and who wants to know.
#pragma once
#include <optional>
#include <vector>

#include "engine/input.h"
#include "engine/scene/scene_object.h"
#include "engine/space/sorting.h"

namespace engine {

class Engine;
class Graphic;

// Places are those of the screen, in canvas units.
struct PointerEvent {
  Vector2 position;
  Vector2 pressPosition;
  Vector2 moved;  // since the last event
  float wheel = 0;
};

// Components that implement these get the events of their object and of what lies in it and doesn't listen itself.
// For one finger they come in this order: entered, pressed, drag began, dragged, released, clicked, drag ended, exited.
class IPressHandler {
 public:
  virtual ~IPressHandler() = default;
  virtual void PointerPressed(const PointerEvent&) {}
  // Wherever the finger is by then; also when a drag takes it over.
  virtual void PointerReleased(const PointerEvent&) {}
};

// Everybody below the finger hears of it, also those further up.
class IOverHandler {
 public:
  virtual ~IOverHandler() = default;
  virtual void PointerEntered(const PointerEvent&) {}
  // Also after the finger was lifted.
  virtual void PointerExited(const PointerEvent&) {}
};

class IClickHandler {
 public:
  virtual ~IClickHandler() = default;
  virtual void PointerClicked(const PointerEvent&) = 0;
};

class IDragHandler {
 public:
  virtual ~IDragHandler() = default;
  virtual void DragBegan(const PointerEvent&) {}
  virtual void Dragged(const PointerEvent&) {}
  virtual void DragEnded(const PointerEvent&) {}
};

class IWheelHandler {
 public:
  virtual ~IWheelHandler() = default;
  virtual void WheelTurned(const PointerEvent&) = 0;
};

// A point of the screen as one of the object's own space: where a ray through it meets the object's plane.
Vector2 PointIn(const SceneObject& object, Vector2 screenPoint);

// Something of the interface below a finger.
struct TouchHit {
  engine::Graphic* graphic;
  engine::Sorting sorting;
};

// Gives the touches of each frame to the topmost element; only the first finger counts.
class PointerDispatcher {
 public:
  explicit PointerDispatcher(Engine& engine) : engine_(engine) {}

  // How far a finger moves before it drags.
  float dragThreshold = 20;

  // Everything that takes touches at this point, front to back.
  std::vector<TouchHit> HitsAt(Vector2 screenPoint) const;

  // The finger presses for the second time in a double tap, at something that only the first tap has uncovered or
  // opened. Nobody acts on that.
  bool IsStray() const { return isStray_; }

  void Dispatch();

 private:
  using Target = Ref<SceneObject>;

  void Press(const Touch& touch);
  void Move();
  void Release(const Touch& touch);
  void TurnWheel();
  void SetOver(SceneObject* hit);
  bool IsMeantForLastClick() const;
  SceneObject* TopAt(Vector2 screenPoint) const;
  template <class Handler>
  void Send(const Target& target, void (Handler::*call)(const PointerEvent&)) const;

  Engine& engine_;
  std::optional<int> finger_;
  PointerEvent event_;
  Target pressed_;
  Target clickable_;
  Target dragged_;
  bool isDragging_ = false;
  bool isStray_ = false;
  std::vector<Target> over_;
  struct {
    Target target;
    Vector2 position;
    double time = -1;  // long ago
  } lastClick_;
};

}  // namespace engine
