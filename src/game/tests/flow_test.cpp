/*
 * Follows a game through its steps, from start to leaving, by the names a witness hears. The
 * fixture creates a game with a fixed seed, attaches the witness before starting it, and then
 * sends bids and cards through the controller of the seat whose turn it is. Taking the heard names
 * empties the list, so each comparison covers just the steps since the last one. Further tests
 * leave the game in the middle of a step, offer an autocomplete, swap the configuration and replay
 * a seed.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/testing/context_test.h"
#include "game/app/game_config.h"
#include "game/app/headless_app.h"
#include "game/flow/game_states.h"
#include "game/persistence/data_strings.h"
#include "game/testing/waiting_seats.h"
#include "game/testing/witness.h"

namespace game {
namespace {

using ::testing::ElementsAre;

class FlowTest : public base::testing::ContextTest {
 protected:
  // The witness has to be in place before the start, or the first commands would go unheard.
  // Features must be set before this call, because the game is put together here.
  void Start() {
    game_ = app_.CreateGame(7);
    witness_.emplace(*game_);
    game_->start();
  }
  const ISpadesCoreAddOn& Core() const { return CoreOf(*game_); }
  std::shared_ptr<Round> CurrentRound() const { return Core().GetCurrentRound(); }
  std::int32_t Turn() const { return CurrentRound()->Turn(); }
  // Looks the turn up afresh, so repeated calls move round the table as the game goes on.
  PlayerController& Seat() const { return *game_->input.GetController(Turn()); }
  void BidAll() {
    for (int i = 0; i < 4; ++i) ASSERT_TRUE(Seat().Send<BidAction>(BidInput{Bid(3)}));
  }
  // The first available card is a legal one, which is enough where the test is about steps and not
  // about play.
  void Play() { ASSERT_TRUE(Seat().Send<PlayAction>(PlayInput{Core().AvailableCards(Turn()).front()})); }

  testing::WaitingSeats services_;
  HeadlessApp app_{services_};
  std::shared_ptr<Game> game_;
  std::optional<testing::Witness> witness_;
};

TEST_F(FlowTest, EachStepIsToldInItsOrder) {
  Start();
  auto first = Players::LeftHandSeat(CurrentRound()->Dealer());
  EXPECT_EQ(Turn(), first);
  EXPECT_THAT(witness_->Take(), ElementsAre("StartGameCommand", "GameStartedEvent", "StartRoundCommand",
                                            "AuctionStartCommand", "BidStartCommand"));
  // Refused, because the auction is still on. The next list holds nothing but the bid's own steps,
  // so the refusal leaves no trace.
  EXPECT_FALSE(Seat().Send<PlayAction>(PlayInput{}));
  Seat().Send<BidAction>(BidInput{Bid(3)});
  EXPECT_THAT(witness_->Take(), ElementsAre("BidCommand", "BidStartCommand"));
  for (int i = 0; i < 3; ++i) Seat().Send<BidAction>(BidInput{Bid(3)});
  EXPECT_THAT(witness_->Take(),
              ElementsAre("BidCommand", "BidStartCommand", "BidCommand", "BidStartCommand", "BidCommand",
                          "AuctionFinishCommand", "TrickStartCommand", "TrickStateEnteredEvent", "PlayStartCommand"));
  // The seat that opened the auction also leads to the first trick.
  EXPECT_EQ(Turn(), first);

  Play();
  EXPECT_THAT(witness_->Take(), ElementsAre("PlayCommand", "TrickStateEnteredEvent", "PlayStartCommand"));
  for (int i = 0; i < 3; ++i) Play();
  auto trick = CurrentRound()->Tricks()->front();
  EXPECT_EQ(Turn(), Core().TakingPlay(&trick)->seat);
  witness_->Take();
  // One card, three and now 47 make 51, so that the steps of the 52nd can be seen by themselves.
  for (int i = 0; i < 47; ++i) Play();
  witness_->Take();
  Play();
  EXPECT_THAT(witness_->Take(),
              ElementsAre("PlayCommand", "TrickFinishCommand", "RoundFinishedCommand", "RoundFinishEvent"));
  // The round is over but the game is not won, so it cannot be finished, only carried on with a
  // new round.
  EXPECT_FALSE(Seat().Send<FinishAction>());
  EXPECT_TRUE(Seat().Send<NewRoundAction>());
  EXPECT_THAT(witness_->Take(), ElementsAre("StartRoundCommand", "AuctionStartCommand", "BidStartCommand"));
  // The deal has moved one seat to the left, and the opening bid with it.
  EXPECT_EQ(Turn(), Players::LeftHandSeat(first));

  game_->leave();
  EXPECT_THAT(witness_->Take(), ElementsAre("GameFinishEvent", "GameLeaveCommand"));
  // Leaving twice must be harmless: the second call adds nothing to what was heard.
  game_->leave();
  EXPECT_TRUE(witness_->heard.empty());
}

// Who hears of a step may end the game there and then, and let go of it.
TEST_F(FlowTest, AGameCanBeLeftFromInsideAnyStep) {
  std::vector<std::string> places;
  // Plays the same game again and again, leaving one step later each time, until the place reached
  // is the end of the round. The test for an empty list guards the look at its last entry in the
  // first pass.
  for (std::size_t step = 1; places.empty() || places.back() != "RoundFinishEvent"; ++step) {
    auto game = app_.CreateGame(7);
    std::weak_ptr<Game> left = game;
    witness_.emplace(*game);
    witness_->whenHeard = [&] {
      // Leaving is itself heard and calls this again, but the list is longer by then, so the body
      // runs once in a game.
      if (witness_->heard.size() != step) return;
      places.push_back(witness_->heard.back());
      game->leave();
      // Drops the test's own hold on the game while the step is still running, which also ends the
      // loop below.
      game.reset();
    };
    // A copy, because the game that owns the function may be destroyed during the call.
    auto start = game->start;
    start();
    while (game) {
      auto& core = CoreOf(*game);
      auto seat = game->input.GetController(core.GetCurrentRound()->Turn());
      if (!core.IsAuctionFinished())
        seat->Send<BidAction>(BidInput{Bid(3)});
      else
        seat->Send<PlayAction>(PlayInput{core.AvailableCards(seat->Seat()).front()});
    }
    // Leaving adds two entries, GameFinishEvent and GameLeaveCommand. Left at step 1, a game has
    // therefore been heard three times.
    ASSERT_EQ(witness_->heard.size(), step + 2) << "after " << places.back();
    EXPECT_EQ(witness_->heard.back(), "GameLeaveCommand");
    // An owner that still held the game, or a cycle of owners, would keep it alive here.
    EXPECT_TRUE(left.expired());
    // A game that was left must not be offered for resuming, so neither its rounds nor its
    // configuration may stay in the save.
    for (auto& [key, text] : *app_.save.Data()) EXPECT_FALSE(key.starts_with("game_round") || key == "config") << key;
  }
}

// A feature hears of a bid before the auction does.
TEST_F(FlowTest, AGameThatWasLeftSaysNothingMore) {
  struct Leaver : IActionHandler<BidActionResult> {
    explicit Leaver(Game& itsGame) : game(itsGame) { game.actions.RegisterHandler(*this); }
    void Handle(const BidActionResult&) override { game.leave(); }
    Game& game;
  };
  Start();
  Leaver leaver(*game_);
  witness_->Take();
  // The bid itself was accepted, hence true, but no BidCommand may follow once a handler has left
  // the game.
  EXPECT_TRUE(Seat().Send<BidAction>(BidInput{Bid(3)}));
  EXPECT_THAT(witness_->Take(), ElementsAre("GameFinishEvent", "GameLeaveCommand"));
}

// Stands in for the real feature and lets a test choose the answer. It claims to be able to
// complete the round, so a refusal comes from the empty play-out alone. It also has to register
// the action, or there would be nothing to send.
class Autocomplete : public IAutocomplete {
 public:
  void Register(const Config&, Game& game) override { game.Register(std::make_shared<TramAction>(game)); }
  bool CanAutocomplete(std::int32_t) override { return true; }
  std::optional<std::vector<Trick>> TryGetAutoComplete(std::int32_t) override { return playOut; }

  std::optional<std::vector<Trick>> playOut;
};

TEST_F(FlowTest, ARefusedAutocompleteChangesNothing) {
  auto autocomplete = std::make_shared<Autocomplete>();
  // Hands out the one shared object, so that the test can still change its answer after the game
  // is made.
  app_.Factory().SetFeature(FeaturePlace::Tram, [&] { return autocomplete; });
  Start();
  BidAll();
  Play();
  auto turn = Turn();
  auto texts = *app_.save.Data();
  witness_->Take();
  // True tells that the action was taken up, not that it had an effect; the checks below show that
  // turn and save are as before.
  EXPECT_TRUE(game_->input.GetController(0)->Send<TramAction>(TramInput{}));
  EXPECT_TRUE(witness_->heard.empty());
  EXPECT_EQ(Turn(), turn);
  EXPECT_EQ(*app_.save.Data(), texts);

  Trick trick = TrickFromDataString("s:AS,w:2S,n:3S,e:4S");
  // Thirteen tricks fill a round. Copies of one trick will do, since only the steps that follow
  // are compared.
  autocomplete->playOut = std::vector<Trick>(13, trick);
  EXPECT_TRUE(Seat().Send<TramAction>(TramInput{}));
  EXPECT_THAT(witness_->Take(), ElementsAre("TramCommand", "RoundFinishedCommand", "RoundFinishEvent"));
}

TEST_F(FlowTest, AChangedConfigurationTellsItsKeys) {
  Start();
  auto before = game_->config;
  // A copy, since changes made to the game's own object would leave no difference to report.
  auto changed = std::make_shared<Config>(*before);
  changed->Set("new", 1);
  changed->Set(GameConfig::TramEnabledKey, false);
  changed->Remove(GameConfig::XpKey);
  auto result = game_->actions.Execute<ConfigChangeAction>(ConfigChangeActionInput{changed});
  EXPECT_THAT(result->addedKeys, ElementsAre("new"));
  EXPECT_THAT(result->removedKeys, ElementsAre("xp"));
  // Added keys count as changed too, while removed ones are listed only as removed.
  EXPECT_THAT(result->changedKeys, ElementsAre("tram_enabled", "new"));
  EXPECT_EQ(game_->config, changed);
  // The same configuration once more differs in nothing.
  EXPECT_TRUE(game_->actions.Execute<ConfigChangeAction>(ConfigChangeActionInput{changed})->changedKeys.empty());
}

TEST_F(FlowTest, TheSameSeedGivesTheSameGame) {
  NoGameServices players;
  auto play = [&](std::int32_t seed) {
    // A new app for each game, so that nothing saved by one can influence the next.
    HeadlessApp app(players);
    auto result = app.Play(*app.CreateGame(seed));
    return std::pair(result.TotalScoreResults()->at(0).score, result.TotalScoreResults()->at(1).score);
  };
  EXPECT_EQ(play(3), play(3));
  EXPECT_NE(play(3), play(4));
}

}  // namespace
}  // namespace game
