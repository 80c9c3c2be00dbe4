#pragma once
#include "engine/movement/timeline.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"

namespace table {

// Lets a team's score pop up with a flash.
class ScoreElementAnimationController : public engine::Component {
 public:
  engine::Ref<engine::CanvasGroup> canvasGroup;
  engine::Ref<engine::Graphic> whiteOverlay;
  float animationDuration = 0.3f;

  void SetHiddenState();
  // Starts by itself unless it becomes part of another timeline.
  engine::TimelinePtr AnimateAppearance();
};
BOOST_DESCRIBE_STRUCT(ScoreElementAnimationController, (engine::Component),
                      (canvasGroup, whiteOverlay, animationDuration))

}  // namespace table
