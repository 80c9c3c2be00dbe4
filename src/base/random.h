#pragma once

#include <cstdint>
#include <random>
#include <string>

namespace base {

// The source of everything that need not repeat. The context holds one; tests give it a seed.
class Random {
 public:
  virtual ~Random() = default;

  virtual uint32_t NextBits() = 0;

  // From minValue to maxValue - 1, all equally likely.
  int32_t Next(int32_t minValue, int32_t maxValue);
  int32_t Next(int32_t maxValue) { return Next(0, maxValue); }
  // From 0 up to but not including 1.
  double NextDouble();
  // From 0 to 1, both included.
  float NextFloat();
  // A new random id: "0f8fad5b-d9cb-469f-a165-70867728950e".
  std::string NextId();
};

class SystemRandom : public Random {
 public:
  uint32_t NextBits() override { return device_(); }

 private:
  std::random_device device_;
};

class RepeatableRandom : public Random {
 public:
  explicit RepeatableRandom(uint32_t seed) : engine_(seed) {}
  uint32_t NextBits() override { return engine_(); }

 private:
  std::mt19937 engine_;
};

}  // namespace base
