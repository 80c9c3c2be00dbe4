/*
 * Plays named clips on a scene object, blending the states of each group by weight. A tick moves
 * the clip times on, then runs the group's queued transitions, and hands weights and times to the
 * mixers only if something was active. Initialize must come first: it makes the mixers and fills
 * states_ with plain pointers into groups and their states, so neither vector may be resized
 * afterwards without initialising again.
 */
#include "ui/stagework/visual_object.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <stdexcept>

#include "ui/stagework/sequence.h"
#include "ui/stagework/visual_object_updater.h"

namespace ui::stagework {

namespace {

constexpr float smallest = std::numeric_limits<float>::denorm_min();

// The tolerance is a millionth of the larger value, so at 100 s a step under 0.0001 s counts as
// standing still. The tiny floor is there for two zeros, which a strict comparison with 0 would
// call different.
bool AreAlike(float a, float b) {
  return std::abs(a - b) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * smallest);
}

}  // namespace

// ---- A state

float State::Length() const { return ClipLength() / std::max(speed_, smallest); }

void State::SetLength(float seconds) { speed_ = seconds <= 0 ? 0 : ClipLength() / std::max(seconds, smallest); }

void State::Advance(float seconds) {
  const float length = ClipLength();
  float time = time_ + (reversePlayback ? -seconds : seconds);
  const bool isPast = time > length, isBefore = time < 0;
  if (length <= 0 || (!isPast && !isBefore)) {
    time_ = time;
    return;
  }
  // fmod keeps the sign of time, so with a length of 2 a time of -0.5 leaves -0.5: Loop goes on at
  // 1.5, PingPong at 0.5.
  const float rest = std::fmod(time, length);
  if (playbackMode == PlaybackMode::Hold) {
    time = std::clamp(time, 0.f, length);
  } else if (playbackMode == PlaybackMode::Loop) {
    time = isPast ? rest : length + rest;
  } else {
    // With a length of 2, a time of 2.5 becomes 1.5 in reverse; before the start it turns forward
    // again.
    reversePlayback = isPast;
    time = isPast ? length - rest : -rest;
  }
  time_ = time;
}

// ---- A group

void Group::Initialize(engine::SceneObject& root) {
  if (states.empty()) throw std::logic_error(root.Path() + ": a group of its looks is empty");
  mixer_ = std::make_shared<engine::ClipMixer>(root);
  // Clips are added in the order of states, and Show relies on both having the same index.
  for (auto& state : states) mixer_->Add(state.animationClip);
  SetTransition(std::make_shared<TransitionCrossFade>(*this, states[0], 0.f, EaseType::Linear), true);
}

bool Group::Tick(TickInfo info) {
  // Asked before the sequencer runs, so the tick that finishes the last transition still counts as
  // active and gets shown.
  bool isActive = HasPendingTransitions();
  for (auto& state : states) {
    const float before = state.time_;
    state.Advance(info.deltaTime);
    // Without a clip the time runs on without end, which must not keep the object awake.
    isActive |= state.ClipLength() > 0 && !AreAlike(state.time_, before);
  }
  sequencer_.Tick(info);
  return isActive;
}

void Group::Show() {
  for (int i = 0; i < mixer_->Count(); ++i) {
    mixer_->SetWeight(i, states[std::size_t(i)].weight_);
    mixer_->SetTime(i, states[std::size_t(i)].time_);
  }
  mixer_->Show();
}

void Group::SetTransition(std::shared_ptr<Transition> transition, bool interrupt) {
  if (interrupt) sequencer_.Clear();
  sequencer_.Add(std::move(transition));
}

void Group::SetWeight(State& target, float value) {
  float others = 0;
  for (const auto& state : states)
    if (&state != &target) others += state.weight_;
  // With others at 0.6 and 0.2, a value of 0.5 scales them by 0.5 / 0.8 to 0.375 and 0.125. The
  // target is scaled too, but is overwritten right after. If the others are all 0, the division is
  // avoided.
  if (!isUnlinked && others != 0)
    for (auto& state : states) state.weight_ *= (1 - value) / others;
  target.weight_ = value;
}

void Group::SetAnimationTime(State& target, float share) {
  target.time_ = std::clamp(share, 0.f, 1.f) * target.ClipLength();
}

float Group::GetAnimationTime(const State& target) const {
  return target.ClipLength() > 0 ? target.time_ / target.ClipLength() : 0;
}

float Group::GetAnimationTimeRelative(const State& target) const {
  return target.ClipLength() > 0 ? std::fmod(target.time_, target.ClipLength()) / target.ClipLength() : 0;
}

// ---- The object

