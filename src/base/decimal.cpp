#include "base/decimal.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

namespace base {
namespace {

constexpr int maxScale = 28;

__int128 Times(__int128 value, __int128 factor) {
  __int128 result;
  if (__builtin_mul_overflow(value, factor, &result)) throw std::overflow_error("decimal number too large");
  return result;
}

__int128 PowerOfTen(int exponent) {
  __int128 power = 1;
  for (; exponent > 0; --exponent) power *= 10;
  return power;
}

}  // namespace

Decimal Decimal::FromDouble(double value) {
  if (!std::isfinite(value)) throw std::overflow_error("not a finite number");
  char text[32];
  std::snprintf(text, sizeof text, "%.14e", value);
  const int exponent = std::atoi(std::find(text, text + sizeof text, 'e') + 1);

  Mantissa mantissa = 0;
  for (const char* c = text; *c != 'e'; ++c) {
    if (*c >= '0' && *c <= '9') mantissa = mantissa * 10 + (*c - '0');
  }
  int scale = 14 - exponent;
  while (mantissa != 0 && scale > 0 && mantissa % 10 == 0) mantissa /= 10, --scale;
  for (; scale > maxScale && mantissa != 0; --scale) mantissa /= 10;
  if (mantissa == 0) return Decimal();
  if (scale < 0)
    mantissa =
        scale < -maxScale ? throw std::overflow_error("decimal number too large") : Times(mantissa, PowerOfTen(-scale));
  return Decimal(value < 0 ? -mantissa : mantissa, std::max(scale, 0));
}

std::optional<Decimal> Decimal::Parse(std::string_view text) {
  const bool negative = text.starts_with('-');
  if (negative || text.starts_with('+')) text.remove_prefix(1);
  Mantissa mantissa = 0;
  int scale = 0;
  int digits = 0;
  bool afterPoint = false;
  for (const char c : text) {
    if (c == '.' && !afterPoint) {
      afterPoint = true;
    } else if (c >= '0' && c <= '9') {
      ++digits;
      if (afterPoint && scale == maxScale) continue;
      if (__builtin_mul_overflow(mantissa, 10, &mantissa) || __builtin_add_overflow(mantissa, c - '0', &mantissa)) {
        return std::nullopt;
      }
      scale += afterPoint;
    } else {
      return std::nullopt;
    }
  }
  if (digits == 0) return std::nullopt;
  return Decimal(negative ? -mantissa : mantissa, scale);
}

std::string Decimal::ToText() const {
  std::string text;
  Mantissa rest = mantissa_ < 0 ? -mantissa_ : mantissa_;
  for (int place = 0; rest != 0 || place <= scale_; ++place, rest /= 10) {
    if (place == scale_ && scale_ > 0) text += '.';
    text += static_cast<char>('0' + static_cast<int>(rest % 10));
  }
  if (mantissa_ < 0) text += '-';
  std::reverse(text.begin(), text.end());
  return text;
}

double Decimal::ToDouble() const { return std::strtod(ToText().c_str(), nullptr); }

Decimal Decimal::Floor(int places) const {
  if (places >= scale_) return *this;
  const Mantissa unit = PowerOfTen(scale_ - places);
  Mantissa whole = mantissa_ / unit;
  if (mantissa_ % unit < 0) --whole;
  return Decimal(whole, places);
}

Decimal Decimal::WithScale(int scale) const { return Decimal(Times(mantissa_, PowerOfTen(scale - scale_)), scale); }

std::strong_ordering Decimal::operator<=>(const Decimal& other) const {
  // Whole parts first: they compare where a common scale would no longer fit.
  const Decimal whole = Floor();
  const Decimal otherWhole = other.Floor();
  if (whole.mantissa_ != otherWhole.mantissa_) return whole.mantissa_ <=> otherWhole.mantissa_;
  const auto fraction = [](const Decimal& value, const Decimal& floor) {
    return (value.mantissa_ - floor.mantissa_ * PowerOfTen(value.scale_)) * PowerOfTen(maxScale - value.scale_);
  };
  return fraction(*this, whole) <=> fraction(other, otherWhole);
}

Decimal Decimal::operator+(const Decimal& other) const {
  const int scale = std::max(scale_, other.scale_);
  Mantissa sum;
  if (__builtin_add_overflow(WithScale(scale).mantissa_, other.WithScale(scale).mantissa_, &sum)) {
    throw std::overflow_error("decimal number too large");
  }
  return Decimal(sum, scale);
}

Decimal Decimal::operator*(int64_t factor) const { return Decimal(Times(mantissa_, factor), scale_); }

}  // namespace base
