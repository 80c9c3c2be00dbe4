#pragma once
#include <cstdint>

#include "engine/movement/particles.h"
#include "engine/movement/timeline.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace ui {

// A medal within a ring that fills: sparks circle it at the end of the ring, once around for each level gained.
class ParticleEmitterRotationController : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> particleContainer;  // turns with the end of the ring
  engine::Ref<engine::SceneObject> medalFaceContainer;
  engine::Ref<engine::ParticleEmitter> starParticles;
  engine::Ref<engine::ParticleEmitter> barParticles;
  engine::Ref<engine::Picture> fillBar;
  engine::Ref<engine::Text> levelText;

  float startFill = 0;
  float endFill = 0;
  std::int64_t startLevel = 1;
  std::int64_t endLevel = 2;
  float duration = 0.6f;
  int pulseCount = 3;
  bool isMilestoneAnimation = false;  // takes longer the more levels were gained

  void SetFillAnimationParams(float fromFill, float toFill, std::int64_t fromLevel, std::int64_t toLevel,
                              bool isMilestone);
  // At once.
  void ShowFill(float fill);
  // They start by themselves unless they become part of another timeline.
  engine::TimelinePtr FillBarToValue();
  engine::TimelinePtr FlyingXpBounce() const;
  void TriggerFillAnimation();

 private:
  void ShowLevel(std::int64_t level) { levelText->SetText(std::to_string(level)); }
  void LevelReached();

  engine::TimelinePtr animationSequence_;
  std::int64_t shownLevel_ = 1;
};
BOOST_DESCRIBE_STRUCT(ParticleEmitterRotationController, (engine::Component),
                      (particleContainer, medalFaceContainer, starParticles, barParticles, fillBar, levelText,
                       startFill, endFill, startLevel, endLevel, duration, pulseCount, isMilestoneAnimation))

}  // namespace ui
