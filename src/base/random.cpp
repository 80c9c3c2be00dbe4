#include "base/random.h"

#include <cstdio>
#include <stdexcept>

namespace base {

int32_t Random::Next(int32_t minValue, int32_t maxValue) {
  if (minValue >= maxValue) throw std::invalid_argument("a random number from an empty range");
  const uint64_t range = static_cast<uint64_t>(static_cast<int64_t>(maxValue) - minValue);
  const uint64_t fairLimit = (uint64_t{1} << 32) / range * range;
  uint64_t bits = NextBits();
  while (bits >= fairLimit) bits = NextBits();
  return static_cast<int32_t>(minValue + static_cast<int64_t>(bits % range));
}

double Random::NextDouble() {
  const uint64_t high = NextBits() >> 5;
  const uint64_t low = NextBits() >> 6;
  return static_cast<double>(high << 26 | low) * 0x1p-53;
}

float Random::NextFloat() {
  constexpr uint32_t steps = 1u << 24;
  return static_cast<float>(Next(0, steps + 1)) / static_cast<float>(steps);
}

std::string Random::NextId() {
  const uint32_t a = NextBits(), b = NextBits(), c = NextBits(), d = NextBits();
  char text[37];
  std::snprintf(text, sizeof text, "%08x-%04x-4%03x-%04x-%04x%08x", a, b >> 16, b & 0xfff, (c >> 16 & 0x3fff) | 0x8000,
                c & 0xffff, d);
  return text;
}

}  // namespace base
