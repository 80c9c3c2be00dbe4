// A dozen frames in a row of anything that moves, in one picture.
#pragma once
#include <algorithm>
#include <filesystem>
#include <functional>
#include <string>

#include "engine/engine.h"

// Steps an engine by game time and writes what it shows as PNG files into one folder, which is
// created if need be. Shoot puts twelve frames, made smaller, into one strip of six by two; Still
// writes a single frame at full size. Time passes only through Step, so callers decide what is
// seen by stepping first.
class Film {
 public:
  static constexpr int across = 6, rows = 2;

  Film(engine::Engine& engine, std::filesystem::path folder) : engine_(engine), folder_(std::move(folder)) {
    std::filesystem::create_directories(folder_);
  }

  // So many seconds apart; `before` each of them something may happen.
  void Shoot(const std::string& name, double interval, const std::function<void(int shot)>& before = {}) {
    engine::Image strip;
    for (int shot = 0; shot < across * rows; ++shot) {
      if (before) before(shot);
      Step(interval);
      const auto frame = engine_.Capture();
      // A whole divisor that keeps frames at least 360 wide where they can be: 1080 gives 3 and so
      // 360, while 700 gives 1 and stays as it is.
      const int scale = std::max(frame.width / 360, 1), width = frame.width / scale, height = frame.height / scale;
      // The first frame decides the size of the strip, so the display must not change its size
      // between shots.
      if (strip.pixels.empty()) strip = engine::Image(width * across, height * rows);
      Paste(frame, scale, strip, width * (shot % across), height * (shot / across));
    }
    WritePng(strip, folder_ / (name + ".png"));
  }

  void Still(const std::string& name) { WritePng(engine_.Capture(), folder_ / (name + ".png")); }

  void Step(double seconds) {
    // The tolerance swallows rounding in the sum of sixtieths, so 0.2 seconds are 12 frames and
    // not 13.
    for (double passed = 0; passed < seconds - 1e-6; passed += 1.0 / 60) engine_.Step();
  }

 private:
  static void Paste(const engine::Image& from, int scale, engine::Image& to, int left, int top) {
    for (int y = 0; y < from.height / scale; ++y)
      for (int x = 0; x < from.width / scale; ++x)
        to.At(left + x, top + y) = Average(from, x * scale, y * scale, scale);
  }

  static std::uint32_t Average(const engine::Image& image, int left, int top, int scale) {
    std::uint32_t sums[4]{};
    for (int y = 0; y < scale; ++y)
      for (int x = 0; x < scale; ++x)
        for (int part = 0; part < 4; ++part) sums[part] += image.At(left + x, top + y) >> 8 * part & 255;
    std::uint32_t pixel = 0;
    for (int part = 0; part < 4; ++part) pixel |= sums[part] / std::uint32_t(scale * scale) << 8 * part;
    return pixel;
  }

  engine::Engine& engine_;
  std::filesystem::path folder_;
};
