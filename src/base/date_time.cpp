/*
 * Turns dates into ticks and back, reads and writes their text form, and converts between UTC and
 * local time. A date is a count of ticks from the start of year 1 plus a kind, and the calendar
 * work is left to std::chrono, whose days count from 1970. Parse takes a text apart with Reader,
 * checks the parts and only then builds the date through Of, which throws on an impossible one.
 */
#include "base/date_time.h"

#include <charconv>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <stdexcept>

namespace base {
namespace {

using std::chrono::floor;
using std::chrono::sys_days;
using std::chrono::year_month_day;

// Days from 1 January of year 1, where the ticks start, to 1 January 1970, where std::chrono
// starts.
constexpr int64_t unixEpochDays = 719'162;

year_month_day DateOf(int64_t ticks) {
  return sys_days(std::chrono::days(ticks / TimeSpan::TicksPerDay - unixEpochDays));
}

// Takes the parts of a date text from its front.
class Reader {
 public:
  explicit Reader(std::string_view text) : rest_(text) {}

  bool AtEnd() const { return rest_.empty(); }
  bool AtDigit() const { return !rest_.empty() && rest_[0] >= '0' && rest_[0] <= '9'; }

  // Takes one character if it is among these and otherwise leaves the text as it was, so optional
  // parts can simply be tried.
  bool Take(std::string_view oneOf) {
    if (rest_.empty() || oneOf.find(rest_[0]) == std::string_view::npos) return false;
    taken_ = rest_[0];
    rest_.remove_prefix(1);
    return true;
  }

  char Taken() const { return taken_; }

  // Wants exactly this many digits. After a failure some are already taken, so the caller has to
  // give up.
  bool Number(size_t digits, int& value) {
    value = 0;
    for (; digits > 0; --digits) {
      if (!AtDigit()) return false;
      value = value * 10 + (rest_[0] - '0');
      rest_.remove_prefix(1);
    }
    return true;
  }

  // Ticks of a decimal fraction; digits after the seventh are too fine to count.
  int64_t Fraction() {
    int64_t ticks = 0;
    // For "25" this adds 2 * 1'000'000 and 5 * 100'000, which is 2'500'000 ticks. After seven
    // digits the unit is 0, and further ones are taken without effect.
    for (int64_t unit = TimeSpan::TicksPerSecond / 10; AtDigit(); unit /= 10) {
      ticks += unit * (rest_[0] - '0');
      rest_.remove_prefix(1);
    }
    return ticks;
  }

 private:
  std::string_view rest_;
  char taken_ = 0;
};

bool IsDate(int year, int month, int day) {
  return year >= 1 && year <= 9999 &&
         year_month_day(std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)).ok();
}

// Needs no lower bounds, because Number can't give a negative value. A leap second, 60, is
// refused.
bool IsTime(int hour, int minute, int second) { return hour < 24 && minute < 60 && second < 60; }

}  // namespace

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind) {
  if (!IsDate(year, month, day)) throw std::invalid_argument("no such date");
  const sys_days date = year_month_day(std::chrono::year(year), std::chrono::month(month), std::chrono::day(day));
  const int64_t days = date.time_since_epoch().count() + unixEpochDays;
  const int64_t seconds = hour * 3600 + minute * 60 + second;
  return DateTime(days * TimeSpan::TicksPerDay + seconds * TimeSpan::TicksPerSecond, kind);
}

DateTime DateTime::Utc(int year, int month, int day, int hour, int minute, int second) {
  return Of(year, month, day, hour, minute, second, DateTimeKind::Utc);
}

DateTime DateTime::SystemUtcNow() {
  using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
  const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
  return FromUnixSeconds(0) + TimeSpan(std::chrono::duration_cast<Ticks>(sinceEpoch).count());
}

int64_t DateTime::UnixSeconds() const {
  // Dividing before subtracting rounds down before 1970 too: half a second before the epoch gives
  // -1, where subtracting first would give 0.
  return ticks_ / TimeSpan::TicksPerSecond - UnixEpochTicks / TimeSpan::TicksPerSecond;
}

