// How a race goes: points, ranks, and whether it is fair.
#include <gmock/gmock.h>

#include <limits>

#include "analytics/testing/recording_analytics.h"
#include "backend/server.h"
#include "base/json.h"
#include "base/testing/context_test.h"
#include "foundation/data/json_serializer.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/context_dates.h"
#include "foundation/testing/memory_data_source.h"
#include "leaderboards/leaderboard.h"
#include "leaderboards/rivals/progress_curves.h"
#include "meta/avatars/avatars_customisation_manager.h"

namespace leaderboards {
namespace {

using base::DateTime;
using base::TimeSpan;
using liveops::events::BlendedProgressCurve;
using liveops::events::Bot;
using liveops::events::BotConfig;
using liveops::events::Event;
using liveops::events::EventState;
using liveops::events::LeaderboardsCustomData;

// Keeps one event, and lets it be joined.
struct OneEvent : liveops::events::IEventRepository, liveops::events::IEventScheduler {
  liveops::events::Events events;
  // Shared by the three signals below, which is enough because nothing here raises it.
  base::Event<std::int32_t> none;

  const liveops::events::Events& All() const override { return events; }
  // The id is ignored. With no event yet, at() throws, so Race has to come first.
  std::shared_ptr<Event> Get(std::int32_t) const override { return events.at(0); }
  liveops::events::Events FindAll(const std::function<bool(const Event&)>&) const override { return events; }
  void Add(std::shared_ptr<Event> event) override { events = {std::move(event)}; }
  void Update(std::int32_t, std::shared_ptr<Event>) override {}
  void Remove(const Event&) override {}

  base::Event<std::int32_t>& EventStarted() override { return none; }
  base::Event<std::int32_t>& EventEnded() override { return none; }
  base::Event<std::int32_t>& EventRemoved() override { return none; }
  // These report success and leave the event as it is, which is why Race sets its state itself.
  bool StartEvent(std::int32_t) override { return true; }
  bool JoinEvent(std::int32_t) override { return true; }
  bool CompleteEvent(std::int32_t) override { return true; }
  bool EndEvent(std::int32_t) override { return true; }
  bool RemoveEvent(std::int32_t) override { return true; }
};

class RaceTest : public base::testing::ContextTest {
 protected:
  RaceTest() { avatars.Initialize(); }

  // The store and the returned race share one Event, so a test can set its custom data through
  // store.events[0]. A further call replaces the event in the store.
  Leaderboard Race(liveops::events::EventModel model) {
    auto event = std::make_shared<Event>(std::move(model));
    event->state = EventState::Started | EventState::Joined;
    store.Add(event);
    return {event, services};
  }
  // The cast is unchecked and holds as long as the test context runs on a ManualClock.
  base::ManualClock& Clock() { return static_cast<base::ManualClock&>(base::Context::Current().Clock()); }

