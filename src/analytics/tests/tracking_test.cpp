/*
 * Plays matches between computer players with tracking attached and checks which events reach a
 * recording sink, in what order and with what payload. WatchedApp wires the parts together:
 * tracking joins the app's factory, the decorators fill in the start and end events, and the sink
 * keeps what arrives for Story and Last to read. Where a test must stop in mid-game it steps the
 * game by hand, and it moves the fake lifecycle clock when a match's length matters. Two apps that
 * are given the same save texts stand for one install before and after a restart.
 */
#include <gmock/gmock.h>

#include <boost/algorithm/string/join.hpp>

#include "analytics/analytics_builder.h"
#include "analytics/testing/fake_analytics_proxy.h"
#include "analytics/testing/memory_event_counter.h"
#include "analytics/testing/recording_sink.h"
#include "analytics/tracking/game_tracking.h"
#include "base/json.h"
#include "base/testing/context_test.h"
#include "bots/game/computer_players.h"
#include "foundation/testing/fake_lifecycle_events.h"
#include "foundation/testing/fake_session_info_provider.h"
#include "game/app/headless_app.h"
#include "game/rules/core_add_on.h"

namespace analytics {
namespace {

using ::testing::ElementsAre;
using ::testing::StartsWith;

// Gives fixed counts, 7 finished games and 3 won, and drops what is added, so that no test depends
// on games played before it.
struct NoStatistics : meta::IStatistics {
  ByTarget none;
  const ByTarget& TargetToStatsMedium() const override { return none; }
  const ByTarget& TargetToStatsHard() const override { return none; }
  void Add(const meta::GameStats&) override {}
  void Add(game::ScoreTarget, const meta::RoundStats&) override {}
  void Reset() override {}
  std::int32_t GetAllFinishedGamesCount() const override { return 7; }
  std::int32_t GetAllWonGamesCount() const override { return 3; }
};

// Four computer players, watched.
struct WatchedApp {
  // The texts are what the save holds. Handing the same pointer to a second app lets it find what
  // the first one saved. With isWatched false the same objects are built, but no tracking joins
  // the games.
  explicit WatchedApp(
      std::shared_ptr<game::DictionarySave::Texts> texts = std::make_shared<game::DictionarySave::Texts>(),
      bool isWatched = true)
      : app(company, std::move(texts)) {
    // The payloads of the four start and end events reach the sink through these decorators, which
    // are bound to the events by name.
    decorators.AddTo(*analytics);
    analytics->Init();
    if (isWatched) tracking.AddTo(app.Factory());
  }
  // How matches and their rounds began and ended.
  std::vector<std::string> Story() const {
    // The events keep the order in which they arrived. Others, such as Level_Up, are passed over,
    // so a test can compare the whole list.
    std::vector<std::string> story;
    for (const auto& event : sink->Events())
      for (const auto* name : {"Match_Start", "Game_Start", "Game_End", "Match_End"})
        if (event.name == name) story.push_back(event.name);
    return story;
  }
  // Searches from the back, so the newest event of that name wins. If there is none it throws with
  // the name, and the test fails there instead of reading past the end.
  const AnalyticsEventProxy& Last(std::string_view name) const {
    const auto found = std::find_if(sink->Events().rbegin(), sink->Events().rend(),
                                    [&](const auto& event) { return event.name == name; });
    if (found == sink->Events().rend()) throw std::out_of_range(std::string(name));
    return *found;
  }

