#pragma once
#include "analytics/i_analytics.h"
#include "meta/experience/xp_tooltip_controller.h"
#include "ui/effects/particle_emitter_rotation_controller.h"

namespace meta {

// The player's level, within a ring that fills on the way to the next one. A tap says how many points that takes.
class XpButtonController : public engine::Component {
 public:
  engine::Ref<engine::Text> label;
  engine::Ref<ui::ParticleEmitterRotationController> particleEmitterRotationController;
  engine::Ref<XpTooltipController> tooltipController;

  void Init(analytics::IAnalytics& analytics) { analytics_ = &analytics; }
  void SetLevel(std::int64_t level) { label->SetText(std::to_string(level)); }
  void SetProgress(std::int64_t current, std::int64_t total);
  // Shares of a level. Starts by itself unless it becomes part of another timeline.
  engine::TimelinePtr SetProgressAnimated(float startProgress, float endProgress, std::int64_t startLevel,
                                          std::int64_t endLevel);
  float Progress() const { return progress_; }
  void OnClick();

 private:
  float progress_ = 0;
  analytics::IAnalytics* analytics_ = nullptr;
};
BOOST_DESCRIBE_STRUCT(XpButtonController, (engine::Component),
                      (label, particleEmitterRotationController, tooltipController))

}  // namespace meta
