/*
 * Builds the timelines for the ring and the medal. FillBarToValue shows the starting state, then
 * queues one sweep for each level gained and a last one to the final fill, while the particles
 * turn along with the end of the ring. New parameters must be set before it is called, since the
 * sweeps are laid out from them at once.
 */
#include "ui/effects/particle_emitter_rotation_controller.h"

#include <algorithm>

#include "ui/widgets/if_alive.h"

namespace ui {

namespace {

constexpr int punchVibrato = 10;
constexpr float punchSize = 0.1f;

float AngleOf(float fill) { return 360 * std::clamp(fill, 0.f, 1.f); }

}  // namespace

void ParticleEmitterRotationController::SetFillAnimationParams(float fromFill, float toFill, std::int64_t fromLevel,
                                                               std::int64_t toLevel, bool isMilestone) {
  startFill = fromFill;
  endFill = toFill;
  startLevel = fromLevel;
  endLevel = toLevel;
  isMilestoneAnimation = isMilestone;
}

void ParticleEmitterRotationController::ShowFill(float fill) {
  fillBar->fillAmount = fill;
  particleContainer->SetRotation({0, 0, -AngleOf(fill)});
}

engine::TimelinePtr ParticleEmitterRotationController::FillBarToValue() {
  const auto levels = std::max<std::int64_t>(endLevel - startLevel, 0);
  // One sweep more than levels: 0.6 seconds and two levels give three sweeps of 0.2. A milestone
  // spends 0.3 on each instead, 0.9 in all.
  const float segment = isMilestoneAnimation ? duration / 2 : duration / float(levels + 1);
  // The old timeline must go first, or two would move the same ring.
  if (animationSequence_) animationSequence_->Kill();
  shownLevel_ = startLevel;
  ShowLevel(startLevel);
  ShowFill(startFill);

  animationSequence_ = engine::MakeSequence();
  animationSequence_->started.SubscribeForever(IfAlive(*this, [this] {
    starParticles->Play();
    barParticles->Play();
  }));
  animationSequence_->completed.SubscribeForever(IfAlive(*this, [this] {
    ShowLevel(endLevel);
    ShowFill(endFill);
    starParticles->Stop();
    barParticles->Stop();
  }));

  const auto fillTo = [&](float fill, float turn) {
    animationSequence_->Append(FillTo(*fillBar, fill, segment).With(engine::Ease::Linear));
    animationSequence_->Join(Spin(*particleContainer, {0, 0, -turn}, segment).With(engine::Ease::Linear));
  };
  for (std::int64_t level = 0; level < levels; ++level) {
    // The first sweep covers only what is left of the ring: from a fill of 0.75 it turns 90
    // degrees, later ones 360.
    fillTo(1, level == 0 ? 360 - AngleOf(startFill) : 360);
    animationSequence_->Append(IfAlive(*this, [this] { LevelReached(); }));
  }
  // After a level was gained the ring starts from empty; otherwise only the difference is turned,
  // 180 degrees from 0.25 to 0.75.
  fillTo(endFill, AngleOf(endFill) - (levels == 0 ? AngleOf(startFill) : 0));
  return animationSequence_;
}

void ParticleEmitterRotationController::LevelReached() {
  ShowLevel(++shownLevel_);
  // The next sweep has to begin from an empty ring.
  ShowFill(0);
}

engine::TimelinePtr ParticleEmitterRotationController::FlyingXpBounce() const {
  const float whole = isMilestoneAnimation ? duration / 2 : duration;
  auto bounce = engine::MakeSequence();
  bounce->Append(
      PunchScale(*medalFaceContainer, {punchSize, punchSize, punchSize}, whole / float(pulseCount), punchVibrato));
  bounce->SetLoops(pulseCount);
  return bounce;
}

void ParticleEmitterRotationController::TriggerFillAnimation() {
  FillBarToValue();
  FlyingXpBounce();
}

}  // namespace ui
