#include "base/number_format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <stdexcept>
#include <vector>

#include "base/decimal.h"

namespace base {
namespace {

std::string SpecialText(double value) {
  return std::isnan(value) ? "NaN" : std::isinf(value) ? (value < 0 ? "-Infinity" : "Infinity") : "";
}

// Plain figures from -4 to `largestPlain` powers of ten, scientific ones beyond.
template <class Float>
std::string ShortestText(Float value, int largestPlain) {
  if (!std::isfinite(value)) return SpecialText(value);
  char text[64];
  auto end = std::to_chars(text, text + sizeof text, value, std::chars_format::scientific).ptr;
  const char* mark = std::find(text, end, 'e');
  const int exponent = std::atoi(std::string(mark + 1, static_cast<const char*>(end)).c_str());
  if (exponent >= -4 && exponent <= largestPlain) {
    end = std::to_chars(text, text + sizeof text, value, std::chars_format::fixed).ptr;
    return std::string(text, end);
  }
  std::string result(text, end);
  result[mark - text] = 'E';
  return result;
}

std::string Grouped(const std::string& whole) {
  std::string result = whole;
  for (int place = static_cast<int>(whole.size()) - 3; place > 0; place -= 3) result.insert(place, 1, ',');
  return result;
}

std::string PaddedLeft(const std::string& digits, size_t length) {
  return std::string(length - std::min(length, digits.size()), '0') + digits;
}

std::string Fixed(const Digits& value, int places, bool grouped) {
  const Digits rounded = value.Rounded(places);
  const std::string whole = PaddedLeft(rounded.Whole(), 1);
  std::string text = rounded.IsNegative() ? "-" : "";
  text += grouped ? Grouped(whole) : whole;
  if (places > 0) text += "." + rounded.Fraction(places);
  return text;
}

// One section of a picture, such as "+#,##0.0#": texts around the digits, and how many digits must and may be shown.
struct Picture {
  std::string before, after;
  int wholeDigits = 0;
  int leastFraction = 0;
  int mostFraction = 0;
  bool hasDigits = false;
  bool grouped = false;

  explicit Picture(std::string_view section) {
    bool afterPoint = false;
    for (size_t i = 0; i < section.size(); ++i) {
      const char c = section[i];
      if (c == '0' || c == '#') {
        hasDigits = true;
        if (afterPoint) {
          ++mostFraction;
          if (c == '0') leastFraction = mostFraction;
        } else if (c == '0' || wholeDigits > 0) {
          ++wholeDigits;
        }
      } else if (c == '.' && !afterPoint) {
        afterPoint = true;
      } else if (c == ',' && hasDigits && !afterPoint) {
        grouped = true;
      } else if (c == '\\' && i + 1 < section.size()) {
        Literal() += section[++i];
      } else if (c == '\'' || c == '"') {
        const size_t end = std::min(section.find(c, i + 1), section.size());
        Literal() += section.substr(i + 1, end - i - 1);
        i = end;
      } else {
        Literal() += c;
      }
    }
  }

  std::string& Literal() { return hasDigits ? after : before; }

