/*
 * Translates buzzes, ramps and pauses into the timings, and where possible amplitudes, of a native
 * shape. Pieces gather in shape_ until Register or TriggerRaw hands them over and resets the
 * builder. The three builders differ in how they express strength: by amplitude, by the share of
 * time the motor is on, or not at all.
 */
#include "device/haptics/shape_builders.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace device {

namespace {

constexpr std::int32_t shortestPiece = 100;  // milliseconds

float Limited(float scale) { return std::clamp(scale, 0.0f, 1.0f); }
float Between(float start, float target, float part) { return start + (target - start) * part; }

// From 1: only a pause is 0.
std::int32_t AmplitudeOf(float scale) { return std::max(1, std::int32_t(std::ceil(255 * Limited(scale)))); }

// One turn of a motor that is as strong as this: milliseconds on, then off.
struct Interval {
  // Strength 0 gives 5 on and 10 off, 1 gives 30 on and 5 off. Fractions are cut: 0.5 gives 17 and
  // 7.
  explicit Interval(float scale)
      : on(std::int32_t(5 + 25 * Limited(scale))), off(std::int32_t(10 - 5 * Limited(scale))) {}
  std::int32_t Length() const { return on + off; }
  std::int32_t on, off;
};

}  // namespace

void BaseShapeBuilder::Reset() {
  shape_.Reset();
  lastScale_ = 0;
}

HapticShapePtr BaseShapeBuilder::Register() {
  const auto id = helper_.RegisterShape(shape_);
  Reset();
  return std::make_shared<NativeCachedShape>(id);
}

// Uses the same shape_ as patterns do, so an unfinished one is lost.
void BaseShapeBuilder::TriggerRaw(std::int32_t duration, float scale) {
  Reset();
  Buzz(duration, scale);
  helper_.TriggerRaw(shape_);
  Reset();
}

IShapeBuilder& ShapeBuilderAmplitude::Buzz(std::int32_t duration, float scale) {
  // Buzz(40, 0.5f) becomes 100 ms at amplitude 128.
  Add(std::max(shortestPiece, duration), AmplitudeOf(scale));
  lastScale_ = scale;
  return *this;
}

IShapeBuilder& ShapeBuilderAmplitude::Pause(std::int32_t duration) {
  Add(duration, 0);
  lastScale_ = 0;
  return *this;
}

IShapeBuilder& ShapeBuilderAmplitude::Ramp(std::int32_t duration, float startScale, float targetScale) {
  constexpr std::int32_t step = 20, indistinguishable = 4;
  const float start = Limited(startScale), target = Limited(targetScale);
  const auto addOrExtend = [this](std::int64_t length, std::int32_t amplitude, std::int32_t difference) {
    // A step too close to the last entry lengthens it instead of adding one, which keeps slow
    // ramps short. That entry may belong to the piece before.
    const bool isSame = !shape_.amplitudes.empty() && std::abs(shape_.amplitudes.back() - amplitude) < difference;
    isSame ? void(shape_.timings.back() += length) : Add(length, amplitude);
  };
  const auto whole = std::max(shortestPiece, duration);
  const auto steps = whole / step;
  // Ramp(100, 0, 1) has 5 steps: 64, 128, 192 and 255 for 20 ms each, then 20 ms more at 255. At
  // least 100 ms means at least 5 steps, so steps - 1 is never 0.
  for (std::int32_t i = 1; i < steps; ++i)
    addOrExtend(step, AmplitudeOf(Between(start, target, float(i) / float(steps - 1))), indistinguishable);
  // Takes the remainder too, so the times add up to whole. With a difference of 1 only an equal
  // amplitude is merged, and the ramp truly ends at its target.
  addOrExtend(whole - steps * step + step, AmplitudeOf(target), 1);
  lastScale_ = target;
  return *this;
}

void ShapeBuilderOffOnIntervals::Reset() {
  BaseShapeBuilder::Reset();
  // Times alternate between off and on, starting with off. The 0 lets a buzz begin at once and
  // gives Pause an entry to lengthen.
  shape_.timings = {0};
}

IShapeBuilder& ShapeBuilderOffOnIntervals::Buzz(std::int32_t duration, float scale) {
  const Interval interval(scale);
  // Whole turns only, but at least one: Buzz(100, 1) adds 30, 5, 30, 5. Ending on an off time
  // keeps the alternation.
  for (auto left = std::max(1, duration / interval.Length()); left > 0; --left)
    shape_.timings.insert(shape_.timings.end(), {interval.on, interval.off});
  lastScale_ = scale;
  return *this;
}

IShapeBuilder& ShapeBuilderOffOnIntervals::Pause(std::int32_t duration) {
  shape_.timings.back() += std::max(shortestPiece, duration);
  lastScale_ = 0;
  return *this;
}

IShapeBuilder& ShapeBuilderOffOnIntervals::Ramp(std::int32_t duration, float startScale, float targetScale) {
  constexpr std::int32_t shortestRamp = 200;
  std::int32_t used = 0;
  if (duration >= shortestRamp) {
    const auto lengths = 2 * Interval(startScale).Length() + Interval(targetScale).Length();
    // About one turn's length, with the start counted twice: from 0 to 1 it is (15 + 15 + 35) / 3,
    // rounded up to 22.
    const auto step = std::int32_t(std::ceil(float(lengths) / 3));
    const auto steps = duration / step;
    for (std::int32_t i = 0; i < steps; ++i) {
      const float part = float(i) / float(steps - 1);
      // Squaring makes the strength change slowly at first and faster towards the end.
      const float scale = Between(startScale, targetScale, std::min(1.0f, part * part));
      Buzz(step, scale);
      used += Interval(scale).Length();
    }
  }
  // Fills what is left at the target strength. A ramp under 200 ms is just this buzz, and even
  // with nothing left one turn is added.
  return Buzz(duration - used, targetScale);
}

IShapeBuilder& ShapeBuilderShortBuzz::Buzz(std::int32_t, float scale) {
  // Replaces the timings rather than adding to them, so several buzzes in a row still come to one.
  shape_.timings = {200, 100};
  lastScale_ = scale;
  return *this;
}

IShapeBuilder& ShapeBuilderShortBuzz::Ramp(std::int32_t, float, float targetScale) { return Buzz(200, targetScale); }

}  // namespace device
