/*
 * Asks a server for its races at chosen moments and compares the answers with example files or
 * known ids. EventsAt makes a new server for each question and sends the moment along as the
 * request's time, so the real clock plays no part.
 */
#include <gtest/gtest.h>

#include "backend/tests/examples.h"

namespace backend {
namespace {

using base::DateTime;
using base::Json;

const std::string phone =
    R"({"app_id":"com.velmor.game","install_id":"5b0c7e0e-3f52-4c1d-9a86-0d6f2b1e7a43","app_version":"1.0.0",)"
    R"("platform":"android","language_code":"en","sdk_version":"1.0.0-rc.14","utc_offset":"01:00:00","idfv":"1"})";

Json EventsAt(DateTime now) {
  Server server;
  const auto answer =
      server.Answer({"POST", "velmor.invalid/api/v3/events/current", phone, {}, now.WithKind(base::DateTimeKind::Utc)});
  EXPECT_EQ(answer.status, 200) << answer.body;
  return base::ParseJson(answer.body).value;
}

TEST(TimedEvents, ThisWeeksRaceAndTheNext) {
  // A Thursday: its race began on Monday the 12th, and the next one takes its id from Monday the
  // 19th.
  auto answer = EventsAt(DateTime::Utc(2026, 1, 15, 18, 42, 5));
  ASSERT_EQ(answer["events"].size(), 2u);
  const auto next = answer["events"][1];
  EXPECT_EQ(next["event_id"], 20260119);
  // A race ends one second before the following one starts.
  EXPECT_EQ(next["start_at"], answer["events"][0]["end_at"].get<int>() + 1);
  // The example holds this week's race alone.
  answer["events"].erase(1);
  EXPECT_EQ(answer.dump(1), Example("timed_events.json").dump(1));
}

TEST(TimedEvents, AWeekKeepsItsNameUntilSundayNight) {
  const auto idAt = [](DateTime now) { return EventsAt(now)["events"][0]["event_id"].get<int>(); };
  EXPECT_EQ(idAt(DateTime::Utc(2025, 12, 29)), 20251229);
  // The last second of Sunday still belongs to the Monday six days earlier, even across the new
  // year.
  EXPECT_EQ(idAt(DateTime::Utc(2026, 1, 4, 23, 59, 59)), 20251229);
  EXPECT_EQ(idAt(DateTime::Utc(2026, 1, 5)), 20260105);
}

TEST(TimedEvents, TheNewcomersRaceIsTheSameForEver) {
  Server server;
  const auto answer = server.Answer({"GET", "cdn.velmor.invalid/events/first_trophy_race.json"});
  EXPECT_EQ(base::ParseJson(answer.body).value.dump(1), Example("first_trophy_race.json").dump(1));
}

TEST(TimedEvents, ARequestMustBeInOrder) {
  Server server;
  const auto answer = server.Answer({"POST", "velmor.invalid/api/v3/init", R"({"install_id":"1"})"});
  EXPECT_EQ(answer.status, 400);
  EXPECT_EQ(answer.body, R"("\"app_id\" is missing")");
}

}  // namespace
}  // namespace backend
