#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "base/time_span.h"

namespace base {

enum class DateTimeKind { None, Utc, Local };

enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

// A moment counted in ticks of 100 ns since the first instant of year 1. The default value is that instant, a date
// like any other. The kind says how to read the date; comparing and subtracting look at the ticks alone.
class DateTime {
 public:
  enum class Decimals { AsNeeded, Seven };

  constexpr DateTime() = default;
  constexpr explicit DateTime(int64_t ticks, DateTimeKind kind = DateTimeKind::None) : ticks_(ticks), kind_(kind) {}

  static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                     DateTimeKind kind = DateTimeKind::None);
  static DateTime Utc(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
  static constexpr DateTime FromUnixSeconds(int64_t seconds) {
    return DateTime(UnixEpochTicks + seconds * TimeSpan::TicksPerSecond, DateTimeKind::Utc);
  }
  // The wall clock of the machine. Everybody but the clock itself asks the context instead.
  static DateTime SystemUtcNow();

  constexpr int64_t Ticks() const { return ticks_; }
  constexpr DateTimeKind Kind() const { return kind_; }
  constexpr DateTime WithKind(DateTimeKind kind) const { return DateTime(ticks_, kind); }
  int64_t UnixSeconds() const;

  int Year() const;
  int Month() const;
  int Day() const;
  int DayOfYear() const;
  constexpr int Hour() const { return TimeOfDay().Hours(); }
  constexpr int Minute() const { return TimeOfDay().Minutes(); }
  constexpr int Second() const { return TimeOfDay().Seconds(); }
  constexpr int Millisecond() const { return TimeOfDay().Milliseconds(); }
  constexpr base::DayOfWeek DayOfWeek() const {
    return static_cast<base::DayOfWeek>((ticks_ / TimeSpan::TicksPerDay + 1) % 7);
  }

  // The midnight that began this day, and the time since.
  constexpr DateTime Date() const { return DateTime(ticks_ - ticks_ % TimeSpan::TicksPerDay, kind_); }
  constexpr TimeSpan TimeOfDay() const { return TimeSpan(ticks_ % TimeSpan::TicksPerDay); }

  constexpr DateTime AddSeconds(double count) const { return *this + TimeSpan::FromSeconds(count); }
  constexpr DateTime AddMinutes(double count) const { return *this + TimeSpan::FromMinutes(count); }
  constexpr DateTime AddHours(double count) const { return *this + TimeSpan::FromHours(count); }
  constexpr DateTime AddDays(double count) const { return *this + TimeSpan::FromDays(count); }

  // "2026-12-31T14:16:33.1234567Z"; the Z only for UTC.
  std::string ToText(Decimals decimals = Decimals::AsNeeded) const;
  // Reads what ToText writes, a date alone, and a blank in place of the T. A text with an offset becomes UTC.
  static std::optional<DateTime> Parse(std::string_view text);

  constexpr std::strong_ordering operator<=>(const DateTime& other) const { return ticks_ <=> other.ticks_; }
  constexpr bool operator==(const DateTime& other) const { return ticks_ == other.ticks_; }
  constexpr DateTime operator+(TimeSpan span) const { return DateTime(ticks_ + span.Ticks(), kind_); }
  constexpr DateTime operator-(TimeSpan span) const { return DateTime(ticks_ - span.Ticks(), kind_); }
  constexpr TimeSpan operator-(const DateTime& other) const { return TimeSpan(ticks_ - other.ticks_); }
  constexpr DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
  constexpr DateTime& operator-=(TimeSpan span) { return *this = *this - span; }

 private:
  static constexpr int64_t UnixEpochTicks = 719'162 * TimeSpan::TicksPerDay;

  int64_t ticks_ = 0;
  DateTimeKind kind_ = DateTimeKind::None;
};

// How far a place's clocks are ahead of UTC, which changes with summer time.
class TimeZone {
 public:
  using OffsetAtUtc = std::function<TimeSpan(DateTime utc)>;

  explicit TimeZone(OffsetAtUtc offset) : offset_(std::move(offset)) {}
  static TimeZone Utc() { return Fixed(TimeSpan()); }
  static TimeZone Fixed(TimeSpan offset);
  static TimeZone System();

  TimeSpan OffsetAt(DateTime utc) const { return offset_(utc); }
  // A date that already has the wanted kind is returned as it is; one without a kind counts as the other kind.
  DateTime ToLocal(DateTime date) const;
  DateTime ToUtc(DateTime date) const;

 private:
  OffsetAtUtc offset_;
};

}  // namespace base
