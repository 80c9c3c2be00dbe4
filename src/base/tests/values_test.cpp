/*
 * Checks dates, zones, spans, decimals, number texts, random numbers and digests against exact
 * expected results. Parsing, formatting and seeded draws run through tables, one loop per table,
 * and the failure message names the row. The expected values pin down rounding, sign and range
 * rules, so a change in any of them shows up as a changed text or number. The tests share no
 * objects; the one that sets the process-wide TZ variable clears it again.
 */
#include <gtest/gtest.h>

#include <set>
#include <stdexcept>

#include "base/date_time.h"
#include "base/decimal.h"
#include "base/number_format.h"
#include "base/random.h"
#include "base/seeded_random.h"
#include "base/sha256.h"

namespace base {
namespace {

TEST(DateTime, HasPartsAndText) {
  // The added ticks are 100 ns each, so 1'234'567 of them make the .1234567 in the text.
  const DateTime date = DateTime::Utc(2026, 12, 31, 14, 16, 33) + TimeSpan(1'234'567);
  EXPECT_EQ(date.ToText(), "2026-12-31T14:16:33.1234567Z");
  // Packs three parts into one number: 20260000 + 1200 + 31 = 20261231.
  EXPECT_EQ(date.Year() * 10000 + date.Month() * 100 + date.Day(), 20261231);
  EXPECT_EQ(date.DayOfWeek(), DayOfWeek::Thursday);
  EXPECT_EQ(date.DayOfYear(), 365);
  EXPECT_EQ(date.Date(), DateTime::Utc(2026, 12, 31));
  EXPECT_EQ(DateTime::Utc(2026, 1, 1).ToText(DateTime::Decimals::Seven), "2026-01-01T00:00:00.0000000Z");
  // These seconds are 2026-12-31T14:16:33, the same instant as above without its fraction.
  EXPECT_EQ(DateTime::FromUnixSeconds(1'798'726'593).UnixSeconds(), 1'798'726'593);
  EXPECT_EQ(DateTime::Utc(1970, 1, 1).UnixSeconds(), 0);
  // A default date is the first of the calendar and has no zone, hence no Z.
  EXPECT_EQ(DateTime().ToText(), "0001-01-01T00:00:00");
  EXPECT_EQ(DateTime().DayOfWeek(), DayOfWeek::Monday);
  EXPECT_THROW(DateTime::Of(2025, 2, 29), std::invalid_argument);
}

TEST(DateTime, ReadsDates) {
  const struct {
    const char* text;
    const char* read;  // Null where it is no date.
  } cases[] = {
      {"2026-12-31T14:16:33.1234567Z", "2026-12-31T14:16:33.1234567Z"},
      {"2026-12-31T14:16:33.12345678999", "2026-12-31T14:16:33.1234567"},
      {"0001-01-01T00:00:00", "0001-01-01T00:00:00"},
      {"2024-02-29", "2024-02-29T00:00:00"},
      {"2026-12-31 14:16", "2026-12-31T14:16:00"},
      {"2026-12-31T23:30:00.5-01:30", "2027-01-01T01:00:00.5Z"},
      {"2025-02-29", nullptr},
      {"2026-12-31T24:00:00", nullptr},
      {"0001-01-01T00:00:00+01:00", nullptr},
      {"9999-12-31T23:30:00-01:00", nullptr},
      {"2026-12-31T14:16:33.Z", nullptr},
      {"2026-12-31T14:16:33Zx", nullptr},
      {"", nullptr},
  };
  for (const auto& [text, read] : cases) {
    // Digits after the seventh are cut, not rounded. An offset is taken out and the result is UTC:
    // 23:30:00.5 at -01:30 becomes 01:00:00.5Z on the next day. Where that would leave the years 1
    // to 9999, there is no date.
    const std::optional<DateTime> date = DateTime::Parse(text);
    EXPECT_EQ(date ? date->ToText() : "none", read ? read : "none") << text;
  }
}

TEST(DateTime, ItsZoneTravelsWithTheSystem) {
  const DateTime noon = DateTime::Utc(2026, 1, 15, 12);
  // Made before TZ is set, so the zone has to look the system's setting up at each call and may
  // not keep it.
  const TimeZone zone = TimeZone::System();
  // POSIX counts these offsets westwards: JST-9 is nine hours ahead of UTC, so noon gives 21, and
  // EST5 is five behind, giving 7.
  for (const auto& [name, hour] : {std::pair("JST-9", 21), std::pair("EST5", 7)}) {
    setenv("TZ", name, true);
    EXPECT_EQ(zone.ToLocal(noon).Hour(), hour) << name;
  }
  // Keeps the last zone from leaking into tests that run later in this process.
  unsetenv("TZ");
}

TEST(DateTime, GoesToLocalAndBackAroundSummerTime) {
  const DateTime change = DateTime::Utc(2026, 3, 29, 1);
  // The offset goes from one hour to two at 01:00 UTC, so local clocks jump from 02:00 to 03:00.
  // The minute before the change shows 01:59 and the change itself 03:00; both must find their way
  // back.
  const TimeZone zone([=](DateTime utc) { return TimeSpan::FromHours(utc < change ? 1 : 2); });
  for (const DateTime utc : {change.AddMinutes(-1), change, change.AddHours(1), change.AddHours(12)}) {
    const DateTime local = zone.ToLocal(utc);
    EXPECT_EQ(local.Kind(), DateTimeKind::Local);
    EXPECT_EQ(local - utc, zone.OffsetAt(utc));
    EXPECT_EQ(zone.ToUtc(local), utc);
  }
  EXPECT_EQ(TimeZone::Fixed(TimeSpan::FromHours(-5)).ToLocal(change).ToText(), "2026-03-28T20:00:00");
}

TEST(TimeSpan, ShowsItself) {
  // 3723.5 seconds are 1 h, 2 min and 3.5 s.
  EXPECT_EQ((TimeSpan::FromDays(1) + TimeSpan::FromSeconds(3723.5)).ToText(), "1.01:02:03.5000000");
  EXPECT_EQ(TimeSpan::FromMinutes(-90).ToText(), "-01:30:00");
  EXPECT_EQ(TimeSpan::FromMinutes(-90).TotalHours(), -1.5);
}

TEST(Decimal, CountsMoneyExactly) {
  Decimal sum;
  // Ten doubles of 0.1 would add up to slightly less than 1; each is turned into a decimal before
  // adding.
  for (int i = 0; i < 10; ++i) sum += Decimal::FromDouble(0.1);
  EXPECT_EQ(sum, Decimal(1));
  EXPECT_EQ((Decimal::Of("0.05") * 3 - Decimal::Of("0.2")).ToText(), "-0.05");
  EXPECT_EQ(Decimal::Of("0.0000149").Floor(5).ToText(), "0.00001");
  // Floor goes towards negative infinity, not towards zero.
  EXPECT_EQ(Decimal::Of("-1.5").Floor().ToText(), "-2");
  // The two have different numbers of decimals; comparing bare digits would put -2 above -10.
  EXPECT_LT(Decimal::Of("-0.2"), Decimal::Of("-0.10"));
  EXPECT_LT(Decimal::Of("0.0000000000000000000000000001"), Decimal::Of("99999999999999999999999999999999999999"));
  EXPECT_EQ(Decimal::FromDouble(1234.5678).ToDouble(), 1234.5678);
  EXPECT_EQ(Decimal::FromDouble(4e-6).ToText(), "0.000004");
  EXPECT_EQ(Decimal::FromDouble(-1e20).ToText(), "-100000000000000000000");
  EXPECT_THROW(Decimal::FromDouble(1e300), std::overflow_error);
  // Trailing zeros survive, so the number of decimals is part of the value's text.
  for (const char* text : {"0", "12", "-12.50", "0.0"}) EXPECT_EQ(Decimal::Of(text).ToText(), text);
  for (const char* text : {"", "-", ".", "1,5", "1.2.3", "1e5"}) EXPECT_FALSE(Decimal::Parse(text)) << text;
}

TEST(NumberFormat, FormatsNumbers) {
  const struct {
    // Takes integers, floats, doubles and decimals alike. 2.675 as a double lies just below its
    // text, yet F2 gives 2.68: rounding starts from the shortest decimal digits, with halves going
    // away from zero.
    Digits value;
    // Sections between semicolons are for positive, negative and zero values. The choice follows
    // rounding, so -0.3 under "+#;-#;0" takes the third. A negative section brings its own sign:
    // -3 under "#;#;NIL" is "3".
    const char* format;
    const char* text;
  } cases[] = {
      {0, "F2", "0.00"},
      {2.675, "F2", "2.68"},
      {0.5, "F0", "1"},
      {-0.4, "F0", "0"},
      {999.996, "F2", "1000.00"},
      {0.004, "F2", "0.00"},
      {0.005, "F2", "0.01"},
      {1e20, "F0", "100000000000000000000"},
      {1234567, "n0", "1,234,567"},
      {-999, "N0", "-999"},
      {1234.5, "N2", "1,234.50"},
      {7, "D2", "07"},
      {123, "D2", "123"},
      {0.1f + 0.2f, "F1", "0.3"},
      {50, "+#;-#;0", "+50"},
      {-50, "+#;-#;0", "-50"},
      {0, "+#;-#;0", "0"},
      {0, "+#;-#;+0", "+0"},
      {0, "#;#;NIL", "NIL"},
      {-3, "#;#;NIL", "3"},
      {-0.3, "+#;-#;0", "0"},
      {-2.5, "0.00", "-2.50"},
      {Decimal::Of("0.000014"), "0.00000", "0.00001"},
      {1234.5, "#,##0.##", "1,234.5"},
      {3, "'#'0 pts", "#3 pts"},
      {INT64_MIN, "F0", "-9223372036854775808"},
  };
  for (const auto& [value, format, text] : cases) EXPECT_EQ(FormatNumber(value, format), text) << format;
  EXPECT_THROW(FormatNumber(1, "Q2"), std::invalid_argument);
}

TEST(NumberFormat, FillsTexts) {
  // Doubled braces stand for one literal brace, so the last group is "{", argument 3 and "}".
  EXPECT_EQ(FormatText("{0:F0} of {1}, {2} {{{3}}}", {12.4, "ten", true, 0.1f}), "12 of ten, True {0.1}");
  // With one argument only index 0 exists; the others are an unclosed brace, a name for an index
  // and a lone closing brace.
  for (const char* text : {"{1}", "{", "{x}", "}"}) EXPECT_THROW(FormatText(text, {1}), std::invalid_argument) << text;
}

TEST(NumberFormat, WritesShortestTexts) {
  // Shortest for a float; widened to double first, it would need many more digits.
  EXPECT_EQ(NumberText(0.1f), "0.1");
  EXPECT_EQ(NumberText(0.1 + 0.2), "0.30000000000000004");
  EXPECT_EQ(NumberText(100000.0), "100000");
  EXPECT_EQ(NumberText(-0.00001), "-1E-05");
  EXPECT_EQ(NumberText(1e20), "1E+20");
  // Checks both ties in one number: 2.5 goes to 2 and 3.5 to 4, so 2 * 10 + 4 = 24.
  EXPECT_EQ(RoundHalfToEven(2.5) * 10 + RoundHalfToEven(3.5), 24);
}

TEST(SeededRandom, RepeatsBitForBit) {
  const struct {
    int32_t seed;
    int32_t draws[3];
  } cases[] = {{0, {1559595546, 1755192844, 1649316166}},
               {1, {534011718, 237820880, 1002897798}},
               {5, {726643700, 610783965, 564707973}},
               {-5, {726643700, 610783965, 564707973}}};
  // Seeds 5 and -5 must draw alike: the sign of a seed doesn't count.
  for (const auto& [seed, draws] : cases) {
    SeededRandom random(seed);
    for (const int32_t draw : draws) EXPECT_EQ(random.Next(), draw) << seed;
  }
  SeededRandom rounds(1);
  // Here `seed` is a number drawn from 1 to 10000, as the upper bound is excluded.
  for (const int32_t seed : {2487, 1108, 4671, 7717, 6576}) EXPECT_EQ(rounds.Next(1, 10001), seed);
  EXPECT_EQ(SeededRandom(123).Next(0, 4), 3);
  EXPECT_THROW(SeededRandom(1).Next(2, 1), std::invalid_argument);
  EXPECT_THROW(SeededRandom(1).Next(-1), std::invalid_argument);
}

TEST(Random, StaysInRangeAndReachesBothEnds) {
  // A fixed seed makes the 200 draws the same in each run, so the test can't fail by chance.
  RepeatableRandom random(1);
  std::set<int32_t> seen;
  for (int i = 0; i < 200; ++i) seen.insert(random.Next(-2, 3));
  EXPECT_EQ(seen, (std::set<int32_t>{-2, -1, 0, 1, 2}));
  EXPECT_LT(random.NextDouble(), 1);
  EXPECT_LE(random.NextFloat(), 1);
  EXPECT_THROW(random.Next(0), std::invalid_argument);
  const std::string id = SystemRandom().NextId();
  EXPECT_EQ(id.size(), 36u);
  // In the 8-4-4-4-12 layout, index 14 is the first digit of the third group, which holds the UUID
  // version.
  EXPECT_EQ(id[14], '4');
}

TEST(Sha256Text, GivesTheKnownDigests) {
  EXPECT_EQ(Sha256Text(""), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
  EXPECT_EQ(Sha256Text("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  // A million bytes fill exactly 15625 blocks of 64, so the padding needs a block of its own.
  EXPECT_EQ(Sha256Text(std::string(1'000'000, 'a')),
            "cdc76e5c9914fb9281a1c7e284d73e67f1809a48a497200e046d39ccc7112cd0");
}

}  // namespace
}  // namespace base
