/*
 * Plays the clips of named states through a mixer and cross-fades between them. Advance cuts the
 * frame's time where a transition falls due: MoveClips goes up to there, Next picks the transition
 * and Enter switches. The mixer gets one input for each state when it begins, so current_ indexes
 * both lists and their order must stay the same from then on.
 */
#include "engine/movement/state_machine.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <stdexcept>

namespace engine {

namespace {

// Adding up steps may end a rounding error short of the exit time; with this, Next still takes the
// transition.
constexpr double exitTolerance = 1e-6;

float LengthOf(const ClipPtr& clip) { return clip ? clip->length : 0; }

float Within(const ClipPtr& clip, double time) {
  const double length = LengthOf(clip);
  if (length <= 0) return 0;
  return float(clip->loops ? std::fmod(time, length) : std::min(time, length));
}

}  // namespace

void StateMachine::SetTrigger(std::string name) {
  triggers_.insert(std::move(name));
  WakeUp();
}

void StateMachine::ResetTrigger(std::string_view name) {
  if (const auto found = triggers_.find(name); found != triggers_.end()) triggers_.erase(found);
}

StateMachine::Current StateMachine::CurrentState() const {
  if (states.empty()) return {};
  const auto& [name, clip] = State();
  const float length = LengthOf(clip);
  return {name, length > 0 ? float(time_ / length) : 1, length, clip && clip->loops};
}

void StateMachine::Begin() {
  if (mixer_ || states.empty()) return;
  mixer_ = std::make_unique<ClipMixer>(Object());
  for (const auto& state : states) mixer_->Add(state.clip);
  mixer_->SetWeight(current_, 1);
  entered(State().name);
}

void StateMachine::Advance(float seconds) {
  if (states.empty()) return;
  Begin();
  double left = seconds;
  // States that take no time may lead in a circle; the next frame goes on with it.
  for (std::size_t passed = 0; passed <= states.size(); ++passed) {
    // With 0.04 seconds until a transition and a frame of 0.1, the old state gets 0.04 and the new
    // one the other 0.06.
    const double step = std::min(left, UntilNext());
    MoveClips(step);
    left -= step;
    const auto* next = Next();
    if (!next) break;
    // A copy, because the events that Enter raises may change the list that next points into.
    const auto [from, to, trigger, exitTime, fade] = *next;
    ResetTrigger(trigger);
    Enter(to, fade);
  }
  mixer_->Show();
}

bool StateMachine::IsOpen(const MachineTransition& transition) const {
  const auto& name = State().name;
  // Without a from, the target itself is left out, or it would enter itself again and again.
  const bool starts = transition.from.empty() ? transition.to != name : transition.from == name;
  return starts && (transition.trigger.empty() || triggers_.contains(transition.trigger));
}

const MachineTransition* StateMachine::Next() const {
  const double length = LengthOf(State().clip);
  for (const auto& transition : transitions)
    if (IsOpen(transition) && time_ + exitTolerance >= transition.exitTime * length) return &transition;
  return nullptr;
}

double StateMachine::UntilNext() const {
  double next = std::numeric_limits<double>::infinity();
  const double length = LengthOf(State().clip);
  for (const auto& transition : transitions)
    if (IsOpen(transition)) next = std::min(next, std::max(transition.exitTime * length - time_, 0.0));
  return next;
}

void StateMachine::Enter(std::string_view name, float fadeSeconds) {
  const auto found = std::find_if(states.begin(), states.end(), [&](const auto& state) { return state.name == name; });
  if (found == states.end()) throw std::logic_error("there is no state " + std::string(name));
  const auto left = State().name;
  current_ = int(found - states.begin());
  time_ = 0;
  fadeTime_ = 0;
  fadeSeconds_ = fadeSeconds;
  // A state that is still fading out, say at 0.3, comes back from there without a jump.
  fadeStart_ = mixer_->Weight(current_);
  exited(left);
  entered(found->name);
}

void StateMachine::MoveClips(double seconds) {
  const auto clip = State().clip;
  const double from = time_;
  time_ += seconds;
  if (clip && !clip->loops) time_ = std::min(time_, std::max(from, double(clip->length)));

  fadeTime_ += float(seconds);
  const float share = fadeTime_ < fadeSeconds_ ? fadeTime_ / fadeSeconds_ : 1;
  const float before = mixer_->Weight(current_), weight = Lerp(fadeStart_, 1, share);
  for (int i = 0; i < mixer_->Count(); ++i) {
    if (i == current_) continue;
    // Scales the others so that the sum stays 1: if the current weight goes from 0.2 to 0.6, the
    // remaining 0.8 is halved to 0.4. At a weight of 1 this would divide by zero, so they get 0.
    mixer_->SetWeight(i, before < 1 && weight < 1 ? mixer_->Weight(i) * (1 - weight) / (1 - before) : 0);
    mixer_->SetTime(i, Within(mixer_->ClipAt(i), mixer_->Time(i) + seconds));
  }
  mixer_->SetWeight(current_, weight);
  mixer_->SetTime(current_, Within(clip, time_));
  if (clip) clip->CallEvents(Object(), from, time_);
}

bool StateMachine::IsMoving() const {
  const auto& clip = State().clip;
  const bool plays = clip && clip->length > 0 && (clip->loops || time_ < clip->length);
  // A transition that lacks its trigger doesn't keep the machine awake; SetTrigger wakes it.
  return plays || fadeTime_ < fadeSeconds_ || std::isfinite(UntilNext());
}

void StateMachine::Enabled() { WakeUp(); }

bool StateMachine::Move(float seconds) {
  Advance(seconds);
  // The check for empty comes first, since IsMoving reads the current state.
  return !states.empty() && IsMoving();
}

}  // namespace engine
