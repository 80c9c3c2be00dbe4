/*
 * Schedules tweens, callbacks and nested timelines and moves them through time. Building puts each
 * item into steps_, sorted by start, and stretches cycle_, the length of one loop. Advance adds to
 * clock_; Show turns that time into an eased time, a loop and a place within it, and MoveOn or
 * MoveBack brings the steps there, passing the same Run down into nested timelines. When a
 * callback ends or completes the top timeline, run_ changes, and the pass under way stops at its
 * next IsOver().
 */
#include "engine/movement/timeline.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "base/attempt.h"
#include "base/context.h"
#include "base/waits.h"
#include "engine/engine.h"
#include "engine/movement/movement.h"

namespace engine {

namespace {

// Moments closer than this are one and the same.
constexpr double instant = 1e-7;
constexpr double never = std::numeric_limits<double>::infinity();

// An error stays with whoever made it; the timeline goes on.
template <class Callback>
void Call(const Callback& callback) {
  base::Attempt("a callback of a timeline", callback);
}

}  // namespace

TimelinePtr MakeTimeline() { return TimelinePtr(new Timeline()); }

TimelinePtr MakeSequence() {
  auto sequence = MakeTimeline();
  sequence->startsByItself_ = true;
  sequence->Join(Engine::Current().Movement());
  return sequence;
}

TimelinePtr PlayTween(Tween tween) {
  auto timeline = MakeTimeline();
  timeline->Append(std::move(tween)).Play();
  return timeline;
}

// The flag is shared with whoever awaits Ended(), so it outlives the timeline and lets them go on.
Timeline::~Timeline() { *hasEnded_ = true; }

// ---- Building

Timeline& Timeline::Append(Item item) {
  Add(cycle_, std::move(item));
  return *this;
}

Timeline& Timeline::Join(Item item) {
  Add(lastStart_, std::move(item));
  return *this;
}

Timeline& Timeline::Insert(double seconds, Item item) {
  Add(seconds, std::move(item));
  return *this;
}

Timeline& Timeline::AppendInterval(double seconds) {
  // A Join after an interval starts where the interval does: with cycle_ at 2, AppendInterval(1)
  // leaves lastStart_ at 2 and moves cycle_ to 3.
  lastStart_ = cycle_;
  cycle_ += std::max(seconds, 0.0);
  return *this;
}

// A child's length and hasCallbacks_ are read once, here. What is added to the child later doesn't
// reach the parent, so finish building it first.
void Timeline::Add(double seconds, Item item) {
  double start = std::max(seconds, 0.0), length = 0;
  if (const auto* tween = std::get_if<Tween>(&item.what_)) {
    start += tween->Delay();
    length = tween->Seconds();
  } else if (const auto* timeline = std::get_if<TimelinePtr>(&item.what_)) {
    auto& child = **timeline;
    child.isNested_ = true;
    child.isPlaying_ = false;
    length = child.Length();
    hasCallbacks_ |= child.hasCallbacks_;
  } else {
    hasCallbacks_ = true;
  }
  // Equal starts keep the order in which they were added. ShowSteps and NextCallback rely on the
  // sorting to stop early.
  const auto after = std::upper_bound(steps_.begin(), steps_.end(), start,
                                      [](double time, const Step& step) { return time < step.start; });
  steps_.insert(after, {start, length, std::move(item.what_)});
  lastStart_ = start;
  cycle_ = std::max(cycle_, start + length);
}

Timeline& Timeline::SetEasing(Easing easing) {
  easing_ = std::move(easing);
  return *this;
}

Timeline& Timeline::SetLoops(int count, Loop loop) {
  loops_ = std::max(count, 1);
  loop_ = loop;
  return *this;
}

Timeline& Timeline::SetUnscaled() {
  isUnscaled_ = true;
  return *this;
}

// ---- Running

void Timeline::Play() {
  // A sequence counts as playing from the moment it is made; startsByItself_ lets one explicit
  // Play() through all the same.
  if (isNested_ || isCompleted_ || isKilled_ || (isPlaying_ && !startsByItself_)) return;
  startsByItself_ = false;
  Join(Engine::Current().Movement());
  // With nothing to wait for, it completes within Play() itself.
  if (steps_.empty() && cycle_ == 0) Advance(0);
}

void Timeline::Join(Movement& movement) {
  isPlaying_ = true;
  frame_ = base::Context::Current().Frames().frame;
  if (!std::exchange(isListed_, true)) movement.Add(shared_from_this());
}

void Timeline::Pause() { isPlaying_ = false; }

void Timeline::Kill() {
  if (!isNested_) End();
}

void Timeline::Complete() { JumpToEnd(Callbacks::Skip); }

void Timeline::CompleteWithCallbacks() { JumpToEnd(Callbacks::Call); }

void Timeline::JumpToEnd(Callbacks callbacks) {
  if (isNested_ || isCompleted_ || isKilled_) return;
  const auto self = shared_from_this();
  clock_ = Length();
  {
    // What is left to move gets there, also if some targets are gone.
    Run run(*this, false);
    Show(clock_, callbacks, run);
    if (!run.IsOver()) Finish(callbacks);
  }
  // Comes after the block because ~Run has to lower depth_ first. Within a callback depth_ is
  // still above 0, and the outer pass releases the steps.
  Release();
}

bool Timeline::Advance(double seconds) {
  const auto self = shared_from_this();
  clock_ += seconds;
  bool hasMoved = false;
  {
    Run run(*this, true);
    Show(std::min(clock_, Length()), Callbacks::Call, run);
    if (run.hasLostTarget)
      End();
    else if (!run.IsOver() && clock_ >= Length() - instant)
      Finish(Callbacks::Call);
    hasMoved = run.hasMoved;
  }
  Release();
  return hasMoved;
}

void Timeline::Finish(Callbacks callbacks) {
  isPlaying_ = false;
  // Set before the callbacks, so that Play() or Complete() called from one returns at once.
  // PassLoop reports the earlier loops, this the last: of 3 loops, two there and one here.
  isCompleted_ = *hasEnded_ = true;
  if (callbacks == Callbacks::Call) Call(looped);
  if (!isKilled_) Call(completed);
  End();
}

void Timeline::End() {
  if (std::exchange(isKilled_, true)) return;
  const auto self = shared_from_this();
  isPlaying_ = false;
  // A pass under way no longer finds its own number and stops.
  ++run_;
  *hasEnded_ = true;
  for (auto& step : steps_)
    if (const auto* child = std::get_if<TimelinePtr>(&step.what)) (*child)->End();
  Call(killed);
  if (!isNested_) Release();
}

// Callbacks may hold what holds this timeline.
void Timeline::Release() {
  // Clearing steps_ during a pass would take the vector away from the loops that walk it. Run
  // counts depth_ at the top timeline alone, so children are emptied through their parent.
  if (!isKilled_ || depth_ > 0) return;
  for (auto& step : steps_)
    if (const auto* child = std::get_if<TimelinePtr>(&step.what)) (*child)->Release();
  steps_.clear();
}

base::Task<> Timeline::Ended() const {
  if (*hasEnded_) return base::Task<>::FromResult();
  return base::WaitUntil([hasEnded = hasEnded_] { return *hasEnded; });
}

// ---- Moving

void Timeline::Rewind() {
  RewindSteps();
  time_ = shown_ = 0;
  passedLoops_ = 0;
  hasStarted_ = isCompleted_ = false;
}

// From last to first, so that where several tweens change one value, the earliest writes last.
// Steps that never began are left alone.
void Timeline::RewindSteps() {
  for (auto step = steps_.rbegin(); step != steps_.rend(); ++step) {
    if (std::exchange(step->shown, -1) < 0) continue;
    if (auto* tween = std::get_if<Tween>(&step->what))
      tween->Show(0);
    else if (auto* child = std::get_if<TimelinePtr>(&step->what))
      (*child)->Rewind();
  }
  place_ = 0;
}

void Timeline::Show(double time, Callbacks callbacks, Run& run) {
  if (!std::exchange(hasStarted_, true) && callbacks == Callbacks::Call) Call(started);
  double shown = time;
  if (!IsEven() && Length() > 0) {
    // An ease may overshoot, hence the clamp: with a length of 2, a result of 0.25 shows 0.5, and
    // 1.1 shows 2 instead of 2.2.
    shown = std::clamp(Length() * double(easing_(float(time / Length()))), 0.0, Length());
    // An ease that swings back doesn't repeat what has been called.
    if ((shown < shown_) != (time < time_)) callbacks = Callbacks::Keep;
  }
  time_ = time;
  // The rounds left out below are an even number, so RunsBack still gives the right direction:
  // from 3 to loop 10, (10 - 3 - 1) / 2 * 2 = 6 leads to 9, and PassLoop runs once.
  const int loop = LoopAt(shown);
  // Nobody sees the rounds that an endless one makes within one frame.
  if (loops_ == endless && loop > passedLoops_) passedLoops_ += (loop - passedLoops_ - 1) / 2 * 2;
  while (passedLoops_ != loop && !run.IsOver()) PassLoop(loop > passedLoops_, callbacks, run);
  if (run.IsOver()) return;
  MoveTo(PlaceAt(shown, loop), callbacks, run);
  if (run.IsOver()) return;
  shown_ = shown;
  // A nested timeline completes here, the top one in Finish. isCompleted_ stays set until Rewind,
  // so a parent that swings back and forth doesn't complete it twice.
  if (!isNested_ || isCompleted_ || time < Length() - instant) return;
  isCompleted_ = *hasEnded_ = true;
  if (callbacks != Callbacks::Call) return;
  Call(looped);
  if (!run.IsOver()) Call(completed);
}

int Timeline::LoopAt(double time) const {
  const int last = loops_ - 1;
  if (cycle_ <= 0) return loops_ == endless ? 0 : last;
  // The very end belongs to the last loop: 3 loops of 2 at time 6 give 3, cut to 2, and PlaceAt
  // then finds 6 - 4 = 2, the full cycle.
  return int(std::min(std::floor((time + instant) / cycle_), double(last)));
}

double Timeline::PlaceAt(double time, int loop) const {
  const double place = std::clamp(time - loop * cycle_, 0.0, cycle_);
  return RunsBack(loop) ? cycle_ - place : place;
}

void Timeline::PassLoop(bool isForward, Callbacks callbacks, Run& run) {
  MoveTo(isForward != RunsBack(passedLoops_) ? cycle_ : 0, callbacks, run);
  if (isForward && callbacks == Callbacks::Call && !run.IsOver()) Call(looped);
  if (run.IsOver()) return;
  passedLoops_ += isForward ? 1 : -1;
  // A restart puts the steps back to the start, or, when time runs backwards, to the end of the
  // loop before, without callbacks. Back and forth needs neither: one loop ends where the next
  // begins.
  if (loop_ == Loop::Restart) isForward ? RewindSteps() : MoveOn(cycle_, Callbacks::Skip, run);
}

void Timeline::MoveTo(double place, Callbacks callbacks, Run& run) {
  place >= place_ ? MoveOn(place, callbacks, run) : MoveBack(place, callbacks, run);
}

// From callback to callback, so that each finds everything as it is at its time.
void Timeline::MoveOn(double place, Callbacks callbacks, Run& run) {
  for (double earliest = place_; !run.IsOver(); earliest = place_ + instant) {
    const double next = callbacks == Callbacks::Call ? NextCallback() : never;
    const double stop = std::min(std::max(next, earliest), place);
    // Everything first moves to just before the callback, then the callback's own time is shown.
    // ShowSteps reaches one instant ahead, so two are needed to leave the callback out: for one at
    // 1 and a place of 1.5, the stops are 0.9999998, 1 and 1.5.
    if (next <= place && stop - 2 * instant > place_) ShowSteps(stop - 2 * instant, callbacks, run);
    ShowSteps(stop, callbacks, run);
    if (stop >= place) return;
  }
}

void Timeline::ShowSteps(double place, Callbacks callbacks, Run& run) {
  for (auto& step : steps_) {
    if (step.start > place + instant) break;
    ShowStep(step, place, callbacks, run);
    if (run.IsOver()) return;
  }
  place_ = place;
}

void Timeline::MoveBack(double place, Callbacks callbacks, Run& run) {
  for (std::size_t i = steps_.size(); i-- > 0;) {
    auto& step = steps_[i];
    if (step.shown < 0) continue;
    if (const auto* callback = std::get_if<std::function<void()>>(&step.what)) {
      if (callbacks == Callbacks::Keep) continue;
      // At the turning points it is called once, not on the way there and back.
      const bool isPassed = step.start > place + instant, isAtStart = place <= 0 && step.start <= instant;
      if (isPassed) step.shown = -1;
      // With a cycle of 2 and callbacks at 0, 1 and 2, the way there calls all three, the way back
      // 1 and 0, and the next way there 1 and 2, since the one at 0 still counts as shown.
      const bool isDue = isAtStart || (isPassed && step.start < cycle_ - instant);
      if (isDue && callbacks == Callbacks::Call) Call(*callback);
    } else if (step.start + step.length > place) {
      ShowStep(step, place, callbacks, run);
    }
    if (run.IsOver()) return;
  }
  place_ = place;
}

void Timeline::ShowStep(Step& step, double place, Callbacks callbacks, Run& run) {
  if (const auto* callback = std::get_if<std::function<void()>>(&step.what)) {
    if (callbacks == Callbacks::Keep || step.shown >= 0) return;
    // Marked before the call, or a callback that completes the timeline with callbacks would be
    // called again by that inner pass.
    step.shown = 0;
    if (callbacks == Callbacks::Call) Call(*callback);
    return;
  }
  double into = std::max(place - step.start, 0.0);
  // Makes arrival exact, so that the comparison below holds despite rounding: 0.3 - 0.1 is
  // slightly less than 0.2 and becomes the full length of 0.2.
  if (into > step.length - instant) into = step.length;
  // Whoever has arrived leaves the value to others.
  if (std::exchange(step.shown, into) == into) return;
  if (auto* tween = std::get_if<Tween>(&step.what)) {
    run.hasMoved = true;
    run.hasLostTarget |= !tween->Show(float(into));
  } else {
    std::get<TimelinePtr>(step.what)->Show(into, callbacks, run);
  }
}

// The place of the next callback in this loop, also of one within a timeline that runs evenly.
double Timeline::NextCallback() const {
  if (!hasCallbacks_) return never;
  double next = never;
  for (const auto& step : steps_) {
    if (step.start >= next) break;
    if (std::holds_alternative<std::function<void()>>(step.what)) {
      if (step.shown < 0) return step.start;
    } else if (const auto* child = std::get_if<TimelinePtr>(&step.what)) {
      if (step.shown < step.length) next = std::min(next, step.start + (*child)->NextStop());
    }
  }
  return next;
}

// The time at which a parent should look at this one again.
double Timeline::NextStop() const {
  // Under an ease, a callback's place can't simply be added to the parent's time, so the parent
  // doesn't stop for it.
  if (!hasCallbacks_ || !IsEven()) return never;
  const double loopStart = passedLoops_ * cycle_;
  const double next = RunsBack(passedLoops_) ? never : loopStart + NextCallback();
  // NextCallback knows the current loop only, so the loop's end is a stop too. With a cycle of 1
  // and a callback at 0.4 already called, the next stops are 1 and then 1.4.
  return passedLoops_ + 1 < loops_ ? std::min(next, loopStart + cycle_) : next;
}

}  // namespace engine
