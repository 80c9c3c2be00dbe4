#include "engine/movement/movement.h"

#include "base/attempt.h"
#include "base/context.h"
#include "engine/engine.h"

namespace engine {

void MovingComponent::WakeUp() {
  if (std::exchange(isAwake_, true)) return;
  auto& movement = Engine::Current().Movement();
  movement.awake_[std::size_t(kind_)].emplace_back(this);
  movement.hasMoved_ = true;
}

void Movement::Add(TimelinePtr timeline) {
  timelines_.push_back(std::move(timeline));
  hasMoved_ = true;
}

void Movement::Step() {
  RunTimelines();
  for (auto& awake : awake_) {
    hasMoved_ |= !awake.empty();
    Run(awake, float(base::Context::Current().Frames().delta));
  }
}

void Movement::RunTimelines() {
  const auto& clock = base::Context::Current().Frames();
  // What a callback starts begins in this frame and is first moved in the next.
  const auto count = timelines_.size();
  for (std::size_t i = 0; i < count; ++i) {
    const auto owner = timelines_[i];
    auto& timeline = *owner;
    const bool isNew = timeline.frame_ == clock.frame;
    if (!timeline.isPlaying_ || (isNew && timeline.startsByItself_)) continue;
    timeline.startsByItself_ = false;
    const double passed = isNew ? 0 : timeline.isUnscaled_ ? clock.unscaledDelta : clock.delta;
    if (!base::Attempt("a timeline", [&] { hasMoved_ |= timeline.Advance(passed); })) timeline.End();
  }
  std::erase_if(timelines_, [](const TimelinePtr& timeline) {
    if (!timeline->isPlaying_) timeline->isListed_ = false;
    return !timeline->isPlaying_;
  });
}

void Movement::Run(std::vector<Ref<MovingComponent>>& awake, float seconds) {
  const auto count = awake.size();
  for (std::size_t i = 0; i < count; ++i) {
    const auto component = awake[i].Keep();
    if (!component) continue;
    // After an error it goes on: a screen whose clip calls something that fails must still open and close.
    base::Attempt(
        [&] { return component->Object().Path() + ": Move"; },
        [&] { component->isAwake_ = component->IsAlive() && component->IsRunning() && component->Move(seconds); });
    // Now, not below: another one may wake it in this frame, and that lists it anew.
    if (!component->isAwake_) awake[i] = {};
  }
  std::erase_if(awake, [](const auto& component) { return !component; });
}

}  // namespace engine
