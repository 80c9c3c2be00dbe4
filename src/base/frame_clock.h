#pragma once
#include <cstdint>

namespace base {

// Time as the frames count it, in seconds since the start.
struct FrameClock {
  double timeScale = 1;
  double time = 0;          // of the frames, scaled: what movement and Delay count
  double unscaledTime = 0;  // of the frames, as it passed
  double realTime = 0;      // goes on while suspended
  double delta = 0;         // this frame's part of `time`
  double unscaledDelta = 0;
  std::uint64_t frame = 0;

  void Advance(double seconds) {
    unscaledDelta = seconds;
    delta = seconds * timeScale;
    time += delta;
    unscaledTime += unscaledDelta;
    ++frame;
  }
};

}  // namespace base
