/*
 * Setters change one voice under the desk's lock, and Play hands that same voice to the desk, so
 * later settings reach a sound that is already going. A new clip is the exception: it gets a voice
 * of its own. Volume and Group read without the lock.
 */
#include "engine/audio/audio_source.h"

#include <algorithm>
#include <utility>

#include "engine/audio/audio_desk.h"

namespace engine {

using State = AudioVoice::State;

AudioSource::AudioSource(Audio& audio) : desk_(audio.desk_), voice_(std::make_shared<AudioVoice>()) {}

AudioSource::~AudioSource() { Stop(); }

void AudioSource::SetClip(std::shared_ptr<const AudioClip> clip) {
  const auto lock = desk_->Enter();
  // Setting the same clip again leaves a playing sound and its position alone.
  if (clip == voice_->clip) return;
  // The old voice fades away by itself.
  auto voice = std::make_shared<AudioVoice>(*voice_);
  // The desk may still hold this voice, so it keeps its old clip and is only stopped. The copy
  // carries on looping, pitch, volume and group, but must give up the copied state and loudness,
  // or it would pass for playing.
  voice_->state = State::Stopped;
  voice->clip = std::move(clip);
  voice->state = State::Stopped;
  voice->heard = 0;
  voice_ = std::move(voice);
}

void AudioSource::SetLooping(bool isLooping) {
  const auto lock = desk_->Enter();
  voice_->isLooping = isLooping;
}

void AudioSource::SetPitch(float pitch) {
  const auto lock = desk_->Enter();
  voice_->pitch = std::max(pitch, 0.0f);
}

float AudioSource::Volume() const { return voice_->volume; }

void AudioSource::SetVolume(float volume) {
  const auto lock = desk_->Enter();
  voice_->volume = std::clamp(volume, 0.0f, 1.0f);
}

const AudioGroup* AudioSource::Group() const { return voice_->group; }

void AudioSource::SetGroup(const AudioGroup* group) {
  const auto lock = desk_->Enter();
  voice_->group = group;
}

void AudioSource::Play() {
  const auto lock = desk_->Enter();
  if (!voice_->clip) return;
  // Only a paused voice goes on from its position; Play on one that is playing starts it over.
  if (voice_->state != State::Paused) voice_->position = 0;
  voice_->state = State::Playing;
  voice_->heard = voice_->Loudness();  // a card hits the table at once
  desk_->Add(voice_);
}

void AudioSource::Pause() {
  const auto lock = desk_->Enter();
  if (voice_->state == State::Playing) voice_->state = State::Paused;
}

void AudioSource::Stop() {
  const auto lock = desk_->Enter();
  voice_->state = State::Stopped;
}

bool AudioSource::IsPlaying() const {
  const auto lock = desk_->Enter();
  return voice_->state == State::Playing;
}

double AudioSource::Position() const {
  const auto lock = desk_->Enter();
  // The position counts samples at the clip's rate, so half of rate is 0.5 seconds.
  return voice_->state == State::Stopped ? 0 : voice_->position / AudioClip::rate;
}

}  // namespace engine
