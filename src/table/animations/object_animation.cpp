/*
 * Gives clips and particle emitters a common life as animations, and builds a repeating haptic
 * tick as a tween. A natural end comes in through the player's event, a forced one through Kill;
 * both lead to End, which settles the awaited result and tells the listeners. That result is never
 * reset, so each object serves for a single run.
 */
#include "table/animations/object_animation.h"

#include <algorithm>

namespace table {
namespace {

base::Task<> IgnoreResult(base::Task<bool> task) { co_await task; }

}  // namespace

RepeatedHapticFeedback::RepeatedHapticFeedback(device::IHapticFeedbackManager& haptics, float hapticDuration,
                                               double animationDuration, std::string placement) {
  // Leaves the tween without a trigger and keeps the division below from meeting zero.
  if (hapticDuration <= 0) return;
  // 1.05 s hold ten pulses of 0.1 s, and 1.0 s do so too, though neither number is exact.
  const int pulses = std::max(int(animationDuration / double(hapticDuration) + 1e-4), 1);
  Sequence()
      .Append([&haptics, placement = std::move(placement)] { haptics.Trigger(placement); })
      .AppendInterval(hapticDuration)
      .SetLoops(pulses);
}

// ---- ObjectAnimation

base::Task<> ObjectAnimation::WaitForCompletion() const { return IgnoreResult(Result()); }

void ObjectAnimation::End(bool isComplete) {
  // The first end wins: a Kill after the clip has run out, or from within onComplete, changes
  // nothing and raises no second onKill.
  if (ended_.IsCompleted()) return;
  ended_.Set(isComplete);
  if (object_) object_->SetActive(false);
  if (isComplete) onComplete();
  onKill();
}

// ---- EngineAnimation

EngineAnimation::EngineAnimation(engine::ClipPlayer& animator)
    : ObjectAnimation(animator.Object()),
      animator_(animator),
      clipEnded_(animator.ended.Subscribe([this](const std::string&) { End(true); })) {
  animator.playsAutomatically = false;
}

void EngineAnimation::Play() {
  animator_->Object().SetActive(true);
  animator_->Play();
  onStart();
}

void EngineAnimation::Pause() {
  auto* state = animator_ ? animator_->Find(animator_->clip->name) : nullptr;
  if (!state) return;
  // Read before Stop and put back by Resume after its Play, so that the clip goes on from here and
  // not from its start.
  normalizedTime_ = state->NormalizedTime();
  animator_->Stop();
}

void EngineAnimation::Resume() {
  if (!animator_) return;
  animator_->Play();
  if (auto* state = animator_->Find(animator_->clip->name)) state->SetNormalizedTime(normalizedTime_);
}

void EngineAnimation::Kill(bool complete) {
  if (animator_) animator_->Stop();
  End(complete);
}

// ---- ParticleAnimation

ParticleAnimation::ParticleAnimation(engine::ParticleEmitter& particles)
    : ObjectAnimation(particles.Object()),
      particles_(particles),
      stopped_(particles.stopped.Subscribe([this] { End(true); })) {
  particles.playsAutomatically = false;
}

void ParticleAnimation::Play() {
  particles_->Object().SetActive(true);
  particles_->Play();
}

void ParticleAnimation::Pause() {
  if (particles_) particles_->Pause();
}

void ParticleAnimation::Resume() {
  if (particles_) particles_->Play();
}

void ParticleAnimation::Kill(bool complete) {
  if (particles_) complete ? particles_->Stop() : particles_->StopAndClear();
  End(complete);
}

}  // namespace table
