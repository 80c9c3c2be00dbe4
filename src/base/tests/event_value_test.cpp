/*
 * Checks a value that remembers its exact C++ type and a map that remembers insertion order. Both
 * are mostly judged by the JSON text they write, since that shows type, number format and order at
 * once.
 */
#include "base/event_value.h"

#include <gtest/gtest.h>

#include "base/json.h"
#include "base/ordered_map.h"

namespace base {
namespace {

TEST(EventValue, KeepsItsExactType) {
  EXPECT_EQ(EventValue(1), EventValue(int32_t{1}));
  EXPECT_NE(EventValue(1), EventValue(int64_t{1}));
  EXPECT_NE(EventValue(1), EventValue(uint32_t{1}));
  EXPECT_NE(EventValue(1.0f), EventValue(1.0));
  EXPECT_NE(EventValue(true), EventValue("True"));
  EXPECT_EQ(EventValue(std::optional<int>()), EventValue());
  // `long long` and `int64_t` may be distinct types of the same size; the value is found as
  // `int64_t` either way.
  EXPECT_EQ(*EventValue(5LL).As<int64_t>(), 5);
  EXPECT_EQ(EventValue(Json{{"a", 1}}), EventValue(Json{{"a", 1}}));
  EXPECT_NE(EventValue(Json{{"a", 1}}), EventValue(Json{{"a", 2}}));
}

TEST(EventValue, HasTextAndJson) {
  const struct {
    EventValue value;
    std::string_view text, json;
  } cases[] = {{nullptr, "", "null"},
               {false, "False", "false"},
               {int16_t{-3}, "-3", "-3"},
               {UINT64_MAX, "18446744073709551615", "18446744073709551615"},
               {0.1f, "0.1", "0.1"},
               {2.0, "2", "2.0"},
               {Decimal::Of("0.10"), "0.10", "0.1"},
               {"ab", "ab", "\"ab\""},
               {Json::array({{{"id", 1}}}), R"([{"id":1}])", R"([{"id":1}])"}};
  for (const auto& [value, text, json] : cases) {
    EXPECT_EQ(value.ToText(), text);
    EXPECT_EQ(WriteText(value), json);
    // Compares text, not values, because JSON doesn't carry the exact type: an int16_t -3 is
    // written like any other -3.
    EXPECT_EQ(WriteText(ReadText<EventValue>(json).value), json);
  }
}

TEST(OrderedMap, AddsOnceSetsInPlaceAndWalksInOrder) {
  OrderedMap<std::string, int> map{{"b", 1}, {"a", 2}};
  EXPECT_FALSE(map.Add("b", 9));
  map.Set("b", 3);
  map.Set("c", 4);
  EXPECT_EQ(WriteText(map), R"({"b":3,"a":2,"c":4})");

  OrderedMap<std::string, int> copy = map;
  EXPECT_TRUE(copy.erase("b"));
  EXPECT_FALSE(copy.erase("b"));
  // An erased key that is added again goes to the end, whereas Set on an existing key, as with "b"
  // above, keeps its place.
  EXPECT_TRUE(copy.Add("b", 5));
  EXPECT_EQ(WriteText(copy), R"({"a":2,"c":4,"b":5})");
  const auto moved = std::move(copy);
  EXPECT_EQ(moved.find("c")->second, 4);
  EXPECT_EQ(moved.find("d"), moved.end());
  // Erasing from the copy and moving it away left the source as it was.
  EXPECT_EQ(map.size(), 3u);
}

}  // namespace
}  // namespace base
