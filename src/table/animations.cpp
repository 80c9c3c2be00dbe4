/*
 * Puts clips and particle effects behind one way of playing, pausing and killing, and times haptic
 * pulses to go with a motion. Both animations end either by the engine's event or by Kill, and
 * both ways meet in End. The first call there completes ended_, which wakes whoever waits, and
 * later calls return at once, so onKill is raised a single time.
 */
#include "table/animations.h"

#include <algorithm>

namespace table {
namespace {

base::Task<> IgnoreResult(base::Task<bool> task) { co_await task; }

}  // namespace

RepeatedHapticFeedback::RepeatedHapticFeedback(device::IHapticFeedbackManager& haptics, float hapticDuration,
                                               double animationDuration, std::string placement) {
  // Zero would otherwise be a divisor below; the sequence is left empty.
  if (hapticDuration <= 0) return;
  // 1.05 s hold ten pulses of 0.1 s, and 1.0 s do so too, though neither number is exact.
  const int pulses = std::max(int(animationDuration / double(hapticDuration) + 1e-4), 1);
  // Even a short motion gets one pulse: 0.05 s with pulses of 0.1 s give 0, which is raised to 1.
  Sequence()
      .Append([&haptics, placement = std::move(placement)] { haptics.Trigger(placement); })
      .AppendInterval(hapticDuration)
      .SetLoops(pulses);
}

// ---- EngineAnimation

EngineAnimation::EngineAnimation(engine::ClipPlayer& animator) : animator_(animator) {
  animator.playsAutomatically = false;
  clipEnded_ = animator.ended.Subscribe([this](const std::string&) {
    onComplete();
    End(true);
  });
}

base::Task<> EngineAnimation::WaitForCompletion() const { return IgnoreResult(Result()); }

void EngineAnimation::Play() {
  animator_->Object().SetActive(true);
  animator_->Play();
  onStart();
}

void EngineAnimation::Pause() {
  auto* state = animator_ ? animator_->Find(animator_->clip->name) : nullptr;
  if (!state) return;
  // The share played is read before Stop, and Resume sets it again after Play.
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

void EngineAnimation::End(bool isComplete) {
  if (ended_.IsCompleted()) return;
  clipEnded_.Unsubscribe();
  // Settled before onKill, so a handler that calls Kill again finds the end already reached.
  ended_.Set(isComplete);
  if (animator_) animator_->Object().SetActive(false);
  onKill();
}

// ---- ParticleAnimation

ParticleAnimation::ParticleAnimation(engine::ParticleEmitter& particles) : particles_(particles) {
  particles.playsAutomatically = false;
  stopped_ = particles.stopped.Subscribe([this] { End(true); });
}

base::Task<> ParticleAnimation::WaitForCompletion() const { return IgnoreResult(ended_.Get()); }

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

void ParticleAnimation::End(bool isComplete) {
  if (ended_.IsCompleted()) return;
  stopped_.Unsubscribe();
  ended_.Set(isComplete);
  if (particles_) particles_->Object().SetActive(false);
  // Kill(true) also comes through here, so it raises onComplete just as a natural end does.
  if (isComplete) onComplete();
  onKill();
}

}  // namespace table
