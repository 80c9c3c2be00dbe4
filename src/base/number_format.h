#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

namespace base {

class Decimal;

// 2.5 becomes 2, 3.5 becomes 4.
int64_t RoundHalfToEven(double value);

// The shortest text that reads back as the same number: "0.1", "1234", "1E+20", "NaN".
std::string NumberText(double value);
std::string NumberText(float value);

inline std::string BoolText(bool value) { return value ? "True" : "False"; }

// A number written out in base ten, ready to be shown. Doubles count with fifteen significant digits, floats with
// seven, so that nobody sees 0.30000000000000004.
class Digits {
 public:
  template <std::integral T>
  Digits(T value) : Digits(value < T{} ? "-" : "", Magnitude(value)) {}
  Digits(double value);
  Digits(float value);
  Digits(const Decimal& value);

  // Half away from zero, as people round by hand.
  Digits Rounded(int places) const;

  bool IsFinite() const { return special_.empty(); }
  bool IsNegative() const { return negative_; }
  bool IsZero() const { return digits_.empty(); }
  // The digits before the point, none for zero, and the first `places` digits after it.
  std::string Whole() const;
  std::string Fraction(int places) const;
  int FractionLength() const;
  const std::string& Special() const { return special_; }

 private:
  Digits(std::string_view sign, const std::string& plain);
  template <std::integral T>
  static std::string Magnitude(T value) {
    return std::to_string(value < T{} ? uint64_t{0} - static_cast<uint64_t>(value) : static_cast<uint64_t>(value));
  }
  void Read(std::string_view plain);

  bool negative_ = false;
  std::string digits_;   // Without zeros at either end.
  int pointAt_ = 0;      // How many of the digits stand before the point; may lie outside of them.
  std::string special_;  // The text of a value that is no number.
};

// "F2" decimals, "N0" decimals with groups "1,234", "D2" at least so many digits, or a picture of the digits such as
// "0.00", "#,##0.##" and, with sections for positive, negative and zero, "+#;-#;0". Always with point and comma.
std::string FormatNumber(const Digits& value, std::string_view format);

// One value for FormatText: a text or anything that Digits takes.
class FormatArgument {
 public:
  FormatArgument(std::string text) : text_(std::move(text)) {}
  FormatArgument(std::string_view text) : text_(text) {}
  FormatArgument(const char* text) : text_(text) {}
  FormatArgument(bool value) : text_(BoolText(value)) {}
  template <class Number>
    requires std::constructible_from<Digits, const Number&>
  FormatArgument(const Number& value) : digits_(value), isNumber_(true) {
    if constexpr (std::floating_point<Number>) {
      text_ = NumberText(value);
    } else if constexpr (std::integral<Number>) {
      text_ = std::to_string(value);
    } else {
      text_ = value.ToText();
    }
  }

  std::string ToText(std::string_view format) const {
    return isNumber_ && !format.empty() ? FormatNumber(digits_, format) : text_;
  }

 private:
  std::string text_;
  Digits digits_ = 0;
  bool isNumber_ = false;
};

// Fills "{0}" and "{1:F0}" with the arguments; "{{" stands for a brace. A place without an argument is an error.
std::string FormatText(std::string_view format, std::initializer_list<FormatArgument> arguments);

}  // namespace base
