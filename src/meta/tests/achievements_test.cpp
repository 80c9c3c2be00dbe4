/*
 * Plays made-up tricks, rounds and games to the achievements and checks which ids reach the
 * simulated games service. The fixture calls the achievements' own event methods directly, without
 * a running game, so each test decides the order of events and has to keep it plausible. Unlocks
 * pile up in the service until Unlocked() takes them out. Progress is kept in the fixture's save,
 * and building a new manager over it plays an app restart.
 */
#include <gtest/gtest.h>

#include <set>

#include "base/testing/context_test.h"
#include "game/kernel/save.h"
#include "meta/achievements/achievement_kinds.h"
#include "meta/achievements/achievement_manager.h"
#include "meta/testing/player.h"

namespace meta {
namespace {

using game::GameConfig;
using game::ScoreTarget;

class AchievementsTest : public base::testing::ContextTest {
 protected:
  AchievementsTest() { Restart(); }

  // The save and the service stay while the manager is replaced, so only progress that was written
  // to the save is still known. References to achievements of the old manager are invalid after
  // this.
  void Restart() { manager_ = std::make_unique<AchievementManager>(save_, service_, logger_, dates_); }
  // What these moments unlock.
  std::set<std::string> Unlocked() {
    // Taking the list out leaves the service empty, so the next call tells only of later moments.
    // Order and repeats are lost in the set.
    auto unlocks = std::exchange(service_.unlocks, {});
    return {unlocks.begin(), unlocks.end()};
  }
  // The parameter types are deduced from the method pointer alone. Without type_identity_t, a
  // method that takes a const reference would clash with the plain type deduced from the argument.
  template <class... Arguments>
  void Tell(void (Achievement::*what)(Arguments...), const std::type_identity_t<Arguments>&... arguments) {
    for (auto& achievement : manager_->AchievementsList()) (achievement.get()->*what)(arguments...);
  }
  void FinishRound(GameRecord& game, const RoundRecord& round) {
    // The round is added before anyone is told, so an achievement that looks at game.rounds finds
    // the finished round as the last one.
    game.rounds.push_back(round);
    Tell(&Achievement::OnRoundFinish, round, game);
  }
  bool UnlocksAtEnd(const GameRecord& game, const std::string& id) {
    Tell(&Achievement::OnGameFinish, game);
    // This empties the whole list: other ids unlocked by the same finish are gone afterwards.
    // Asking for two ids therefore means finishing two games.
    return Unlocked().contains(id);
  }
  static GameRecord Game(bool isWon = true) {
    GameRecord game;
    game.hasWinner = game.isScored = true;
    game.isWon = isWon;
    game.config = std::make_shared<game::Config>();
    return game;
  }

