#include "engine/audio/sound_card.h"

#include <SDL2/SDL.h>
#include <alsa/asoundlib.h>

#include <span>
#include <utility>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_desk.h"

namespace engine {

namespace {

// ALSA would write a page to the console for a sound card that isn't there; one line of ours is enough.
void SayNothing(const char*, int, const char*, int, const char*, ...) {}

void FillOutput(void* self, Uint8* bytes, int size) {
  auto& desk = *static_cast<AudioDesk*>(self);
  desk.AwaitSound();
  desk.Mix({reinterpret_cast<float*>(bytes), std::size_t(size) / sizeof(float)});
}

}  // namespace

SoundCard::SoundCard(std::shared_ptr<AudioDesk> desk) : desk_(std::move(desk)) {
  SDL_AudioSpec spec{};
  spec.freq = AudioClip::rate;
  spec.format = AUDIO_F32SYS;
  spec.channels = 2;
  spec.samples = 512;
  spec.callback = &FillOutput;
  spec.userdata = desk_.get();
  snd_lib_error_set_handler(&SayNothing);
  // The first card finds the sound server, which from then on tells of others that come and go.
  if (SDL_WasInit(SDL_INIT_AUDIO) || SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
    id_ = SDL_OpenAudioDevice(nullptr, 0, &spec, nullptr, 0);
  if (!id_) problem_ = SDL_GetError();
}

SoundCard::~SoundCard() {
  if (!id_) return;
  End();
  SDL_CloseAudioDevice(id_);
}

void SoundCard::Begin() { Pause(false); }
void SoundCard::End() { Pause(true); }

// A card that waits for a sound holds a lock, for which this would wait as long.
void SoundCard::Pause(bool isPaused) {
  desk_->WakeUp();
  SDL_PauseAudioDevice(id_, isPaused);
}

}  // namespace engine
