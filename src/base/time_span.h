#pragma once

#include <compare>
#include <cstdint>
#include <string>

namespace base {

// A length of time in ticks of 100 ns, positive or negative.
class TimeSpan {
 public:
  static constexpr int64_t kTicksPerMillisecond = 10'000;
  static constexpr int64_t kTicksPerSecond = 1000 * kTicksPerMillisecond;
  static constexpr int64_t kTicksPerMinute = 60 * kTicksPerSecond;
  static constexpr int64_t kTicksPerHour = 60 * kTicksPerMinute;
  static constexpr int64_t kTicksPerDay = 24 * kTicksPerHour;

  constexpr TimeSpan() = default;
  constexpr explicit TimeSpan(int64_t ticks) : ticks_(ticks) {}

  static constexpr TimeSpan FromMilliseconds(double count) { return Of(count, kTicksPerMillisecond); }
  static constexpr TimeSpan FromSeconds(double count) { return Of(count, kTicksPerSecond); }
  static constexpr TimeSpan FromMinutes(double count) { return Of(count, kTicksPerMinute); }
  static constexpr TimeSpan FromHours(double count) { return Of(count, kTicksPerHour); }
  static constexpr TimeSpan FromDays(double count) { return Of(count, kTicksPerDay); }

  constexpr int64_t Ticks() const { return ticks_; }

  // The parts as a clock would show them; all have the sign of the whole.
  constexpr int Days() const { return static_cast<int>(ticks_ / kTicksPerDay); }
  constexpr int Hours() const { return static_cast<int>(ticks_ / kTicksPerHour % 24); }
  constexpr int Minutes() const { return static_cast<int>(ticks_ / kTicksPerMinute % 60); }
  constexpr int Seconds() const { return static_cast<int>(ticks_ / kTicksPerSecond % 60); }
  constexpr int Milliseconds() const { return static_cast<int>(ticks_ / kTicksPerMillisecond % 1000); }

  constexpr double TotalDays() const { return static_cast<double>(ticks_) / kTicksPerDay; }
  constexpr double TotalHours() const { return static_cast<double>(ticks_) / kTicksPerHour; }
  constexpr double TotalMinutes() const { return static_cast<double>(ticks_) / kTicksPerMinute; }
  constexpr double TotalSeconds() const { return static_cast<double>(ticks_) / kTicksPerSecond; }
  constexpr double TotalMilliseconds() const { return static_cast<double>(ticks_) / kTicksPerMillisecond; }

  constexpr TimeSpan Abs() const { return TimeSpan(ticks_ < 0 ? -ticks_ : ticks_); }

  // "1.02:03:04.5000000"; days and fraction only where there are any.
  std::string ToText() const;

  constexpr auto operator<=>(const TimeSpan&) const = default;
  constexpr TimeSpan operator-() const { return TimeSpan(-ticks_); }
  constexpr TimeSpan operator+(TimeSpan other) const { return TimeSpan(ticks_ + other.ticks_); }
  constexpr TimeSpan operator-(TimeSpan other) const { return TimeSpan(ticks_ - other.ticks_); }
  constexpr TimeSpan operator*(double factor) const { return Of(factor, ticks_); }
  constexpr TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
  constexpr TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }

 private:
  static constexpr TimeSpan Of(double count, int64_t unit) {
    const double ticks = count * static_cast<double>(unit);
    return TimeSpan(static_cast<int64_t>(ticks < 0 ? ticks - 0.5 : ticks + 0.5));
  }

  int64_t ticks_ = 0;
};

}  // namespace base
