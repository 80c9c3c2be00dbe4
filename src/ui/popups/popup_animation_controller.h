#pragma once
#include <string>

#include "engine/movement/timeline.h"
#include "engine/ui/canvas.h"

namespace ui {

// How a popup opens and closes. On the object of a screen it does so by itself. Each call makes a new sequence, which
// starts on the next frame.
class PopupWithDarkenerAnimationController : public engine::Component {
 public:
  engine::Ref<engine::CanvasGroup> mainContainer;
  float openAnimationDuration = 0.2f;
  float targetScale = 1.1f;
  engine::Easing openAnimationCurve = soft;
  engine::Easing closeAnimationCurve = soft;
  std::string openSound;
  std::string closeSound;

  virtual engine::TimelinePtr OpenAnimation() const;
  virtual engine::TimelinePtr CloseAnimation() const;

 private:
  static inline const engine::Curve soft{{{0, 0, 0, 0}, {1, 1, 0, 0}}};
};
BOOST_DESCRIBE_STRUCT(PopupWithDarkenerAnimationController, (engine::Component),
                      (mainContainer, openAnimationDuration, targetScale, openAnimationCurve, closeAnimationCurve,
                       openSound, closeSound))

// For a popup that brings its own dark background, which comes first.
class PopupAnimationController : public PopupWithDarkenerAnimationController {
 public:
  engine::Ref<engine::CanvasGroup> backgroundContainer;

  engine::TimelinePtr OpenAnimation() const override;
  engine::TimelinePtr CloseAnimation() const override;
};
BOOST_DESCRIBE_STRUCT(PopupAnimationController, (PopupWithDarkenerAnimationController), (backgroundContainer))

}  // namespace ui