  foundation::ILogger& logger = foundation::LoggerFactory::Default().GetLogger();
  OneEvent store;
  foundation::testing::ContextDates dates;
  analytics::testing::RecordingAnalytics analytics;
  foundation::testing::MemoryDataSource<meta::AvatarsCustomisationConfig> avatarsConfig{{true}};
  foundation::testing::MemoryDataSource<meta::AvatarsBank> avatarsBank{{{{"default", "a"}, {"luna", "b"}}}};
  foundation::testing::MemoryDataSource<meta::AvatarsCustomisationManagerState> avatarsState;
  meta::AvatarsCustomisationManager avatars{avatarsConfig, avatarsBank, avatarsState};
  DefaultNamesProvider names;
  // The store appears twice, as repository and as scheduler. These are references to the members
  // above, so they must stay declared before it.
  LeaderboardServices services{
      store, store, dates, analytics, avatars, names, PlaytimeCalculator(logger), ScoreCalculator(logger)};
};

TEST_F(RaceTest, PutsThePlayerBeforeEqualsAndInTheMiddleWithoutPoints) {
  // With 120 points the player comes second, ahead of the rival who also has 120. Without points
  // the player stands among the rivals with zero: behind the 10 and two zeros, before the last, so
  // fourth of five. If no rival has zero, that is the last place.
  const struct {
    std::int32_t player;
    std::vector<std::int32_t> rivals;
    std::int32_t rank;
    std::vector<std::int32_t> ranks;
  } cases[] = {{120, {150, 120, 90}, 2, {1, 3, 4}}, {0, {10, 0, 0, 0}, 4, {1, 2, 3, 5}}, {0, {3, 2}, 3, {1, 2}}};
  for (const auto& each : cases) {
    auto race = Race({});
    auto& data = store.events[0]->SetCustomData<LeaderboardsCustomData>();
    // Filled in by hand instead of through Join, so the rivals have exactly the scores of the
    // case.
    data.score = each.player;
    data.joinedAt.emplace(dates.UtcNow());
    data.bots.emplace();
    for (const auto score : each.rivals) {
      auto& rival = data.bots->emplace_back();
      rival.score = score;
      rival.rank = std::int32_t(data.bots->size());
    }
    race.RecalculateScores();
    EXPECT_EQ(race.PlayerRank(), each.rank);
    std::vector<std::int32_t> ranks;
    for (const auto& rival : race.Rivals()) ranks.push_back(rival.rank);
    EXPECT_EQ(ranks, each.ranks);
  }
}

TEST_F(RaceTest, LetsRivalsPlayOnceADay) {
  // Shortest and longest activity are equal, so a day of play is 30 minutes whatever the seed.
  const BotConfig config{.playStartTimeInMinutes = 600,
                         .activityDurationInMinutesMin = 30,
                         .activityDurationInMinutesMax = 30,
                         .progressCurve = BlendedProgressCurve::Quad,
                         .progressCurveBlend = 0.5f,
                         .seed = 7,
                         .maxScore = 1000};
  const auto at = [](int day, int hour) { return DateTime::Utc(2026, 1, day, hour); };
  const auto play = [&](DateTime joined, DateTime now, std::optional<DateTime> last = {}) {
    return services.playtime.CalculatePlaytime(joined, at(18, 0), now, config, last);
  };
  EXPECT_EQ(play(at(12, 15), at(12, 20)), 0) << "had played when the player came";
  // On a later day the whole session counts at the first look, here at 9 o'clock. The next line
  // looks again that evening, with the first look as its last update, and gets nothing more.
  EXPECT_EQ(play(at(12, 15), at(13, 9)), 30);
  EXPECT_EQ(play(at(12, 15), at(13, 20), at(13, 9)), 0);
  EXPECT_EQ(play(at(12, 15), at(14, 8), at(13, 9)), 30);
  EXPECT_EQ(play(at(12, 9), at(12, 11)), 30);
  // The race ends as the 18th begins, and that day still counts: the 12th to the 18th are seven
  // days. What comes after the end adds nothing.
  EXPECT_EQ(play(at(12, 9), at(30, 11)), 7 * 30) << "the race is over";
  // An empty end lies before the joining, so there is no time to play in.
  EXPECT_EQ(services.playtime.CalculatePlaytime(at(12, 9), {}, at(13, 9), config, {}), 0);

  const auto score = [&](int minutes, int longest) {
    auto changed = config;
    changed.activityDurationInMinutesMax = longest;
    return services.scores.CalculateScore(minutes, changed, at(12, 9), at(12, 23));
  };
  // One day of at most 60 minutes makes 30 minutes half the way. Halfway, the curve blends 0.25
  // and 0.75 equally into 0.5, so the score is 500 of 1000. More than the longest time stops at
  // 1000, and a longest time of 0 gives 0 instead of a division by zero.
  EXPECT_EQ(score(30, 60), 500);
  EXPECT_EQ(score(90, 60), 1000);
  EXPECT_EQ(score(30, 0), 0);
  // A blend outside 0 to 1 is clamped: -1 acts as 0 and gives 0.5 squared, 2 acts as 1 and gives 1
  // - 0.5 squared.
  EXPECT_FLOAT_EQ(ProgressCurves::GetBlendedCurve(BlendedProgressCurve::Quad, -1)(0.5f), 0.25f);
  EXPECT_FLOAT_EQ(ProgressCurves::GetBlendedCurve(BlendedProgressCurve::Quad, 2)(0.5f), 0.75f);
}

// Whatever the server says, a day has 24 hours.
TEST_F(RaceTest, SurvivesImpossibleRivals) {
  constexpr auto least = std::numeric_limits<std::int32_t>::min(), most = std::numeric_limits<std::int32_t>::max();
  const auto joined = DateTime::Utc(2026, 1, 12, 9), now = joined.AddDays(3), end = joined.AddDays(5);
  // Besides the extremes this covers a shortest time above the longest and a range that is wholly
  // negative.
  for (const auto& [shortest, longest] : {std::pair(most, most), {least, most}, {most, least}, {-5, -1}}) {
    const BotConfig config{.activityDurationInMinutesMin = shortest,
                           .activityDurationInMinutesMax = longest,
                           .seed = most,
                           .maxScore = 1000};
    const auto minutes = services.playtime.CalculatePlaytime(joined, end, now, config, {});
    EXPECT_GE(minutes, 0);
    // Three days from 9 o'clock touch four calendar days, so four full days are the most a rival
    // can play.
    EXPECT_LE(minutes, 4 * 24 * 60);
    EXPECT_LE(services.scores.CalculateScore(minutes, config, joined, end), 1000);
  }
  // As a float this maximum rounds up to 2147483648, which no 32-bit integer holds, so an
  // unchecked conversion back would overflow.
  EXPECT_EQ(services.scores.CalculateScore(90, {.activityDurationInMinutesMax = 10, .maxScore = most}, joined, end),
            most);
}

// Asks the game's own server for the week of the given date and reads the event through the
// serializer, so the test plays by the rules that the server sends. A missing event makes at()
// throw.
liveops::events::EventModel ThisWeeksEvent(backend::Server& server, DateTime now) {
  constexpr auto phone = R"({"app_id": "velmor", "install_id": "1", "app_version": "1.0.0", "platform": "android",
                             "language_code": "en", "sdk_version": "1", "utc_offset": "00:00:00", "idfv": "1"})";
  const auto answer = server.Answer({"POST", "velmor.invalid/api/v3/events/current", phone, {}, now});
  const auto event = base::ParseJson(answer.body).value.at("events").at(0);
  return foundation::JsonSerializer::FromText<liveops::events::EventModel>(event.dump());
}

