#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace base {

// An exact number in base ten, for money: up to 28 digits after the point. It remembers how many it was given
// (0.10 stays "0.10"), which comparing ignores. What doesn't fit any more throws std::overflow_error.
class Decimal {
 public:
  constexpr Decimal() = default;
  constexpr Decimal(int64_t whole) : mantissa_(whole) {}
  constexpr Decimal(int whole) : mantissa_(whole) {}
  // The number that fifteen significant digits of the double show: 0.1 is one tenth.
  static Decimal FromDouble(double value);
  // "-12.50"; no blanks and no group separators.
  static std::optional<Decimal> Parse(std::string_view text);
  // A constant in code: Decimal::Of("0.05").
  static Decimal Of(std::string_view text) { return Parse(text).value(); }

  std::string ToText() const;
  double ToDouble() const;

  int Sign() const { return mantissa_ > 0 ? 1 : mantissa_ < 0 ? -1 : 0; }
  // The greatest number that is not above this one and has at most so many digits after the point.
  Decimal Floor(int places = 0) const;

  std::strong_ordering operator<=>(const Decimal& other) const;
  bool operator==(const Decimal& other) const { return (*this <=> other) == 0; }
  Decimal operator-() const { return Decimal(-mantissa_, scale_); }
  Decimal operator+(const Decimal& other) const;
  Decimal operator-(const Decimal& other) const { return *this + -other; }
  Decimal operator*(int64_t factor) const;
  Decimal& operator+=(const Decimal& other) { return *this = *this + other; }
  Decimal& operator-=(const Decimal& other) { return *this = *this - other; }

 private:
  using Mantissa = __int128;

  constexpr Decimal(Mantissa mantissa, int scale) : mantissa_(mantissa), scale_(scale) {}
  Decimal WithScale(int scale) const;

  Mantissa mantissa_ = 0;
  int scale_ = 0;
};

}  // namespace base
