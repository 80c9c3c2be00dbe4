// The kinds of animations beside those that are timelines of their own.
#pragma once
#include <string>

#include "base/task.h"
#include "device/i_haptics.h"
#include "engine/movement/clip_player.h"
#include "engine/movement/particles.h"
#include "ui/animation.h"

namespace table {

// Ticks every `hapticDuration` seconds for as long as something else moves, at least once.
class RepeatedHapticFeedback : public ui::TweenAnimation {
 public:
  RepeatedHapticFeedback(device::IHapticFeedbackManager& haptics, float hapticDuration, double animationDuration,
                         std::string placement);
};

// Something on an object that ends by itself; the object is active meanwhile.
class ObjectAnimation : public ui::IAnimation {
 public:
  base::Event<> onComplete;

  base::Task<> WaitForCompletion() const override;
  // True if it came to its end.
  base::Task<bool> Result() const { return ended_.Get(); }

 protected:
  explicit ObjectAnimation(engine::SceneObject& object) : object_(object) {}
  void End(bool isComplete);

 private:
  engine::Ref<engine::SceneObject> object_;
  base::Completion<bool> ended_;
};

// The clip of a clip player, shown from its start.
class EngineAnimation : public ObjectAnimation {
 public:
  explicit EngineAnimation(engine::ClipPlayer& animator);

  base::Event<> onStart;

  void Play() override;
  void Pause() override;
  void Resume() override;
  void Kill(bool complete) override;

 private:
  engine::Ref<engine::ClipPlayer> animator_;
  float normalizedTime_ = 0;
  base::Subscription clipEnded_;
};

// All particles of an emitter, once.
class ParticleAnimation : public ObjectAnimation {
 public:
  explicit ParticleAnimation(engine::ParticleEmitter& particles);

  void Play() override;
  void Pause() override;
  void Resume() override;
  // Completed, the living particles finish where they can still be seen.
  void Kill(bool complete) override;

 private:
  engine::Ref<engine::ParticleEmitter> particles_;
  base::Subscription stopped_;
};

// Over a spade on the table.
class SpadesParticleAnimation : public ParticleAnimation {
 public:
  using ParticleAnimation::ParticleAnimation;
};

}  // namespace table
