/*
 * Draws repeatable numbers by subtraction: each draw takes one table slot minus another, 21 places
 * further on, and stores the result in the first. The constructor fills slots 1 to 55 from the
 * seed and mixes them in four rounds; slot 0 stays unused. Draws with limits scale one full draw.
 */
#include "base/seeded_random.h"

#include <limits>
#include <stdexcept>

namespace base {
namespace {

constexpr int32_t modulus = std::numeric_limits<int32_t>::max();
constexpr int32_t seedBase = 161'803'398;

int32_t WrappingDifference(int32_t a, int32_t b) {
  return static_cast<int32_t>(static_cast<uint32_t>(a) - static_cast<uint32_t>(b));
}

int32_t DifferenceInRange(int32_t a, int32_t b) {
  const int32_t difference = WrappingDifference(a, b);
  return difference < 0 ? difference + modulus : difference;
}

}  // namespace

SeededRandom::SeededRandom(int32_t seed) {
  // The smallest int32_t can't be negated, so modulus stands in for it. A seed and its negative
  // give the same numbers.
  const int32_t magnitude = seed == std::numeric_limits<int32_t>::min() ? modulus : seed < 0 ? -seed : seed;
  int32_t last = seedBase - magnitude;
  int32_t value = 1;
  state_[55] = last;
  for (int i = 1; i < 55; ++i) {
    // 21 and 55 share no factor, so the slots 1 to 54 are each filled once: 21, 42, 8 and so on.
    const int place = 21 * i % 55;
    state_[place] = value;
    value = DifferenceInRange(last, value);
    last = state_[place];
  }
  for (int round = 0; round < 4; ++round) {
    for (int i = 1; i < 56; ++i) state_[i] = DifferenceInRange(state_[i], state_[1 + (i + 30) % 55]);
  }
}

int32_t SeededRandom::Next() {
  if (++next_ == 56) next_ = 1;
  if (++nextBack_ == 56) nextBack_ = 1;
  int32_t result = WrappingDifference(state_[next_], state_[nextBack_]);
  if (result == modulus) --result;
  if (result < 0) result += modulus;
  return state_[next_] = result;
}

int32_t SeededRandom::Next(int32_t maxValue) {
  if (maxValue < 0) throw std::invalid_argument("a random number below a negative limit");
  return Next(0, maxValue);
}

int32_t SeededRandom::Next(int32_t minValue, int32_t maxValue) {
  if (minValue > maxValue) throw std::invalid_argument("a random number from an empty range");
  // Multiplied by the rounded reciprocal, never divided: the two differ in the last bit.
  constexpr double scale = 1.0 / modulus;
  const int64_t range = static_cast<int64_t>(maxValue) - minValue;
  // A draw of 1073741823 between 5 and 15 scales to just under 5, is cut to 4 and gives 9.
  return static_cast<int32_t>(static_cast<int64_t>(Next() * scale * static_cast<double>(range)) + minValue);
}

}  // namespace base
