#pragma once
#include <SDL2/SDL_audio.h>

namespace engine::testing {

// Whatever card is open takes no sound any more, without a word.
inline void StopTakingSound() {
  constexpr SDL_AudioDeviceID first = 2, most = 16;
  for (auto card = first; card < first + most; ++card) SDL_PauseAudioDevice(card, 1);
}

}  // namespace engine::testing