  std::string Show(const Digits& value) const {
    if (!hasDigits) return before;
    const Digits rounded = value.Rounded(mostFraction);
    const std::string whole = PaddedLeft(rounded.Whole(), wholeDigits);
    const int places = std::clamp(rounded.FractionLength(), leastFraction, mostFraction);
    std::string text = before + (grouped ? Grouped(whole) : whole);
    if (places > 0) text += "." + rounded.Fraction(places);
    return text + after;
  }
};

std::vector<std::string_view> Sections(std::string_view format) {
  std::vector<std::string_view> sections;
  for (size_t end; (end = format.find(';')) != std::string_view::npos; format.remove_prefix(end + 1)) {
    sections.push_back(format.substr(0, end));
  }
  sections.push_back(format);
  return sections;
}

std::string Pictured(const Digits& value, std::string_view format) {
  const std::vector<std::string_view> sections = Sections(format);
  const bool ownNegative = sections.size() > 1 && !sections[1].empty();
  const Picture picture(value.IsNegative() && ownNegative ? sections[1] : sections[0]);
  // What is shown as zero is zero, whichever side it came from.
  const bool isZero = value.Rounded(picture.mostFraction).IsZero();
  if (isZero) return Picture(sections.size() > 2 && !sections[2].empty() ? sections[2] : sections[0]).Show(0);
  return (value.IsNegative() && !ownNegative ? "-" : "") + picture.Show(value);
}

}  // namespace

int64_t RoundHalfToEven(double value) { return std::llrint(value); }

std::string NumberText(double value) { return ShortestText(value, 14); }
std::string NumberText(float value) { return ShortestText(value, 6); }

Digits::Digits(std::string_view sign, const std::string& plain) {
  Read(plain);
  negative_ = !sign.empty() && !IsZero();
}

Digits::Digits(double value) : special_(SpecialText(value)) {
  char text[32];
  std::snprintf(text, sizeof text, "%.14e", value);
  if (IsFinite()) Read(text);
}

Digits::Digits(float value) : special_(SpecialText(value)) {
  char text[32];
  std::snprintf(text, sizeof text, "%.6e", static_cast<double>(value));
  if (IsFinite()) Read(text);
}

Digits::Digits(const Decimal& value) { Read(value.ToText()); }

void Digits::Read(std::string_view plain) {
  negative_ = plain.starts_with('-');
  if (negative_) plain.remove_prefix(1);
  const size_t exponentAt = plain.find('e');
  if (exponentAt != std::string_view::npos) pointAt_ = std::atoi(plain.data() + exponentAt + 1);
  plain = plain.substr(0, exponentAt);
  const size_t point = std::min(plain.find('.'), plain.size());
  pointAt_ += static_cast<int>(point);
  digits_ = plain.substr(0, point);
  if (point < plain.size()) digits_ += plain.substr(point + 1);

  const size_t leadingZeros = std::min(digits_.find_first_not_of('0'), digits_.size());
  digits_.erase(0, leadingZeros);
  pointAt_ -= static_cast<int>(leadingZeros);
  digits_.erase(digits_.find_last_not_of('0') + 1);
  if (IsZero()) pointAt_ = 0, negative_ = false;
}

Digits Digits::Rounded(int places) const {
  const int kept = pointAt_ + places;
  if (kept >= static_cast<int>(digits_.size())) return *this;
  Digits result = *this;
  const bool up = kept >= 0 && digits_[kept] >= '5';
  result.digits_.resize(std::max(kept, 0));
  if (up) {
    int last = kept - 1;
    while (last >= 0 && result.digits_[last] == '9') --last;
    result.digits_.resize(last + 1);
    if (last >= 0) {
      ++result.digits_[last];
    } else {
      result.digits_ = "1";
      ++result.pointAt_;
    }
  }
  result.digits_.erase(result.digits_.find_last_not_of('0') + 1);
  if (result.IsZero()) result.pointAt_ = 0, result.negative_ = false;
  return result;
}

std::string Digits::Whole() const {
  if (pointAt_ <= 0) return "";
  std::string whole = digits_.substr(0, pointAt_);
  whole.resize(pointAt_, '0');
  return whole;
}

std::string Digits::Fraction(int places) const {
  std::string fraction(std::max(-pointAt_, 0), '0');
  if (pointAt_ < static_cast<int>(digits_.size())) fraction += digits_.substr(std::max(pointAt_, 0));
  fraction.resize(places, '0');
  return fraction;
}

int Digits::FractionLength() const { return std::max(static_cast<int>(digits_.size()) - pointAt_, 0); }

std::string FormatNumber(const Digits& value, std::string_view format) {
  if (!value.IsFinite()) return value.Special();
  const bool isStandard = !format.empty() && format.size() <= 3 &&
                          std::isalpha(static_cast<unsigned char>(format[0])) &&
                          std::all_of(format.begin() + 1, format.end(), [](char c) { return c >= '0' && c <= '9'; });
  if (!isStandard) return Pictured(value, format);

  const int count = format.size() > 1 ? std::atoi(std::string(format.substr(1)).c_str()) : -1;
  switch (std::toupper(format[0])) {
    case 'F':
      return Fixed(value, count < 0 ? 2 : count, false);
    case 'N':
      return Fixed(value, count < 0 ? 2 : count, true);
    case 'D':
      return (value.IsNegative() ? "-" : "") + PaddedLeft(value.Rounded(0).Whole(), std::max(count, 1));
    default:
      throw std::invalid_argument("unknown number format " + std::string(format));
  }
}

std::string FormatText(std::string_view format, std::initializer_list<FormatArgument> arguments) {
  const auto fail = [&] { throw std::invalid_argument("bad format text " + std::string(format)); };
  std::string text;
  for (size_t i = 0; i < format.size(); ++i) {
    const char c = format[i];
    const bool doubled = i + 1 < format.size() && format[i + 1] == c;
    if (c != '{' && c != '}') {
      text += c;
    } else if (doubled) {
      text += c;
      ++i;
    } else if (const size_t end = format.find('}', i); c == '{' && end != std::string_view::npos) {
      const std::string_view place = format.substr(i + 1, end - i - 1);
      size_t index = arguments.size();
      const auto [rest, error] = std::from_chars(place.data(), place.data() + place.size(), index);
      const std::string_view picture(rest, place.data() + place.size());
      if (error != std::errc() || index >= arguments.size() || !(picture.empty() || picture[0] == ':')) fail();
      text += std::data(arguments)[index].ToText(picture.empty() ? picture : picture.substr(1));
      i = end;
    } else {
      fail();
    }
  }
  return text;
}

}  // namespace base
