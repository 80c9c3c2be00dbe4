/*
 * Plays sounds by name on a pool of audio sources. A request is looked up in soundEffects, settled
 * with a rival of its group, given an idle source and kept in audioEvents_ while that source
 * plays. Update moves the fades on and drops ended plays, which may bring a muted one of the same
 * group back. The two switches live in the preferences and act through mixer parameters. Created
 * has to run first, since it loads the sounds and the switches.
 */
#include "device/sound/sound_manager.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/i_preferences.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"

namespace device {

namespace {

constexpr float silent = -80;  // decibels

engine::Audio& TheAudio() { return base::Context::Current().Get<engine::Audio>(); }

}  // namespace

void SoundManager::Created() {
  auto& context = base::Context::Current();
  // The pointer has no owner, so the context never deletes the component. Destroyed has to take it
  // out again, or it would dangle.
  context.Set(std::shared_ptr<ISoundManager>(std::shared_ptr<void>(), this));
  if (const auto* folders = context.Find<engine::Folders>(); folders && soundEffects.empty())
    soundEffects = engine::ReadJson<SoundEffects>(folders->assets / "sounds/sounds.json");
  soundEnabled_ = ReadSwitch(SoundEnabledPrefsKey);
  musicEnabled_ = ReadSwitch(MusicEnabledPrefsKey);
  ApplyMixerVolumes();
}

void SoundManager::Start() {
  ApplyMixerVolumes();
  configurationChanged_ = TheAudio().configurationChanged.Subscribe([this] { ApplyMixerVolumes(); });
}

void SoundManager::Destroyed() {
  configurationChanged_ = {};
  auto& context = base::Context::Current();
  // Another manager that has been set since then stays.
  if (context.Find<ISoundManager>() == this) context.Set(std::shared_ptr<ISoundManager>());
  // Events point into the pool, so they go before the sources.
  audioEvents_.clear();
  audioSourcePool_.clear();
}

// ---- The switches

bool SoundManager::ReadSwitch(const char* key) {
  // A missing key counts as on, and what was read is written back: a stored 5 reads as off and
  // becomes 0.
  const bool isOn = base::Context::Current().Get<engine::IPreferences>().GetInt(key, 1) == 1;
  StoreSwitch(key, isOn);
  return isOn;
}

void SoundManager::StoreSwitch(const char* key, bool isOn) {
  auto& preferences = base::Context::Current().Get<engine::IPreferences>();
  preferences.SetInt(key, isOn);
  preferences.Save();
}

void SoundManager::SetSoundEnabled(bool isEnabled) {
  soundEnabled_ = isEnabled;
  StoreSwitch(SoundEnabledPrefsKey, isEnabled);
  ApplyMixerVolumes();
}

void SoundManager::SetMusicEnabled(bool isEnabled) {
  musicEnabled_ = isEnabled;
  StoreSwitch(MusicEnabledPrefsKey, isEnabled);
  ApplyMixerVolumes();
}

void SoundManager::ApplyMixerVolumes() {
  auto& mixer = TheAudio().Mixer();
  // Sources play on while the switch is off, so turning it on lets them be heard in mid-sound.
  mixer.SetDecibels(soundEffectsVolume, soundEnabled_ ? 0 : silent);
  mixer.SetDecibels(musicVolume, musicEnabled_ ? 0 : silent);
}

// ---- Playing

bool SoundManager::IsWhole(std::string_view soundEffect) const {
  const auto found = soundEffects.find(soundEffect);
  return found != soundEffects.end() && TheAudio().Clip(soundEffect) &&
         TheAudio().Mixer().FindGroup(found->second.mixerGroup);
}

void SoundManager::PlaySoundEffect(std::string_view soundEffect, const SoundPlayData& data) {
  if (soundEffect.empty()) return;  // whoever has no name means to be silent
  const auto found = soundEffects.find(soundEffect);
  if (found == soundEffects.end() || !TheAudio().Clip(soundEffect))
    return base::Context::Current().Log().Error("There is no sound named " + std::string(soundEffect));
  // Where the mixer can't silence it.
  if (!soundEnabled_ && !TheAudio().Mixer().Decibels(soundEffectsVolume)) return;
  // An ended play must neither count as a rival nor keep a source that IdleSource is about to hand
  // out again.
  ForgetEnded();

  // The event keeps a view of this key and a pointer to this entry, not the caller's text. Entries
  // must therefore stay in soundEffects while their sounds play.
  const auto& [name, effect] = *found;
  // A loop without a group forms one under its own name; otherwise FindEvent would pass it over
  // and nobody could stop it.
  const auto& groupId = effect.groupId.empty() && data.loop ? name : effect.groupId;
  if (auto* rival = groupId.empty() ? nullptr : FindHighestPriority(groupId)) {
    // Against a rival of priority 2, a sound of 1 isn't played. One of 2 or more follows its
    // behaviour: give way, mute the rival, or sound along with it.
    const bool isLess = effect.priorityInGroup < rival->soundEffect->priorityInGroup;
    if (isLess || effect.behaviourOnPriorityCollision == Behaviour::DoNotPlay) return;
    if (effect.behaviourOnPriorityCollision == Behaviour::Interrupt) Mute(*rival);
  }
  Begin({groupId, name, &effect, &IdleSource(), data.fadeOutDuration}, data);
}

void SoundManager::Begin(AudioEvent event, const SoundPlayData& data) {
  auto& mixer = TheAudio().Mixer();
  auto& source = *event.source;
  const auto* group = mixer.FindGroup(event.soundEffect->mixerGroup);
  // Maps 0..1 to -1..1: 0.75 becomes 0.5, and with a pitchVariation of 0.2 the pitch is 1.1.
  const float variation = base::Context::Current().Randomness().NextFloat() * 2 - 1;
  source.Stop();  // one that was paused would go on where it was
  source.SetClip(TheAudio().Clip(event.name));
  source.SetLooping(data.loop);
  source.SetPitch(1 + variation * std::clamp(event.soundEffect->pitchVariation, 0.f, 1.f));
  source.SetGroup(group ? group : mixer.FindGroup(fallbackAudioGroup));
  // A reused source still has its last volume. Without a fade-in, FadeTo sets 1 at once; otherwise
  // Fade raises it from 0.
  source.SetVolume(0);
  FadeTo(event, 1, data.fadeInDuration);
  source.Play();
  audioEvents_.push_back(std::move(event));
}

engine::AudioSource& SoundManager::IdleSource() {
  const auto idle = std::ranges::find_if(audioSourcePool_, [](const auto& source) { return !source.IsPlaying(); });
  // A deque doesn't move its elements when it grows at the end, so the pointers in the events stay
  // valid.
  return idle != audioSourcePool_.end() ? *idle : audioSourcePool_.emplace_back(TheAudio());
}

void SoundManager::PauseSoundEffect(std::string_view soundEffect) {
  if (auto* event = FindEvent(soundEffect)) event->source->Pause();
}

void SoundManager::StopSoundEffect(std::string_view soundEffect) {
  auto* event = FindEvent(soundEffect);
  if (!event || event->isStopping) return;
  const bool isHeard = event->source->Position() > 0;  // not what was skipped, which begins and ends within one call
  if (event->fadeOutDuration <= 0 || !isHeard) return event->source->Stop();
  // From here on Mute and Unmute leave the event alone, and Fade stops the source when the time is
  // up.
  event->isStopping = true;
  FadeTo(*event, 0, event->fadeOutDuration);
}

// ---- What plays

void SoundManager::Update(float seconds) {
  for (auto& event : audioEvents_) Fade(event, seconds);
  ForgetEnded();
}

void SoundManager::ForgetEnded() {
  for (auto event = audioEvents_.begin(); event != audioEvents_.end();) {
    if (event->source->IsPlaying()) {
      ++event;
      continue;
    }
    // Copied, because erase destroys or overwrites the event it came from.
    const auto groupId = event->groupId;
    event = audioEvents_.erase(event);
    if (auto* next = groupId.empty() ? nullptr : FindHighestPriority(groupId)) Unmute(*next);
  }
}

// Rather one that goes on than one that fades out.
SoundManager::AudioEvent* SoundManager::FindEvent(std::string_view soundEffect) {
  ForgetEnded();
  AudioEvent* found = nullptr;
  for (auto& event : audioEvents_)
    if (!event.groupId.empty() && event.name == soundEffect && (!found || found->isStopping)) found = &event;
  return found;
}

// Above 0 the latest of the most important ones; if there is none, the earliest of all.
SoundManager::AudioEvent* SoundManager::FindHighestPriority(std::string_view groupId) {
  AudioEvent* first = nullptr;
  AudioEvent* highest = nullptr;
  for (auto& event : audioEvents_) {
    if (event.groupId != groupId) continue;
    if (!first) first = &event;
    const auto priority = event.soundEffect->priorityInGroup;
    // With priorities 0, 2, 1, 2 the last one wins; with 0 and 0 the first.
    if (priority > 0 && (!highest || priority >= highest->soundEffect->priorityInGroup)) highest = &event;
  }
  return highest ? highest : first;
}

void SoundManager::Mute(AudioEvent& event) {
  if (event.isStopping) return;
  // The source goes on silently, so after Unmute it is heard from where it has got to by then.
  event.isMuted = true;
  FadeTo(event, 0, muteOnInterruptDuration);
}

void SoundManager::Unmute(AudioEvent& event) {
  if (event.isStopping || !std::exchange(event.isMuted, false)) return;
  FadeTo(event, 1, muteOnInterruptDuration);
}

void SoundManager::FadeTo(AudioEvent& event, float volume, float seconds) {
  event.fadeTo = volume;
  event.fadeSeconds = seconds;
  if (seconds <= 0) event.source->SetVolume(volume);
}

void SoundManager::Fade(AudioEvent& event, float seconds) {
  if (event.fadeSeconds <= 0) return;
  // The part is taken of the time left, which makes the fade linear: from 0 to 1 in 0.5 s, steps
  // of 0.1 s give 0.2, then 0.2 + 0.8 * 0.25 = 0.4. The last step sets the target exactly.
  const float part = std::min(seconds / event.fadeSeconds, 1.0f);
  const float volume = event.source->Volume();
  event.source->SetVolume(part < 1 ? volume + (event.fadeTo - volume) * part : event.fadeTo);
  event.fadeSeconds -= seconds;
  if (event.fadeSeconds <= 0 && event.isStopping) event.source->Stop();
}

}  // namespace device