int DateTime::Year() const { return static_cast<int>(DateOf(ticks_).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(DateOf(ticks_).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(DateOf(ticks_).day())); }
int DateTime::DayOfYear() const { return (Date() - Of(Year(), 1, 1)).Days() + 1; }

std::string DateTime::ToText(Decimals decimals) const {
  char text[40];
  int length = std::snprintf(text, sizeof text, "%04d-%02d-%02dT%02d:%02d:%02d.%07d", Year(), Month(), Day(), Hour(),
                             Minute(), Second(), static_cast<int>(ticks_ % TimeSpan::TicksPerSecond));
  // The point stops the loop, so zeros of the seconds survive: "10.5000000" becomes "10.5", and
  // "10.0000000" becomes "10".
  if (decimals == Decimals::AsNeeded) {
    while (text[length - 1] == '0') --length;
    if (text[length - 1] == '.') --length;
  }
  std::string result(text, length);
  if (kind_ == DateTimeKind::Utc) result += 'Z';
  return result;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  Reader reader(text);
  int year, month, day;
  if (!reader.Number(4, year) || !reader.Take("-") || !reader.Number(2, month) || !reader.Take("-") ||
      !reader.Number(2, day) || !IsDate(year, month, day)) {
    return std::nullopt;
  }
  if (reader.AtEnd()) return Of(year, month, day);

  int hour, minute, second = 0;
  if (!reader.Take("T ") || !reader.Number(2, hour) || !reader.Take(":") || !reader.Number(2, minute)) {
    return std::nullopt;
  }
  // The seconds may be absent, but a colon after the minutes must be followed by two digits.
  if (reader.Take(":") && !reader.Number(2, second)) return std::nullopt;
  if (!IsTime(hour, minute, second)) return std::nullopt;
  DateTime date = Of(year, month, day, hour, minute, second);
  if (reader.Take(".")) {
    if (!reader.AtDigit()) return std::nullopt;
    date += TimeSpan(reader.Fraction());
  }
  if (reader.Take("Z")) {
    date = date.WithKind(DateTimeKind::Utc);
  } else if (reader.Take("+-")) {
    const int sign = reader.Taken() == '+' ? 1 : -1;
    if (!reader.Number(2, hour)) return std::nullopt;
    // The colon is optional: "+0100" means the same as "+01:00".
    reader.Take(":");
    if (!reader.Number(2, minute)) return std::nullopt;
    // A zone ahead of UTC is subtracted: 18:42+01:00 becomes 17:42 UTC.
    date = date.WithKind(DateTimeKind::Utc).AddMinutes(-sign * (hour * 60 + minute));
    // The offset can push a date over either end of the calendar, for instance midnight of the
    // very first day at +01:00. The ticks are checked first, as Year() counts on a valid date.
    if (date.Ticks() < 0 || date.Year() > 9999) return std::nullopt;
  }
  if (!reader.AtEnd()) return std::nullopt;
  return date;
}

TimeZone TimeZone::Fixed(TimeSpan offset) {
  return TimeZone([offset](DateTime) { return offset; });
}

TimeZone TimeZone::System() {
  return TimeZone([](DateTime utc) {
    const std::time_t moment = utc.UnixSeconds();
    std::tm parts{};
    tzset();  // or it stays where the program was started
    return localtime_r(&moment, &parts) ? TimeSpan::FromSeconds(static_cast<double>(parts.tm_gmtoff)) : TimeSpan();
  });
}

DateTime TimeZone::ToLocal(DateTime date) const {
  // Any other kind is taken for UTC.
  if (date.Kind() == DateTimeKind::Local) return date;
  return (date + OffsetAt(date.WithKind(DateTimeKind::Utc))).WithKind(DateTimeKind::Local);
}

DateTime TimeZone::ToUtc(DateTime date) const {
  if (date.Kind() == DateTimeKind::Utc) return date;
  // The offset belongs to the UTC moment, which is what is looked for: a first guess is good enough to ask with.
  const DateTime local = date.WithKind(DateTimeKind::Utc);
  // Say the offset goes from +1 to +2 hours at 01:00 UTC, and local time is 01:30. Asked as if it
  // were UTC, that gives +2 and the guess 23:30 of the day before; the offset there is +1, which
  // leads to the right 00:30.
  return local - OffsetAt(local - OffsetAt(local));
}

}  // namespace base
