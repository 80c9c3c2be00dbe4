#pragma once
#include "base/event.h"
#include "engine/ui/selectable.h"

namespace engine {

// Shows which part of a longer thing is seen, and moves it.
class Scrollbar : public Selectable, public IDragHandler {
 public:
  float value = 0;  // 0 is the start (left or below), 1 the end
  float size = 1;   // the share that is seen
  bool isVertical = true;
  Ref<SceneObject> handle;  // moves within its parent
  base::Event<float> changed;

  void SetValue(float value);
  void Show(float value, float size);

  void PointerPressed(const PointerEvent& event) override;
  void Dragged(const PointerEvent& event) override;

 private:
  float PlaceOf(const PointerEvent& event) const;

  float grip_ = 0;
};
BOOST_DESCRIBE_STRUCT(Scrollbar, (Selectable), (value, size, isVertical, handle, changed))

// A window on a larger content, moved by finger, wheel or scrollbar. It goes on when it is let go, and beyond an end it
// resists and comes back.
class ScrollView : public Component, public IPressHandler, public IDragHandler, public IWheelHandler {
 public:
  Ref<SceneObject> content;  // a child of the window
  bool isHorizontal = false;
  bool isVertical = true;
  float deceleration = 0.135f;  // the speed that is left after a second
  float elasticSeconds = 0.1f;  // how fast it comes back from beyond an end; 0 stops it there
  float wheelStep = 160;
  Ref<Scrollbar> horizontalBar;
  Ref<Scrollbar> verticalBar;
  base::Event<Vector2> scrolled;  // the normalised position

  // From 0 to 1; 1 is the top and the right. Without anything to scroll it is at the start: left and top.
  Vector2 NormalizedPosition() const;
  void SetNormalizedPosition(Vector2 position);
  void SetVerticalPosition(float position) { SetNormalizedPosition({NormalizedPosition().x, position}); }

  void PointerPressed(const PointerEvent& event) override;
  void DragBegan(const PointerEvent& event) override;
  void Dragged(const PointerEvent& event) override;
  void DragEnded(const PointerEvent& event) override;
  void WheelTurned(const PointerEvent& event) override;

 protected:
  void Start() override;
  void LateUpdate() override;
  void Disabled() override;

 private:
  // How far the content would have to move to lie within the ends again.
  Vector2 WayBack() const;
  Rect ContentInWindow() const;
  void MoveContent(Vector2 way);
  void Coast(float seconds);
  void ShowBars();
  // Leaves out what doesn't scroll.
  Vector2 Allowed(Vector2 way) const { return {isHorizontal ? way.x : 0, isVertical ? way.y : 0}; }

  bool isDragging_ = false;
  Vector2 grip_;
  Vector2 start_;
  Vector2 before_;
  Vector2 speed_;
  Vector2 reported_{-1, -1};
  base::Subscription horizontalMoved_, verticalMoved_;
};
BOOST_DESCRIBE_STRUCT(ScrollView, (Component),
                      (content, isHorizontal, isVertical, deceleration, elasticSeconds, wheelStep, horizontalBar,
                       verticalBar, scrolled))

}  // namespace engine
