/*
 * Keeps a length of time as one signed count of ticks, from which all parts, totals and
 * comparisons are derived. The factories and scaling take doubles and meet in Of(), which rounds
 * to whole ticks; adding and subtracting stay in integers and are exact.
 */
#pragma once

#include <compare>
#include <cstdint>
#include <string>

namespace base {

// A length of time in ticks of 100 ns, positive or negative.
class TimeSpan {
 public:
  static constexpr int64_t TicksPerMillisecond = 10'000;
  static constexpr int64_t TicksPerSecond = 1000 * TicksPerMillisecond;
  static constexpr int64_t TicksPerMinute = 60 * TicksPerSecond;
  static constexpr int64_t TicksPerHour = 60 * TicksPerMinute;
  static constexpr int64_t TicksPerDay = 24 * TicksPerHour;

  constexpr TimeSpan() = default;
  constexpr explicit TimeSpan(int64_t ticks) : ticks_(ticks) {}

  static constexpr TimeSpan FromMilliseconds(double count) { return Of(count, TicksPerMillisecond); }
  static constexpr TimeSpan FromSeconds(double count) { return Of(count, TicksPerSecond); }
  static constexpr TimeSpan FromMinutes(double count) { return Of(count, TicksPerMinute); }
  static constexpr TimeSpan FromHours(double count) { return Of(count, TicksPerHour); }
  static constexpr TimeSpan FromDays(double count) { return Of(count, TicksPerDay); }

  constexpr int64_t Ticks() const { return ticks_; }

  // The parts as a clock would show them; all have the sign of the whole.
  constexpr int Days() const { return static_cast<int>(ticks_ / TicksPerDay); }
  // Division and remainder both drop towards zero, so the parts share the sign: -90 minutes give
  // -1 hour and -30 minutes.
  constexpr int Hours() const { return static_cast<int>(ticks_ / TicksPerHour % 24); }
  constexpr int Minutes() const { return static_cast<int>(ticks_ / TicksPerMinute % 60); }
  constexpr int Seconds() const { return static_cast<int>(ticks_ / TicksPerSecond % 60); }
  constexpr int Milliseconds() const { return static_cast<int>(ticks_ / TicksPerMillisecond % 1000); }

  constexpr double TotalDays() const { return static_cast<double>(ticks_) / TicksPerDay; }
  // The whole span in one unit, fraction included: -90 minutes are -1.5 hours, where Hours() gives
  // -1.
  constexpr double TotalHours() const { return static_cast<double>(ticks_) / TicksPerHour; }
  constexpr double TotalMinutes() const { return static_cast<double>(ticks_) / TicksPerMinute; }
  constexpr double TotalSeconds() const { return static_cast<double>(ticks_) / TicksPerSecond; }
  constexpr double TotalMilliseconds() const { return static_cast<double>(ticks_) / TicksPerMillisecond; }

  // "1.02:03:04.5000000"; days and fraction only where there are any.
  std::string ToText() const;

  constexpr auto operator<=>(const TimeSpan&) const = default;
  constexpr TimeSpan operator-() const { return TimeSpan(-ticks_); }
  constexpr TimeSpan operator+(TimeSpan other) const { return TimeSpan(ticks_ + other.ticks_); }
  constexpr TimeSpan operator-(TimeSpan other) const { return TimeSpan(ticks_ - other.ticks_); }
  // Uses the span itself as the unit. Beyond 2^53 ticks, about 28 years, a double can't hold each
  // tick, so even a factor of 1 may shift the result slightly.
  constexpr TimeSpan operator*(double factor) const { return Of(factor, ticks_); }
  constexpr TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
  constexpr TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }

 private:
  // The product must fit into 64 bits, as converting a larger double is undefined.
  static constexpr TimeSpan Of(double count, int64_t unit) {
    const double ticks = count * static_cast<double>(unit);
    // The cast cuts towards zero, so half a tick is added away from zero first: 2.5 becomes 3 and
    // -2.5 becomes -3.
    return TimeSpan(static_cast<int64_t>(ticks < 0 ? ticks - 0.5 : ticks + 0.5));
  }

  int64_t ticks_ = 0;
};

}  // namespace base
