/*
 * Plays games through testing::Player and checks what they leave in the statistics, inventory,
 * achievements and save. Some tests let computer players finish a game, others use WaitingSeats
 * and let PlayRound decide for all four seats. Listeners are attached between creating a game and
 * playing it, so that they hear it from its first move. To imitate a killed app, a test builds a
 * second Player on texts saved by the first.
 */
#include <gtest/gtest.h>

#include "base/testing/context_test.h"
#include "bots/game/computer_players.h"
#include "game/rules/core_add_on.h"
#include "game/testing/waiting_seats.h"
#include "meta/testing/player.h"

namespace meta {
namespace {

using Texts = testing::Player::Texts;

class WholeGameTest : public base::testing::ContextTest {
 protected:
  // A seed whose game the player wins.
  std::int32_t WinningSeed() {
    // Each seed gets a fresh player, so no earlier game affects the result. The search has no
    // upper limit and ends with the first game won.
    for (std::int32_t seed = 1;; ++seed) {
      testing::Player player(remote_, company_);
      if (player.app.Play(*player.app.CreateGame(seed)).Winner() == 0) return seed;
    }
  }

  testing::RemoteSettings remote_;
  bots::ComputerPlayers company_;
};

// Listens to a game's end from outside, and looks at what has happened by then.
struct Moments : game::IEventHandler<game::LevelUpEvent>, game::ICommandHandler<game::XpReceivedCommand> {
  explicit Moments(testing::Player& itsPlayer) : player(itsPlayer) {
    itemReceived = player.inventory.OnItemQuantityChanged().Subscribe([this](auto type, auto) { Note(type); });
  }
  void OnEventHandler(const game::LevelUpEvent& event) override { Note("level " + std::to_string(event.change.level)); }
  void OnCommand(const game::XpReceivedCommand& command) override {
    Note("received " + std::to_string(command.change.earnedXp));
  }
  void Note(std::string_view what) {
    // The suffixes tell the state at the moment of the call: the win is in the statistics, the
    // save still holds a game to resume, the achievement is unlocked.
    log.push_back(std::string(what) + (player.statistics.GetAllWonGamesCount() ? ", counted" : "") +
                  (player.app.save.ContainsKey("config") ? ", saved" : "") +
                  (std::ranges::count(player.gamesService.unlocks, "win_the_first_game") ? ", achieved" : ""));
  }
  testing::Player& player;
  base::Subscription itemReceived;
  std::vector<std::string> log;
};

TEST_F(WholeGameTest, AWonGameCountsThenRewardsThenUnlocks) {
  auto seed = WinningSeed();
  testing::Player player(remote_, company_);
  auto game = player.app.CreateGame(seed);
  Moments moments(player);
  game->Subscribe(moments);
  game->Register(moments);
  player.app.Play(*game);
  // The game stays in the save while the rewards arrive, so an app killed at any of these moments
  // still has something to resume. The achievement is not there yet.
  EXPECT_EQ(moments.log, (std::vector<std::string>{"xp, counted, saved", "level 2, counted, saved",
                                                   "received 150, counted, saved"}));
  moments.Note("end");
  EXPECT_EQ(moments.log.back(), "end, counted, achieved");
}

// As the player is told before a new game.
TEST_F(WholeGameTest, ABrokenOffGameEndsTheWinsInARow) {
  testing::Player player(remote_, company_);
  player.app.Play(*player.app.CreateGame(WinningSeed()));
  const auto game = player.app.CreateGame(7);
  // A reference into the live statistics, so the same name shows the streak both before the start
  // and after leaving.
  const auto& stats = player.statistics.TargetToStatsMedium().at(game::GameConfig(game->config).ScoreTarget());
  EXPECT_EQ(stats.winStreak, 1);
  game->start();
  game->leave();
  EXPECT_EQ(stats.winStreak, 0);
  EXPECT_EQ(stats.gamesPlayed, 2);
}

// Counts by itself who takes the tricks, and keeps what achievements look at.
struct Score : game::ICommandHandler<game::TrickFinishCommand>, game::ICommandHandler<game::RoundFinishedCommand> {
  explicit Score(const game::Game& itsGame) : game(itsGame) {}
  void OnCommand(const game::TrickFinishCommand& trick) override { ++tricks.at(trick.winnerPlay.seat); }
  void OnCommand(const game::RoundFinishedCommand& command) override { record = GameRecord(game, command.gameResult); }
  const game::Game& game;
  // Indexed by seat and never set back, so it equals the tricks of a round only while a single
  // round is played.
  std::array<std::int32_t, 4> tricks{};
  GameRecord record;
};

// Decides for all four seats.
void PlayRound(game::Game& game, std::array<std::int32_t, 4> bids) {
  auto& core = CoreOf(game);
  // Asked anew each time, because the turn moves on with the bids and cards.
  auto turn = [&] { return core.GetCurrentRound()->Turn(); };
  while (!core.IsAuctionFinished())
    game.actions.Execute<game::BidAction>(turn(), game::BidInput{game::Bid(bids.at(turn()))});
  // The first allowed card will do: the tests don't fix in advance who takes which trick.
  while (!core.IsRoundFinished(*core.GetCurrentRound()))
    game.actions.Execute<game::PlayAction>(turn(), game::PlayInput{core.AvailableCards(turn()).front()});
}

TEST_F(WholeGameTest, ARoundCountsAsItWasPlayed) {
  game::testing::WaitingSeats seats;
  testing::Player player(remote_, seats);
  auto game = player.app.CreateGame(7);
  Score score(*game);
  game->Register(score);
  game->start();
  // Seats 0 and 2 play against 1 and 3. South bids nil beside a 4 and West bids nil beside a 3, so
  // each side has one nil and the contracts are 4 and 3.
  PlayRound(*game, {0, 0, 4, 3});

  auto& [south, west, north, east] = score.tricks;
  auto& stats = player.statistics.TargetToStatsMedium().at(game::GameConfig(game->config).ScoreTarget());
  EXPECT_EQ(stats.roundsCompleted, 1);
  EXPECT_EQ(stats.numberOfNilBids, 1);
  // The expected values come from the tricks that Score counted, so they hold whether a nil bid
  // succeeds or not.
  EXPECT_EQ(stats.numberOfSuccessNilBids, south == 0);
  EXPECT_EQ(stats.numberOfOpponentNilBids, 1);
  EXPECT_EQ(stats.numberOfOpponentNilBusted, west > 0);
  // The nil bidder's tricks help the team: South with 1 and North with 3 would meet the bid of 4.
  EXPECT_EQ(stats.totalTeamBidMet, south + north >= 4);
  EXPECT_EQ(stats.totalScore, score.record.ourTotal);

  auto& round = score.record.rounds.at(0);
  auto is = [](const Contracted& contract, int bid, int tricks) {
    return contract.bid == bid && contract.tricks == tricks;
  };
  EXPECT_TRUE(is(round.player, 0, south) && is(round.partner, 4, north));
  EXPECT_TRUE(is(round.we, 4, south + north) && is(round.they, 3, west + east));
  // After a single round the totals must differ by as much as the round's own scores.
  EXPECT_EQ(round.ourScore - round.theirScore, score.record.ourTotal - score.record.theirTotal);
}

TEST_F(WholeGameTest, AGameKilledOnARoundsResultStartsTheNextRoundForAchievements) {
  game::testing::WaitingSeats seats;
  testing::Player player(remote_, seats);
  auto game = player.app.CreateGame(7);
  game->start();
  // Returns as soon as the round is finished, so the save is taken before the next one begins.
  PlayRound(*game, {3, 3, 3, 3});
  testing::Player resumed(remote_, seats, player.app.save.Data());
  const auto& cards = dynamic_cast<StreakAchievement&>(*resumed.achievements.Find("plays_all_13_cards"));
  // The 13 was read from the save. Only the start of the resumed game sets it back.
  EXPECT_EQ(cards.Value(), 13);
  resumed.app.Factory().ResumeNormal()->start();
  EXPECT_EQ(cards.Value(), 0);
}

// Keeps the save of every frame, as a disk would have it.
struct Disk {
  explicit Disk(const Texts& itsTexts) : texts(itsTexts) { Write(); }
  void Write() {
    // Must be a copy, since the texts go on changing while the game is played.
    frames.push_back(texts);
    // Each call posts the next one. Once isRunning is gone the posted call does nothing, and so
    // doesn't touch a Disk that may no longer exist.
    base::Context::Current().Post([this, running = std::weak_ptr(isRunning)] {
      if (!running.expired()) Write();
    });
  }
  const Texts& texts;
  std::vector<Texts> frames;
  std::shared_ptr<bool> isRunning = std::make_shared<bool>(true);
};

TEST_F(WholeGameTest, WhoeverIsKilledFindsEachRewardOnce) {
  auto seed = WinningSeed();
  testing::Player player(remote_, company_);
  auto game = player.app.CreateGame(seed);
  Disk disk(*player.app.save.Data());
  player.app.Play(*game);
  // Ends the recording before other players run in the same context.
  disk.isRunning.reset();
  auto& finished = *player.app.save.Data();
  // Without a rewarded win and enough frames the loop below would prove little, so the test stops
  // here if either is lacking.
  ASSERT_EQ(player.inventory.QuantityOf("xp"), 150);
  ASSERT_GT(disk.frames.size(), 100);

  for (std::size_t frame = 1; frame < disk.frames.size(); frame += frame + 8 < disk.frames.size() ? 37 : 1) {
    // Gets its own copy of the frame, because playing on changes the save.
    testing::Player killed(remote_, company_, std::make_shared<Texts>(disk.frames[frame]));
    // Without a config there is no game to resume, and the save must already equal the finished
    // one.
    if (killed.app.save.ContainsKey("config")) killed.app.Play(*killed.app.Factory().ResumeNormal());
    // Comparing the whole save finds a reward given twice as well as one that was lost.
    EXPECT_EQ(*killed.app.save.Data(), finished) << "killed in frame " << frame << " of " << disk.frames.size();
  }
}

}  // namespace
}  // namespace meta
