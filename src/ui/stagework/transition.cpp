#include "ui/stagework/transition.h"

#include <algorithm>

#include "ui/stagework/visual_object.h"

namespace ui::stagework {

bool Transition::Run(TickInfo info) {
  if (progress_ == Progress::NotStarted) {
    progress_ = Progress::InProgress;
    Start();
  }
  if (progress_ == Progress::InProgress) Tick(info);
  return progress_ == Progress::Complete;
}

// What is half there already fades in half as long.
void TransitionCrossFade::Start() {
  weightOnStart_ = target_.Weight();
  duration_ *= 1 - weightOnStart_;
  if (restarts_) group_.SetAnimationTime(target_, 0);
  if (duration_ > 0) return;
  group_.SetWeight(target_, 1);
  Complete();
}

void TransitionCrossFade::Tick(TickInfo info) {
  elapsed_ += info.deltaTime;
  const bool isOver = elapsed_ >= duration_;
  group_.SetWeight(target_, isOver ? 1 : easing_(weightOnStart_ + elapsed_ / duration_));
  if (isOver) Complete();
}

TransitionOneShot::TransitionOneShot(Group& group, State& target, float exitTime)
    : group_(group), target_(target), exitTime_(std::clamp(exitTime, 0.f, 1.f)) {}

void TransitionOneShot::Start() {
  group_.SetWeight(target_, 1);
  group_.SetAnimationTime(target_, 0);
}

void TransitionOneShot::Tick(TickInfo info) {
  elapsed_ += info.deltaTime;
  const float exit = info.isSkipping ? 1 : exitTime_;
  if (elapsed_ < exit * target_.ClipLength()) return;
  group_.SetAnimationTime(target_, exit);
  Complete();
}

void TransitionWait::Tick(TickInfo info) {
  elapsed_ += info.deltaTime;
  if (elapsed_ >= duration_) Complete();
}

// Not complete before the callback has returned, so that ticks from inside it don't run ahead; but complete even if
// that throws.
void TransitionCallback::Start() {
  struct AtEnd {
    TransitionCallback& self;
    ~AtEnd() { self.Complete(); }
  } atEnd{*this};
  callback_();
}

// Only from inside the callback, which may skip all that follows it.
void TransitionCallback::Tick(TickInfo info) {
  if (info.isSkipping) Complete();
}

void Sequencer::Clear() { const auto dropped = std::exchange(queue_, {}); }

void Sequencer::Tick(TickInfo info) {
  while (!queue_.empty()) {
    const auto head = queue_.front();
    if (!head->Run(info)) return;
    std::erase(queue_, head);
  }
}

}  // namespace ui::stagework
