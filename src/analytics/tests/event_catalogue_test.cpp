/*
 * Checks the event catalogue against what an IAnalytics really sends. The list in
 * i_event_catalogue.inc becomes a table whose lines hold the expected name, categories and keys
 * beside a call of the matching method with sample arguments. The first test makes that call on a
 * RecordingAnalytics and compares the recorded event with its line, order of keys included. The
 * second pins the finished text of chosen events.
 */
#include <gtest/gtest.h>

#include <functional>
#include <set>

#include "analytics/analytics_tracker.h"
#include "analytics/i_event_names.h"
#include "analytics/testing/recording_analytics.h"

namespace analytics {
namespace {

using Lines = std::vector<std::string>;
using Text = IAnalytics::Text;

struct Line {
  std::string operation;
  std::string name;
  Lines categories;
  std::vector<std::pair<std::string, std::string>> fixed;
  // Names of the arguments. Their values are samples, so the test asks just that they are not
  // null.
  Lines keys;
  std::function<void(IAnalytics&)> send;
};

// The macros give the included list its meaning, so they must stand before the include. KEY turns
// a parameter into its name, SAMPLE into an argument made from 1. A text can't be made from 1, so
// the macro Text catches Text(1) and puts "text" there; the name without parentheses is left
// alone.
const std::vector<Line> catalogue = {
#define KEY(type, key) #key
#define SAMPLE(type, key) type(1)
#define Text(value) "text"
#define EVENT(operation, name, categories, fixed, ...)                                        \
  {#operation, name, categories, fixed, {EACH(KEY, __VA_ARGS__)}, [](IAnalytics& analytics) { \
     analytics.operation(EACH(SAMPLE, __VA_ARGS__));                                          \
   }},
#include "analytics/i_event_catalogue.inc"
#undef Text
#undef SAMPLE
#undef KEY
};

TEST(EventCatalogue, EveryLineSendsWhatItSays) {
  const std::set<std::string> columns = {"screen_name", "argument_type", "argument_value", "game_type"};
  std::set<std::string> operations;
  for (const Line& line : catalogue) {
    SCOPED_TRACE(line.operation);
    // A method listed twice fails here.
    EXPECT_TRUE(operations.insert(line.operation).second);

    AnalyticsEvent expected{.name = line.name, .categories = line.categories};
    expected.categories.push_back("Global");
    const auto valuesFor = [&](const std::string& key) -> EventValues& {
      return columns.contains(key) ? expected.data : expected.payload;
    };
    // Fixed values go in before arguments, because expectSame walks both lists side by side and
    // another order of keys fails.
    for (const auto& [key, value] : line.fixed) EXPECT_TRUE(valuesFor(key).Add(key, value)) << key;
    for (const std::string& key : line.keys) EXPECT_TRUE(valuesFor(key).Add(key, {})) << key;

    testing::RecordingAnalytics analytics;
    line.send(analytics);
    const AnalyticsEventProxy& sent = analytics.events.at(0);
    EXPECT_EQ(sent.name, expected.name);
    EXPECT_EQ(sent.categories, expected.categories);
    const auto expectSame = [&](const EventValues& values, const EventValues& wanted) {
      // A failed ASSERT returns from this lambda, not from the test, and so keeps the loop from
      // running past the end of a shorter list.
      ASSERT_EQ(values.size(), wanted.size());
      for (auto a = values.begin(), b = wanted.begin(); a != values.end(); ++a, ++b) {
        EXPECT_EQ(a->first, b->first);
        EXPECT_FALSE(a->second.IsNull());
        if (!b->second.IsNull()) EXPECT_EQ(a->second, b->second);
      }
    };
    expectSame(sent.data, expected.data);
    expectSame(sent.payload, expected.payload);
  }
  // Must be raised with a new line in the catalogue.
  EXPECT_EQ(operations.size(), 107u);
}

TEST(EventCatalogue, SendsTheWordsThatReadersKnow) {
  testing::RecordingAnalytics analytics;
  analytics.SendAppStartEvent("900", "3", "FALSE", std::nullopt, "TRUE");
  analytics.SendHostAppUpdateEvent("1.2.0", "1.3.0", VelmorScreenNames::AppStart, std::nullopt, "1.3.0");
  analytics.SendItemTransitionEvent("-1", std::nullopt, "replay_round", "null", "in_game");
  // The first letter is a Cyrillic one that looks like a C; the bytes D0 A1 expected below are its
  // UTF-8 form.
  analytics.SendVelmorScreenInteractionEvent("\u0421lick", VelmorScreenNames::Settings);
  analytics.SendScreenShownAutocomplete(7);
  analytics.SendEventEndLeaderboardEvent(90, 2, 100, 90, 0, 42, "weekly", "finished_no_match", "ref");
  analytics.SendRevenueThresholdEvent(base::Decimal::Of("0.05"));
  AnalyticsTracker(analytics).Track("");
  EXPECT_EQ(
      analytics.Texts(),
      (Lines{
          "App_Start {screen_name: Game_Screen, argument_type: time, argument_value: 900}"
          " {game_time: 3, timeout: FALSE, api_left: null, first_startup: TRUE}",
          "App_Update {argument_type: to, screen_name: App_Start, game_type: null, argument_value: 1.3.0}"
          " {from: 1.2.0, to: 1.3.0}",
          "Item_Transaction {argument_type: amount, argument_value: -1, screen_name: null}"
          " {itemtype: replay_round, balance: null, type: in_game}",
          "Screen_Interaction {argument_type: screen_element, argument_value: \xD0\xA1lick, screen_name: Settings} {}",
          "Screen_Shown {screen_name: Autocomplete_displayed} {source: Game_Screen, remaining_cards: 7}",
          "Event_End {argument_type: event_id, argument_value: 42}"
          " {event_name: Leaderboards, user_score: 90, position: 2, first_place_score: 100,"
          " second_place_score: 90, third_place_score: 0, event_type: weekly, event_state: finished_no_match,"
          " config_ref: ref}",
          "CustomClientRevenueThresholdReached {} {cumulative_revenue: 0.05}",
          "DeepLink_Opened {screen_name: deeplink} {details: }",
      }));
  // The text form shows the word "null" and a missing value alike, so the type is asked for here.
  EXPECT_EQ(*analytics.events[2].payload.at("balance").As<std::string>(), "null");
  EXPECT_EQ(*analytics.events[5].data.at("argument_value").As<int32_t>(), 42);
}

}  // namespace
}  // namespace analytics
