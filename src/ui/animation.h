#pragma once
#include "engine/movement/timeline.h"

namespace ui {

// Something that moves for a while, whatever it is made of.
class IAnimation {
 public:
  virtual ~IAnimation() = default;

  // Once, when it has ended in whatever way.
  base::Event<> onKill;
  // Ends with it, never in an error.
  virtual base::Task<> WaitForCompletion() const = 0;

  virtual void Play() = 0;
  virtual void Pause() = 0;
  virtual void Resume() = 0;
  // For good; brought to its final state first, if `complete` says so.
  virtual void Kill(bool complete) = 0;
};

// An animation made of a timeline, to which more may be appended before it plays.
class TweenAnimation : public IAnimation {
 public:
  TweenAnimation();

  base::Event<> onStart;
  base::Event<> onComplete;

  engine::Timeline& Sequence() const { return *sequence_; }
  virtual bool IsPlaying() const { return !sequence_->IsKilled() && sequence_->IsPlaying(); }

  base::Task<> WaitForCompletion() const override { return sequence_->Ended(); }
  void Play() override { sequence_->Play(); }
  void Pause() override { sequence_->Pause(); }
  void Resume() override { sequence_->Play(); }
  void Kill(bool complete) override { complete ? sequence_->Complete() : sequence_->Kill(); }

 private:
  engine::TimelinePtr sequence_ = engine::MakeTimeline();
  base::Subscription started_, completed_, killed_;
};

// Does nothing for so many seconds.
class DelayAnimation : public TweenAnimation {
 public:
  explicit DelayAnimation(double duration) { Sequence().AppendInterval(duration); }
};

}  // namespace ui
