/*
 * Moves named clips on in time and shows them through a mixer. The states are filled from the
 * fields at first use; playing or stopping only changes a state, and sampling copies weights and
 * times to the mixer. Each step moves the times, shows the result, stops what is over, and only
 * then calls events and listeners.
 */
#include "engine/movement/clip_player.h"

#include <algorithm>
#include <cmath>

namespace engine {

std::vector<ClipPlayer::State>& ClipPlayer::States() {
  // Set before the clips are added, since Add calls Find, which calls States again and would never
  // return.
  if (!std::exchange(isRead_, true)) {
    Add(clip);
    for (const auto& each : clips) Add(each);
  }
  return states_;
}

void ClipPlayer::Add(const ClipPtr& added) {
  if (added && !Find(added->name)) states_.push_back({added});
}

ClipPlayer::State* ClipPlayer::Find(std::string_view name) {
  auto& states = States();
  const auto found = std::find_if(states.begin(), states.end(), [&](const State& s) { return s.clip->name == name; });
  return found == states.end() ? nullptr : &*found;
}

bool ClipPlayer::Play(std::string_view name) {
  auto* state = Find(name);
  if (!state) return false;
  Stop();
  state->isEnabled = true;
  state->weight = 1;
  state->time = 0;
  WakeUp();
  return true;
}

void ClipPlayer::Play() {
  // The field may have changed since the states were read, so its clip is added here if its name
  // is new.
  Add(clip);
  if (clip) Play(clip->name);
}

void ClipPlayer::Stop() {
  for (auto& state : states_) state.isEnabled = false;
}

void ClipPlayer::Stop(std::string_view name) {
  if (auto* state = Find(name)) state->isEnabled = false;
}

bool ClipPlayer::IsPlaying() const {
  return std::any_of(states_.begin(), states_.end(), [](const State& state) { return state.isEnabled; });
}

void ClipPlayer::Sample() {
  const auto& states = States();
  if (!mixer_) mixer_ = std::make_unique<ClipMixer>(Object(), ClipMixer::Rest::Shared);
  while (mixer_->Count() < int(states.size())) mixer_->Add(states[std::size_t(mixer_->Count())].clip);
  // Input i of the mixer stands for state i, so states may only be added at the end, not moved or
  // removed.
  for (int i = 0; i < mixer_->Count(); ++i) {
    const auto& state = states[std::size_t(i)];
    mixer_->SetWeight(i, state.isEnabled ? state.weight : 0);
    mixer_->SetTime(i, state.time);
  }
  mixer_->Show();
}

void ClipPlayer::Sample(const ClipPtr& shown, float normalizedTime) {
  if (!shown) return;
  Add(shown);
  const auto name = shown->name;
  // Can't be null after Add. If the name was taken before, the clip that holds it is shown
  // instead.
  auto& state = *Find(name);
  state.weight = 1;
  state.SetNormalizedTime(normalizedTime);
  state.isEnabled = true;
  Sample();
  Stop(name);
}

void ClipPlayer::Enabled() {
  mayStart_ = true;
  WakeUp();
}

bool ClipPlayer::Move(float seconds) {
  if (std::exchange(mayStart_, false) && playsAutomatically && !IsPlaying()) Play();
  if (!IsPlaying()) return false;
  struct Step {
    ClipPtr clip;
    float from, to;
    bool isOver;
  };
  // Kept apart from the states, because the calls below may play, stop or add clips.
  std::vector<Step> steps;
  for (auto& state : States()) {
    if (!state.isEnabled) continue;
    const float from = state.time;
    state.time += seconds;
    const bool isOver = state.time >= state.Length() && !state.clip->loops;
    if (isOver) state.time = state.Length();
    // Notes the time before it is wrapped: in a loop of length 2, a step of 0.5 from 1.75 gives
    // the events 1.75 to 2.25, while the state goes on from 0.25.
    steps.push_back({state.clip, from, state.time, isOver});
    if (state.clip->loops && state.Length() > 0) state.time = std::fmod(state.time, state.Length());
  }
  // Must come before Stop, or the clip would have no weight and its end wouldn't show. Stop in
  // turn comes before ended, so that a listener can start the same clip again.
  Sample();
  for (const auto& step : steps)
    if (step.isOver) Stop(step.clip->name);
  // Whoever hears of it may play the next clip.
  for (const auto& [played, from, to, isOver] : steps) {
    played->CallEvents(Object(), from, to);
    if (isOver) ended(played->name);
  }
  return IsPlaying() || mayStart_;
}

}  // namespace engine
