#pragma once
#include <cstdint>

#include "engine/movement/timeline.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace leaderboards {

// Says which level opens the competitions. It closes by itself.
class LeaderboardTooltipController : public engine::Component {
 public:
  engine::Ref<engine::Text> tooltipBodyText;  // with {[UNLOCK_LEVEL]}
  float autoCloseDelay = 5;
  engine::Ref<engine::SceneObject> tooltipRect;
  engine::Ref<engine::CanvasGroup> tooltipCanvasGroup;
  float animationDuration = 0.22f;

  void Init(std::int32_t unlockLevel);
  void OpenTooltip();
  void CloseTooltip();

 private:
  engine::TimelinePtr fading_;  // in or out
};
BOOST_DESCRIBE_STRUCT(LeaderboardTooltipController, (engine::Component),
                      (tooltipBodyText, autoCloseDelay, tooltipRect, tooltipCanvasGroup, animationDuration))

}  // namespace leaderboards
