#pragma once

#include <array>
#include <cstdint>

namespace base {

// The generator behind every draw that must repeat: first dealers, shuffles, round seeds. Saved games store its seeds,
// so its numbers may never change. Every draw takes exactly one step of the generator.
class SeededRandom {
 public:
  explicit SeededRandom(int32_t seed);

  // From 0 to 2147483646.
  int32_t Next();
  // From 0 to maxValue - 1.
  int32_t Next(int32_t maxValue);
  // From minValue to maxValue - 1.
  int32_t Next(int32_t minValue, int32_t maxValue);

 private:
  std::array<int32_t, 56> state_{};
  int next_ = 0;
  int nextBack_ = 21;
};

}  // namespace base
