#pragma once
#include <cstdint>

#include "engine/movement/timeline.h"
#include "engine/ui/canvas.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"

namespace meta {

// How far the player is in the present level. It closes by itself.
class XpTooltipController : public engine::Component {
 public:
  float tooltipAutoCloseDelay = 5;
  engine::Ref<engine::SceneObject> tooltipRect;
  engine::Ref<engine::CanvasGroup> tooltipCanvasGroup;
  float tooltipYOffset = 0;  // from where it slides into its place
  float tooltipAnimationDuration = 0.22f;
  engine::Ref<engine::Slider> progress;
  engine::Ref<engine::Text> currentXp;
  engine::Ref<engine::Text> totalXp;

  // The top level needs no points: `total` is 0 there.
  void SetProgress(std::int64_t current, std::int64_t total);
  void OpenXpTooltip();
  void CloseXpTooltip();

 protected:
  void Created() override;

 private:
  engine::Vector2 OffsetPosition() const { return startPosition_ + engine::Vector2{0, tooltipYOffset}; }
  void SlideTo(engine::Vector2 position, float alpha);

  engine::Vector2 startPosition_;
  engine::TimelinePtr sliding_;  // in or out
};
BOOST_DESCRIBE_STRUCT(XpTooltipController, (engine::Component),
                      (tooltipAutoCloseDelay, tooltipRect, tooltipCanvasGroup, tooltipYOffset, tooltipAnimationDuration,
                       progress, currentXp, totalXp))

}  // namespace meta