void VisualObject::Initialize() {
  states_.clear();
  for (auto& group : groups) {
    group.Initialize(Object());
    for (auto& state : group.states)
      if (!states_.emplace(state.id, StateInfo{&group, &state}).second)
        throw std::logic_error(Object().Path() + ": two of its looks are called \"" + state.id + "\"");
  }
  // Both flags must be set before Tick(0): it returns at once without the first, and the second
  // makes it show the groups though no time passes. On a disabled component the second stays set
  // until a tick gets through.
  isInitialized_ = true;
  forceAnimatorUpdate_ = true;
  Tick(0);
}

void VisualObject::Tick(float deltaTime) {
  if (!IsEnabled() || !isInitialized_) return;
  bool isMoving = std::exchange(forceAnimatorUpdate_, false);
  for (auto& group : groups) isMoving |= group.Tick({deltaTime, false});
  isMoving_ = isMoving;
  if (!isMoving) return;
  for (auto& group : groups) group.Show();
}

void VisualObject::Skip() {
  // Each round also moves the clips 120 s on, so a loop of 7 s ends up 1 s further. The rounds go
  // on until the queue is empty, including what is added meanwhile.
  constexpr float farAhead = 120;
  for (auto& group : groups)
    while (group.HasPendingTransitions()) group.Tick({farAhead, true});
  SetForceAnimatorUpdate(true);
}

bool VisualObject::NeedsTicks() const {
  return IsEnabled() && isInitialized_ &&
         (isMoving_ || forceAnimatorUpdate_ || std::ranges::any_of(groups, &Group::HasPendingTransitions));
}

void VisualObject::SetForceAnimatorUpdate(bool force) {
  forceAnimatorUpdate_ = force;
  if (force) WakeUpdaters();
}

void VisualObject::Destroyed() {
  // Whoever waits for a play must not wait for ever.
  for (auto& group : groups) group.Clear();
  isInitialized_ = false;
}

// ---- Its transitions

VisualObject::StateInfo VisualObject::InfoOf(std::string_view id) const {
  const auto found = states_.find(std::string(id));
  if (found == states_.end()) throw std::out_of_range(Object().Path() + " has no look \"" + std::string(id) + "\"");
  return found->second;
}

bool VisualObject::TryGetState(std::string_view id, State*& state, Group*& group) {
  const auto found = states_.find(std::string(id));
  const auto info = found == states_.end() ? StateInfo{} : found->second;
  state = info.state;
  group = info.group;
  return state != nullptr;
}

void VisualObject::GetAnimationClips(std::vector<engine::ClipPtr>& results) const {
  for (const auto& group : groups)
    for (const auto& state : group.states)
      if (state.animationClip && std::ranges::find(results, state.animationClip) == results.end())
        results.push_back(state.animationClip);
}

// Instant only means a duration of 0: the fade still goes through the group's queue. An unknown id
// throws before that queue is touched.
void VisualObject::AddTransitionCrossFade(const TransitionDataCrossFade& data, bool instant, bool interrupt) {
  const auto& settings = data.Settings();
  const auto [group, state] = InfoOf(data.id);
  const bool isCurve = settings.mode == TransitionSettingsCrossFade::Mode::AnimationCurve;
  const auto easing = isCurve ? engine::Easing(settings.animationCurve) : engine::Easing(settings.easeType);
  Queue(*group,
        std::make_shared<TransitionCrossFade>(*group, *state, instant ? 0 : settings.duration, easing,
                                              settings.restartAnimation),
        interrupt);
}

void VisualObject::AddTransitionOneShot(const TransitionDataOneShot& data, bool, bool interrupt) {
  const auto [group, state] = InfoOf(data.id);
  Queue(*group, std::make_shared<TransitionOneShot>(*group, *state, data.Settings().exitTime), interrupt);
}

void VisualObject::AddWait(const TransitionDataWait& data, bool, bool interrupt) {
  Queue(*InfoOf(data.id).group, std::make_shared<TransitionWait>(data.Settings().duration), interrupt);
}

void VisualObject::AddCallback(std::string_view id, std::function<void()> callback, bool interrupt) {
  Queue(*InfoOf(id).group, std::make_shared<TransitionCallback>(std::move(callback)), interrupt);
}

void VisualObject::Queue(Group& group, std::shared_ptr<Transition> transition, bool interrupt) {
  group.SetTransition(std::move(transition), interrupt);
  WakeUpdaters();
}

// Goes up to the root because a container further up may be the one that ticks this object.
void VisualObject::WakeUpdaters() const {
  for (const auto* object = &Object(); object; object = object->Parent())
    if (auto* updater = object->Find<VisualObjectUpdater>()) updater->Wake();
}

}  // namespace ui::stagework
