// What a popup costs while it opens. What a display does itself isn't counted.
#pragma once
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <functional>
#include <vector>

#include "engine/engine.h"

// In milliseconds, within a second after something has changed.
inline double WorstFrame(engine::Engine& engine, const std::function<void()>& change) {
  double worst = 0;
  for (int frame = 0; frame < 60; ++frame) {
    const auto start = std::chrono::steady_clock::now();
    if (frame == 0) change();
    engine.Step();
    const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
    worst = std::max(worst, passed.count());
  }
  return worst;
}

// The worst frame when it opens for the first time, and usually.
inline void MeasureOpening(benchmark::State& state, const std::function<double()>& worstFrame) {
  state.counters["first_ms"] = worstFrame();
  std::vector<double> frames;
  for (auto _ : state) frames.push_back(worstFrame());
  std::ranges::nth_element(frames, frames.begin() + std::ptrdiff_t(frames.size() / 2));
  state.counters["worst_frame_ms"] = frames[frames.size() / 2];
}
