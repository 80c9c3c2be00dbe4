/*
 * Mixes all voices for the sound card's thread, while the main thread changes them under the same
 * mutex. Mix moves each playing voice on by the samples it hands out; while the desk is silent,
 * Enter moves them by the frame time that has passed. Both then drop voices that have become
 * silent, and Add brings one back. AwaitSound lets the card's thread sleep when there is nothing
 * to play.
 */
#include "engine/audio/audio_desk.h"

#include <algorithm>
#include <cmath>

#include "base/context.h"

namespace engine {

namespace {

// Many sounds at once may be too loud together. The nearer they come to the limit, the less each adds: to cut them off
// there would rattle.
float Limited(float sample) {
  constexpr float untouched = 0.8f, rest = 1 - untouched;
  const float over = std::abs(sample) - untouched;
  // A sample of 1 is 0.2 over, and becomes 0.8 + 0.2 * 0.2 / 0.4 = 0.9; louder ones come ever
  // closer to 1.
  return over <= 0 ? sample : std::copysign(untouched + rest * over / (rest + over), sample);
}

}  // namespace

float AudioVoice::Loudness() const {
  if (state != State::Playing) return 0;
  return group ? volume * group->gain : volume;
}

// Every change of loudness, the end of a sound that is cut short included, is spread over the output: a jump clicks.
void AudioVoice::Mix(std::span<float> output) {
  const std::size_t length = clip->samples.size() / 2;
  const std::size_t count = output.size() / 2;
  const float target = Loudness();
  // From 0 to 1 over four samples, the steps are 0.25, 0.5, 0.75 and 1.
  const float slope = (target - heard) / float(count);
  double at = position;
  for (std::size_t i = 0; i < count; ++i, at += pitch) {
    if (at >= double(length)) {
      if (!isLooping || length == 0) break;
      at = std::fmod(at, double(length));
    }
    heard += slope;
    const auto here = std::size_t(at);
    // A loop blends its last sample into its first, so the seam is smooth; otherwise the last one
    // is repeated.
    const auto next = here + 1 < length ? here + 1 : isLooping ? 0 : here;
    const float part = float(at - double(here));
    for (std::size_t side = 0; side < 2; ++side) {
      const float from = clip->samples[2 * here + side], to = clip->samples[2 * next + side];
      output[2 * i + side] += (from + (to - from) * part) / 32768 * heard;
    }
  }
  heard = target;
  // A paused voice keeps its position, though its fade has read a little beyond it.
  if (state == State::Playing) Advance(double(count));
}

void AudioVoice::Advance(double samples) {
  position += samples * pitch;
  const double length = clip->length * AudioClip::rate;
  if (position < length) return;
  if (isLooping && length > 0) {
    // Keeps what went past the end: 50000 in a clip of 48000 goes on at 2000.
    position = std::fmod(position, length);
  } else {
    state = State::Stopped;
    heard = 0;
  }
}

std::unique_lock<std::mutex> AudioDesk::Enter() {
  std::unique_lock lock(mutex_);
  if (!isSilent_) return lock;
  const double now = base::Context::Current().Frames().unscaledTime;
  // A second call in the same frame finds that no time has passed, and moves nothing.
  const double passed = now - std::exchange(silentUntil_, now);
  if (passed <= 0) return lock;
  for (const auto& voice : voices_) {
    voice->heard = 0;
    if (voice->state == AudioVoice::State::Playing) voice->Advance(passed * AudioClip::rate);
  }
  Tidy();
  return lock;
}

void AudioDesk::SetSilent(bool isSilent) {
  // Enter counts the time up to now under the old state, before it changes.
  const auto lock = Enter();
  isSilent_ = isSilent;
  silentUntil_ = base::Context::Current().Frames().unscaledTime;
}

void AudioDesk::Add(const std::shared_ptr<AudioVoice>& voice) {
  if (std::ranges::find(voices_, voice) == voices_.end()) voices_.push_back(voice);
  woken_.notify_all();
}

void AudioDesk::AwaitSound() {
  constexpr std::chrono::seconds longestWait(1);
  std::unique_lock lock(mutex_);
  woken_.wait_for(lock, longestWait, [this] { return !voices_.empty() || Clock::now() < awakeUntil_; });
  if (!voices_.empty()) awakeUntil_ = Clock::now() + patience;
}

void AudioDesk::WakeUp() {
  const std::lock_guard lock(mutex_);
  // Without this the waiting thread would find no voices and go back to sleep.
  awakeUntil_ = Clock::now() + patience;
  woken_.notify_all();
}

void AudioDesk::Mix(std::span<float> output) {
  wasAsked = true;
  std::ranges::fill(output, 0.0f);
  const std::lock_guard lock(mutex_);
  for (const auto& voice : voices_) voice->Mix(output);
  for (float& sample : output) sample = Limited(sample);
  Tidy();
}

void AudioDesk::Tidy() {
  std::erase_if(voices_, [](const auto& voice) { return voice->IsSilent(); });
}

}  // namespace engine
