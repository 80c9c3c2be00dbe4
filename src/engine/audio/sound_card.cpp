#include "engine/audio/sound_card.h"

#include <SDL2/SDL.h>

#include <span>
#include <utility>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_desk.h"

namespace engine {

namespace {

void FillOutput(void* desk, Uint8* bytes, int size) {
  static_cast<AudioDesk*>(desk)->Mix({reinterpret_cast<float*>(bytes), std::size_t(size) / sizeof(float)});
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
  id_ = SDL_OpenAudioDevice(nullptr, 0, &spec, nullptr, 0);
  if (!id_) problem_ = SDL_GetError();
}

SoundCard::~SoundCard() {
  if (id_) SDL_CloseAudioDevice(id_);
}

void SoundCard::Begin() { SDL_PauseAudioDevice(id_, 0); }
void SoundCard::End() { SDL_PauseAudioDevice(id_, 1); }

}  // namespace engine