// Who wins three games a day, some days more and some none, wins a prize in most weeks and the first place in few.
TEST_F(RaceTest, IsFairFor200Weeks) {
  backend::Server server;
  auto& random = base::Context::Current().Randomness();
  int prizes = 0, firsts = 0;
  constexpr int weeks = 200;
  for (int week = 0; week < weeks; ++week) {
    const auto monday = DateTime::Utc(2026, 1, 5).AddDays(7 * week);
    Clock().Set(monday.AddHours(18));
    auto race = Race(ThisWeeksEvent(server, dates.UtcNow()));
    // Each week starts from fresh data, before Join fills it.
    store.events[0]->SetCustomData<LeaderboardsCustomData>();
    race.Join();
    for (int day = 0; day < 7; ++day) {
      int wins = 0;
      // Seven draws of 0 or 1 average 3.5 wins, and one day in seven is then emptied, which leaves
      // 3 a day.
      for (int game = 0; game < 7; ++game) wins += random.Next(2);
      if (random.Next(7) == 0) wins = 0;
      for (int win = 0; win < wins; ++win) {
        // Wins lie half an hour apart from 18:00 on. Even a seventh falls at 21:00, on the same
        // day, so the clock never runs backwards within a week.
        Clock().Set(monday.AddDays(day).AddHours(18 + 0.5 * win));
        race.SubmitScore(12);
      }
    }
    // A day past the end, so that the rivals' last sessions are in before the ranks are read.
    Clock().Set(monday.AddDays(8));
    race.RecalculateScores();
    prizes += race.PlayerRank() <= 3;
    firsts += race.PlayerRank() == 1;
  }
  // Of 200 weeks, 130 to 180 have to bring a prize and 2 to 30 the first place.
  EXPECT_GE(prizes, weeks * 65 / 100);
  EXPECT_LE(prizes, weeks * 90 / 100);
  EXPECT_GE(firsts, weeks / 100);
  EXPECT_LE(firsts, weeks * 15 / 100);
}

}  // namespace
}  // namespace leaderboards