  // Members are built in the order they stand in and destroyed in reverse. The app needs the
  // company, sessionLength needs the session and the save, and tracking, which refers to nearly
  // all of them, has to stay last.
  bots::ComputerPlayers company;
  game::HeadlessApp app;
  std::shared_ptr<testing::RecordingSink> sink = std::make_shared<testing::RecordingSink>();
  std::unique_ptr<IAnalytics> analytics =
      AnalyticsBuilder(std::make_shared<testing::FakeAnalyticsProxy>(), std::make_shared<testing::MemoryEventCounter>())
          .WithGlobalSinks({sink})
          .Build();
  foundation::testing::FakeLifecycleEvents lifecycle;
  foundation::testing::FakeSessionInfoProvider session;
  NoStatistics statistics;
  meta::NoUserAttributes attributes;
  GameEventDecorators decorators;
  game::SessionLengthProvider sessionLength{session, app.save};
  GameTracking tracking{{*analytics, app.save, lifecycle, statistics, attributes, decorators, app.settings},
                        {*analytics, app.save, sessionLength}};
};

class TrackingTest : public base::testing::ContextTest {};

TEST_F(TrackingTest, TellsAWholeGameInItsOrder) {
  WatchedApp watched;
  const auto game = watched.app.CreateGame(1);
  const auto result = watched.app.Play(*game);
  const auto rounds = int(result.RoundResults()->size());
  std::vector<std::string> expected{"Match_Start"};
  // The number of rounds depends on how the bots play, so the expected story is built from the
  // result: three rounds give Match_Start, three pairs of Game_Start and Game_End, then Match_End.
  for (int round = 0; round < rounds; ++round) expected.insert(expected.end(), {"Game_Start", "Game_End"});
  expected.push_back("Match_End");
  EXPECT_EQ(boost::join(watched.Story(), " "), boost::join(expected, " "));
  EXPECT_EQ(watched.analytics->EventCounter().TryGetEventCount("RoundComplete"), rounds);

  const auto& end = watched.Last("Game_End").payload;
  // The names are joined in the payload's own order, so this pins the order of the keys as well as
  // their presence. A key added to the end of a round has to be added here at the same place.
  std::string names;
  for (const auto& [name, value] : end) names += name + " ";
  EXPECT_EQ(names,
            "round difficulty dealer_position game_seed_id round_seed_id round_seed_range mercy points_500 sandbag "
            "blind_nil dda_loh dda_roh dda_enabled dda_cooldown_enabled high_bid_game autocomplete game_end_reason "
            "autocomplete_count last_round user_game_result total_rounds_played total_rounds_won total_rounds_lost "
            "total_rounds_draw match_length card_sorting user_round_score user_round_penalty user_round_extra_score "
            "user_running_score user_tricks_won partner_tricks_won spades_broken_by spades_broken_turn "
            "opponent_round_score opponent_round_penalty opponent_round_extra_score opponent_running_score "
            "user_round_bags user_team_round_bags opponent_round_bags user_running_bags user_team_running_bags "
            "opponent_running_bags bid partner_bid opponent_bid opponent_tricks_won best_bid_amount bid_hint "
            "powerup_hint powerup_change_hand powerup_played_cards change_hand game_length is_replay ");
  const auto text = [&](const char* key) { return end.at(key).ToText(); };
  EXPECT_EQ(text("last_round"), "True");
  EXPECT_EQ(text("game_seed_id"), "1");
  EXPECT_EQ(text("user_game_result"), result.Winner() == 0 ? "win" : "lose");
  EXPECT_EQ(text("total_rounds_played"), std::to_string(rounds));
  EXPECT_EQ(text("user_running_score"), std::to_string(result.GetTeamScore(0)->score));
  EXPECT_EQ(text("opponent_running_score"), std::to_string(result.GetTeamScore(1)->score));
  EXPECT_THAT(text("opponent_bid"), StartsWith(R"({"Value":)"));
  // Four hands of 13 cards make 13 tricks, and each goes to the player, the partner or the
  // opponents, whose figure is already the sum of two seats.
  std::int32_t tricks = 0;
  for (const auto* key : {"user_tricks_won", "partner_tricks_won", "opponent_tricks_won"})
    tricks += *end.at(key).As<std::int32_t>();
  EXPECT_EQ(tricks, 13);
}

// The same seed, the same game: nobody may play otherwise because somebody watches.
TEST_F(TrackingTest, ChangesNothing) {
  const auto play = [](bool isWatched) {
    // Both runs get a fresh context with a random source built the same way. If tracking drew even
    // one number from it, the later draws would shift and the scores could part.
    base::Context context({std::make_shared<base::ManualClock>(), std::make_shared<base::RepeatableRandom>(5), 0});
    WatchedApp watched(std::make_shared<game::DictionarySave::Texts>(), isWatched);
    return watched.app.Play(*watched.app.CreateGame(2)).GetTeamScore(0)->score;
  };
  EXPECT_EQ(play(true), play(false));
}

TEST_F(TrackingTest, TellsOfAGameThatThePlayerLeaves) {
  WatchedApp watched;
  const auto game = watched.app.CreateGame(3);
  game->start();
  while (!CoreOf(*game).GetCurrentTrick()) Step();
  // 90.4 seconds count and are rounded to 90. The 1000 seconds after the focus is lost must not
  // count.
  watched.lifecycle.update(90.4f);
  watched.lifecycle.focus(false);
  watched.lifecycle.update(1000);
  game->leave();
  EXPECT_THAT(watched.Story(), ElementsAre("Match_Start", "Game_Start", "Game_End", "Match_End"));
  const auto& end = watched.Last("Game_End");
  // Leaving decides the reason before the points are compared, so it is "abandon" whoever was
  // ahead.
  EXPECT_EQ(*end.data.at("argument_value").As<std::string>(), "abandon");
  EXPECT_EQ(end.payload.at("match_length").ToText(), "90");
  // No round was finished before this one, so the total is 0 plus the points of the round that was
  // left.
  EXPECT_EQ(end.payload.at("user_running_score"), end.payload.at("user_round_score"));
  EXPECT_FALSE(end.payload.contains("spades_broken_by"));
}

// The clocks go on, and the match isn't told to start again.
TEST_F(TrackingTest, GoesOnAfterAKill) {
  const auto texts = std::make_shared<game::DictionarySave::Texts>();
  {
    // This app goes out of scope without leaving its game, as when the process is killed, so it
    // tells of no end.
    WatchedApp watched(texts);
    const auto game = watched.app.CreateGame(4);
    game->start();
    while (!CoreOf(*game).GetCurrentTrick()) Step();
    watched.lifecycle.update(60);
    // Steps until the turn passes to another seat, so that the game moves on after the 60 seconds
    // were counted. The 90 at the end shows that they were in the save by then.
    for (const auto seat = CoreOf(*game).GetCurrentRound()->Turn(); CoreOf(*game).GetCurrentRound()->Turn() == seat;)
      Step();
  }
  WatchedApp resumed(texts);
  const auto game = resumed.app.Factory().ResumeNormal();
  game->start();
  resumed.lifecycle.update(30);
  game->leave();
  // The resumed app has a sink of its own, so a start that was told again would show up here.
  EXPECT_THAT(resumed.Story(), ElementsAre("Game_End", "Match_End"));
  // 60 seconds before the kill and 30 after it.
  EXPECT_EQ(resumed.Last("Match_End").payload.at("match_length").ToText(), "90");
}

TEST_F(TrackingTest, ANewMatchTakesNoTimeFromOneThatWasLost) {
  WatchedApp watched;
  // Stands for the time of a match that never came to its end. The new match has to begin at 0, or
  // its length would be 630 instead of 30.
  watched.app.save.Set("GameLength", 600.0f);
  const auto game = watched.app.CreateGame(5);
  game->start();
  watched.lifecycle.update(30);
  game->leave();
  EXPECT_EQ(watched.Last("Match_End").payload.at("match_length").ToText(), "30");
}

TEST_F(TrackingTest, CountsLevelsFromTheFirstOne) {
  WatchedApp watched;
  // Commands go straight to the feature; no game is needed for them.
  GameplayTrackingFeature feature(watched.tracking.games);
  feature.OnCommand(game::XpReceivedCommand{{.previousLevel = 3, .level = 5, .earnedXp = 100}});
  // One command gives a count of 5: the counter follows the level reached, not the number of
  // commands or the two levels gained.
  EXPECT_EQ(watched.analytics->EventCounter().TryGetEventCount("xp_level"), 5);
  EXPECT_EQ(*watched.Last("Level_Up").data.at("argument_value").As<std::int64_t>(), 5);

  // The sixth came with the prize of a race, between two games.
  feature.OnCommand(game::XpReceivedCommand{{.previousLevel = 6, .level = 7, .earnedXp = 100}});
  // Adding the one level gained to the 5 counted so far would give 6, so the count has to be taken
  // from the new level.
  EXPECT_EQ(watched.analytics->EventCounter().TryGetEventCount("xp_level"), 7);
}

}  // namespace
}  // namespace analytics