  game::DictionarySave save_;
  sdk::SimulatedGamesService service_;
  testing::SilentLogger logger_;
  testing::ContextDates dates_;
  std::unique_ptr<AchievementManager> manager_;
};

TEST_F(AchievementsTest, TheCatalogueHasDistinctIdsAndTheServicesNames) {
  std::set<std::string> ids;
  for (auto& achievement : manager_->AchievementsList()) ids.insert(achievement->Id());
  // Two achievements with the same id would fall together in the set and leave the count short.
  // Adding an achievement means raising this number.
  EXPECT_EQ(ids.size(), 76);

  // One description fits the catalogue and the other names an id that isn't in it, which must do
  // no harm.
  service_.descriptions = {{"play_all_four_aces", "Aces High"}, {"unknown", "?"}};
  service_.signInStatus = sdk::IGamesService::SignInStatus::Canceled;
  manager_->Init();
  Step();
  // The sign-in was canceled, so the names have not been fetched and stay empty until the player
  // signs in by hand. Step() lets the waiting work run in between.
  EXPECT_EQ(manager_->Find("play_all_four_aces")->Name(), "");
  service_.signInStatus = sdk::IGamesService::SignInStatus::Success;
  manager_->Reporter().AuthenticateManually();
  Step();
  EXPECT_EQ(manager_->Find("play_all_four_aces")->Name(), "Aces High");
}

TEST_F(AchievementsTest, RoundsUnlockWhatTheirBidsPromise) {
  // In each pair the bid comes first and the tricks taken second. {7, 9} makes a bid of seven but
  // is not exact, {0, 0, true} is a nil bid blind, and {0, 1} is a busted nil. The sets are
  // compared whole, so an unlock too many fails as well.
  struct {
    const char* what;
    RoundRecord round;
    std::set<std::string> expected;
  } cases[] = {
      {"the tutorial, without bids", {}, {}},
      {"thirteen of thirteen",
       {.player = {13, 13}, .partner = {1, 0}, .we = {13, 13}, .they = {0, 0}},
       {"bid_and_take_all13", "exact_bid_for_once", "makes_a_bid_of_ten", "makes_bid_of_seven", "our_team_takes_all"}},
      {"a seven overtaken", {.player = {7, 9}, .they = {2, 2}}, {"makes_bid_of_seven"}},
      {"both nil",
       {.player = {0, 0, true}, .partner = {0, 0}, .ourScore = 150, .theirScore = 130},
       {"complete_blind_nil", "complete_first_nil", "partner_made_a_nil", "both_nil_one_round", "exact_bid_for_once",
        "exact_bid_partners"}},
      {"a busted nil", {.player = {0, 1}, .partner = {3, 4}}, {}},
  };
  for (auto& [what, round, expected] : cases) {
    SCOPED_TRACE(what);
    Tell(&Achievement::OnTrickStart, 0);  // somebody who led
    auto game = Game();
    FinishRound(game, round);
    EXPECT_EQ(Unlocked(), expected);
  }
  // Thirteen of thirteen and the kept nil are the two exact bids among the cases; seven with nine
  // taken and the busted nil add no step.
  EXPECT_EQ(service_.steps["exact_bid_counted1"], 2);
  // The kept blind nil counts once, the busted one not at all.
  EXPECT_EQ(service_.steps["complete_nils_lvl2"], 1);
}

TEST_F(AchievementsTest, OnlyADeficitOfTheSameGameCounts) {
  auto trailing = Game();
  trailing.theirTotal = 150;
  FinishRound(trailing, {});
  // The game before stood at 0 to 150 and was never finished. This one leads 60 to 0 from its
  // first round, so the old deficit must not help it.
  auto ahead = Game();  // the last game was left
  ahead.ourTotal = 60;
  FinishRound(ahead, {});
  EXPECT_FALSE(UnlocksAtEnd(ahead, "win_after_down_100"));

  FinishRound(trailing, {});
  // The deficit has to come back from the save in the middle of a game. The finish then uses it
  // up, so the next finished game, which was never behind, unlocks nothing.
  Restart();
  EXPECT_TRUE(UnlocksAtEnd(trailing, "win_after_down_100"));
  EXPECT_FALSE(UnlocksAtEnd(ahead, "win_after_down_100"));
}

TEST_F(AchievementsTest, GamesUnlockByRulesAndPoints) {
  auto with = [](GameRules rules, int ours, int theirs) {
    auto game = Game();
    auto config = std::make_shared<game::Config>();
    for (auto& [key, value] : rules) config->Set(key, value);
    game.config = config;
    game.ourTotal = ours;
    game.theirTotal = theirs;
    return game;
  };
  GameRules to500{{GameConfig::ScoreKey, ScoreTarget::Target500}};
  GameRules to250{{GameConfig::ScoreKey, ScoreTarget::Target250}};
  GameRules all{{GameConfig::ScoreKey, ScoreTarget::Target500},
                {GameConfig::HardModeKey, true},
                {GameConfig::MercyRuleKey, true},
                {GameConfig::SanbagPenaltyKey, true}};
  // The cases sit on the edges. 255 to 250 is a margin of 5 and counts, 256 to 250 is 6 and
  // doesn't. 255 to 55 wins by exactly 200, while 505 to 55 wins by more but in a game to 500. The
  // target decides and not the points: 500 points in a game to 250 is no win to 500.
  struct {
    const char* id;
    GameRecord game;
    bool expected;
  } cases[] = {
      {"win_by_5_or_closer", with(to250, 255, 250), true}, {"win_by_5_or_closer", with(to250, 256, 250), false},
      {"win_250_by_200_pts", with(to250, 255, 55), true},  {"win_250_by_200_pts", with(to500, 505, 55), false},
      {"win_with_500points", with(to500, 500, 55), true},  {"all_rules_win_once", with(all, 500, 55), true},
      {"all_rules_win_once", with(to500, 500, 55), false}, {"wins_a_game_to_500", with(to500, 500, 55), true},
      {"wins_a_game_to_500", with(to250, 500, 55), false}, {"hard_mode_win_once", with(all, 500, 55), true}};
  for (auto& [id, game, expected] : cases) EXPECT_EQ(UnlocksAtEnd(game, id), expected) << id;

  // A lost game, since being quick doesn't take a win. 300 seconds are five minutes and still
  // count; 301 don't.
  auto quick = Game(false);
  quick.matchLength = 300;
  EXPECT_TRUE(UnlocksAtEnd(quick, "game_done_in_5_min"));
  quick.matchLength = 301;
  EXPECT_FALSE(UnlocksAtEnd(quick, "game_done_in_5_min"));
}

TEST_F(AchievementsTest, AWinRateNeedsAllItsGamesAndMoreThanItsShare) {
  // With 170 wins in 200 games the rate is exactly 85 percent, which isn't enough; 171 wins make
  // 85.5 percent.
  for (int won : {170, 171}) {
    // Clears the progress of the round before. The restart has to follow, so that the new manager
    // begins without it.
    save_.Remove("win_rate_85_of_200");
    Restart();
    // The wins come first, so for a long time the rate is 100 percent and still nothing may unlock
    // before game 200. One win is held back for that last game.
    for (int i = 0; i < 199; ++i) EXPECT_FALSE(UnlocksAtEnd(Game(i < won - 1), "win_rate_85_of_200"));
    // The 199 games have to be read back from the save for the last one to complete them.
    Restart();
    EXPECT_EQ(UnlocksAtEnd(Game(), "win_rate_85_of_200"), won == 171);
  }
}

TEST_F(AchievementsTest, DaysAndHoursAreThePlayersOwn) {
  // Friday, 16 January, 01:30 where the player lives.
  Clock().SetZone(base::TimeZone::Fixed(base::TimeSpan::FromHours(5)));
  // 20:30 in UTC is 01:30 on the 16th with the five hours added, so day and hour both differ from
  // UTC.
  Clock().Set(base::DateTime::Utc(2026, 1, 15, 20, 30));
  Restart();
  // Looks the achievement up at each call, because a restart replaces them all. The cast to a
  // reference throws if the id belongs to another kind.
  auto streak = [&](const char* id) { return dynamic_cast<StreakAchievement&>(*manager_->Find(id)).Value(); };
  EXPECT_TRUE(UnlocksAtEnd(Game(), "play_game_at_night"));
  EXPECT_FALSE(UnlocksAtEnd(Game(), "play_early_morning"));
  // Two games have ended by now, but on one day, which counts once. Friday is no weekend day.
  EXPECT_EQ(streak("plays_daily_for_03"), 1);
  EXPECT_EQ(streak("five_weekend_games"), 0);

  Clock().Set(base::DateTime::Utc(2026, 1, 16, 18, 30));  // the same day at 23:30: the window has stayed
  EXPECT_FALSE(UnlocksAtEnd(Game(), "play_game_at_night"));
  EXPECT_EQ(streak("plays_daily_for_03"), 1);
  // 00:30 on Saturday for the player, the day after the last one counted, so the daily streak
  // grows and the weekend one begins.
  Clock().Set(base::DateTime::Utc(2026, 1, 16, 19, 30));
  Restart();
  // No achievement is asked about here; the call is made just to finish a game.
  UnlocksAtEnd(Game(), "");
  EXPECT_EQ(streak("plays_daily_for_03"), 2);
  EXPECT_EQ(streak("five_weekend_games"), 1);
  // The same moment is now 11:30 on Friday. A day that lies just before the last counted one
  // neither adds to the streak nor breaks it.
  Clock().SetZone(base::TimeZone::Fixed(base::TimeSpan::FromHours(-8)));  // a flight west: Friday again
  UnlocksAtEnd(Game(), "");
  EXPECT_EQ(streak("plays_daily_for_03"), 2);
  // Midnight UTC on the 19th is 16:00 on Sunday the 18th in the new zone, the day after the
  // Saturday counted last.
  Clock().Set(base::DateTime::Utc(2026, 1, 19));  // and on Sunday the streak goes on
  UnlocksAtEnd(Game(), "");
  EXPECT_EQ(streak("plays_daily_for_03"), 3);
  for (const int day : {24, 3}) {  // days missed, and a clock once set wrong
    Clock().Set(base::DateTime::Utc(2026, 1, day));
    UnlocksAtEnd(Game(), "");
    EXPECT_EQ(streak("plays_daily_for_03"), 1);
  }
}

TEST_F(AchievementsTest, TricksUnlockByWhoTakesThemFromWhom) {
  using game::Card;
  // One card on the table, together with who holds the trick once it has been played. The test
  // states the holder itself; no rules are worked out here.
  struct Played {
    std::int32_t seat;
    Card card;
    std::int32_t taker;  // so far
    Card taking;
    bool breaksSpades = false;
  };
  auto play = [&](std::int32_t leader, std::vector<Played> plays) {
    Tell(&Achievement::OnTrickStart, leader);
    game::Play taking;
    for (auto& [seat, card, taker, takingCard, breaksSpades] : plays) {
      taking = {taker, takingCard};
      Tell(&Achievement::OnPlay, game::PlayCommand{leader, taking, {{seat, card}}, breaksSpades});
    }
    // After the loop, taking is what the last play left, which makes its holder the winner of the
    // trick.
    Tell(&Achievement::OnTrickFinish, game::TrickFinishCommand{{}, {}, taking, false});
    return Unlocked();
  };
  auto heart = Card::AceOfHearts();
  auto low = Card::TwoOfSpades();
  auto high = Card::TenOfSpades();
  using Ids = std::set<std::string>;
  Ids spade{"take_a_first_trick", "win_trick_by_spade"};
  // The set is taken by value, so adding an id leaves the shared spade set as it was.
  auto with = [](Ids ids, const char* id) {
    ids.insert(id);
    return ids;
  };
  // The partner in seat 2 leads the ace, seat 3 trumps it, and the player in seat 0 wins it back
  // with a higher spade. In the next trick the partner never held it, so nothing is saved.
  EXPECT_EQ(play(2, {{2, heart, 2, heart}, {3, low, 3, low}, {0, high, 0, high}}), with(spade, "save_partner_trick"));
  EXPECT_EQ(play(3, {{3, low, 3, low}, {0, high, 0, high}}), spade);
  // Here the partner's ace still held the trick when the player trumped it, which counts as
  // stealing. The flag on that play adds the broken spades.
  EXPECT_EQ(play(2, {{2, heart, 2, heart}, {0, low, 0, low, true}}),
            with(with(spade, "steal_from_partner"), "spades_broken_once"));

  // A new round begins, then each ace wins a trick of its own. Three aces must not be enough; the
  // fourth, in any order of suits, completes them.
  Tell(&Achievement::OnRoundStart);
  for (auto ace : {Card::AceOfClubs(), Card::AceOfDiamonds(), Card::AceOfSpades()})
    EXPECT_FALSE(play(1, {{0, ace, 0, ace}}).contains("play_all_four_aces"));
  EXPECT_TRUE(play(1, {{0, heart, 0, heart}}).contains("play_all_four_aces"));
}

}  // namespace
}  // namespace meta
