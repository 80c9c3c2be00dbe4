/*
 * Checks that a game can be taken up again from its saved texts. A scripted company answers for
 * all four seats and logs what it is shown, so that a game played straight through can be compared
 * line by line with one whose app is rebuilt between actions. Each app works on a map of texts,
 * and a copy of that map is all that a new app receives. Further tests damage, remove or leave
 * behind single texts and check what is resumed, refused or cleared, and the last one fixes the
 * exact form of the texts.
 */
#include <gtest/gtest.h>

#include "base/testing/context_test.h"
#include "game/app/debug_game_factory.h"
#include "game/app/game_config.h"
#include "game/app/headless_app.h"
#include "game/flow/bid_tutorial.h"
#include "game/flow/view_commands.h"
#include "game/persistence/data_strings.h"
#include "game/persistence/game_saver.h"
#include "game/rules/core_add_on.h"
#include "game/testing/waiting_seats.h"

namespace game {
namespace {

using Texts = DictionarySave::Texts;

// The deal that a changed hand gets. The company also compares the round's seed with it to see
// that the change has been made.
constexpr std::int32_t changedHandSeed = 20001;

class ReplayRoundStandIn : public IFeature {
 public:
  void Register(const Config&, Game& game) override { game.Register(std::make_shared<ReplayRoundAction>(game)); }
};

class ChangeHandStandIn : public IFeature, public IChangeHandDecks {
 public:
  void Register(const Config&, Game& game) override { game.Register(std::make_shared<ChangeHandAction>(game, *this)); }
  DeckCreationParams GenerateDeck(std::int32_t) override { return SeedDeckCreator::CreateDeck(changedHandSeed); }
};

// Marks the game as the power-up does.
class PlayedCardsStandIn : public IFeature, public IActionHandler<PlayedCardsActionResult> {
 public:
  void Register(const Config&, Game& game) override {
    game_ = &game;
    game.Register(std::make_shared<PlayedCardsAction>(game));
    game.actions.RegisterHandler<PlayedCardsAction>(*this);
  }
  // The flag goes into the game's model, where the company reads it: it adds " seen" to the log
  // and keeps the cards from being looked at twice.
  void Handle(const PlayedCardsActionResult&) override { GameModel(*game_->model).SetPlayedCardsUsed(true); }

 private:
  Game* game_ = nullptr;
};

struct PowerUpServices : testing::WaitingSeats {
  FeatureSwitches Switches() const override { return {.replayRound = true, .playedCards = true, .changeHand = true}; }
};

// Decides for all four seats, by nothing but what lies on the table, and writes the game down. One decision at a time.
class Company : public ICommandHandler<BidStartCommand>,
                public ICommandHandler<BidCommand>,
                public ICommandHandler<PlayStartCommand>,
                public ICommandHandler<PlayCommand>,
                public ICommandHandler<TrickFinishCommand>,
                public ICommandHandler<TramCommand>,
                public ICommandHandler<RoundFinishedCommand>,
                public ICommandHandler<GameFinishedCommand> {
 public:
  void SitDown(std::shared_ptr<Game> game) {
    game_ = std::move(game);
    // The company registers before the game starts, or it would miss the commands that the start
    // sends out.
    game_->Register(*this);
    game_->start();
  }
  // One action, run to its end.
  void Act() {
    // A copy is run because the action brings new commands, whose handlers assign action_ while
    // the old one is still running.
    auto action = action_;
    action();
  }
  // Only a running app can offer to replay a round.
  bool CanBeKilled() const { return !wantsReplay_; }
  bool IsOver() const { return isOver_; }

  std::vector<std::string> log;

  void OnCommand(const BidStartCommand& command) override {
    auto round = CurrentRound();
    auto seat = command.controller->Seat();
    Write("bid? " + std::to_string(seat) + " " + std::to_string(command.teamBid.Value()) +
          (command.isRoundReplay ? " again" : "") + TaughtAt(seat));
    action_ = [this, round, seat, &controller = *command.controller] {
      // The current round is counted too, so 2 means the second round.
      auto number = GameModel(*game_->model).Rounds()->size();
      bool changes = GameConfig(game_->config).IsOn(GameConfig::ChangeHandKey) && seat == 0 && number == 2;
      // Once the hand is changed the round has the new seed, so a later run of this action goes on
      // to the bid.
      if (changes && round->Seed() != changedHandSeed)
        controller.Send<ChangeHandAction>(ChangeHandInput{});
      else if (seat == 0 && round->SelectedBid() == 1)
        controller.Send<SelectBidAction>(SelectBidInput{4});
      else
        controller.Send<BidAction>(
            BidInput{seat == 0 && number == 3 ? Bid(0, true) : Bid(seat ? 3 : round->SelectedBid())});
    };
  }
  void OnCommand(const BidCommand& command) override { Write("bid " + ToDataString(command.actionResult.contract)); }
  void OnCommand(const PlayStartCommand& command) override {
    auto& cards = command.availableCards;
    auto seat = command.controller->Seat();
    GameModel model(*game_->model);
    Write("play? " + std::to_string(seat) + " " + ToDataString(cards) + (model.PlayedCardsUsed() ? " seen" : ""));
    ASSERT_FALSE(cards.empty());
    // Seat 0 looks at the played cards once, when the round's list has reached five tricks.
    bool looks = GameConfig(game_->config).PlayedCardsPowerupEnabled() && seat == 0 &&
                 CurrentRound()->Tricks()->size() == 5 && !model.PlayedCardsUsed();
    if (looks) {
      action_ = [this, &controller = *command.controller, command] {
        controller.Send<PlayedCardsAction>();
        // The same question is answered again after the look. With the flag now set, this logs the
        // line with " seen" and prepares the card as the next action.
        OnCommand(command);
      };
      return;
    }
    // The card depends on nothing but the table, so a resumed game picks the same one. With five
    // tricks and three cards to choose from, 35 % 3 = 2 gives the third card.
    action_ = [card = cards[CurrentRound()->Tricks()->size() * 7 % cards.size()],
               isSure = seat == 0 && command.autoCompleteAvailable, &controller = *command.controller] {
      // If the rest of the tricks is sure, seat 0 claims them first; a refused claim falls back to
      // playing the card.
      if (!isSure || !controller.Send<TramAction>(TramInput{})) controller.Send<PlayAction>(PlayInput{card});
    };
  }
  void OnCommand(const PlayCommand& command) override {
    Write(ToDataString(command.actionResult.play) + " under " + ToDataString(command.takingPlay) +
          (command.spadesBroken ? " breaks spades" : ""));
  }
  void OnCommand(const TrickFinishCommand& command) override {
    // The two digits at the end count the contracts completed and the nils broken by this trick,
    // so "10" means one contract and no nil.
    Write("trick to " + ToDataString(command.winnerPlay) + (command.lastTrickOfTurn ? ", the last" : "") + " " +
          std::to_string(command.scoreResult.teamCompletedContracts.size()) +
          std::to_string(command.scoreResult.playerBustedNils.size()));
  }
  void OnCommand(const TramCommand& command) override { Write("the rest to " + std::to_string(command.seat)); }
  void OnCommand(const RoundFinishedCommand& command) override {
    std::string scores = "round";
    for (auto& total : *command.gameResult.TotalScoreResults())
      scores += " " + std::to_string(total.score) + "/" + std::to_string(total.bags);
    Write(scores);
    // A replay is wanted after the first round, unless that round is itself a replay. Until it has
    // been asked for, CanBeKilled is false.
    wantsReplay_ = GameModel(*game_->model).Rounds()->size() == 1 && !CurrentRound()->IsReplay();
    action_ = [this, &person = *game_->input.GetController(0)] {
      // The wish is cleared before sending, so the replay is asked for once even if it is refused.
      // After that a new round is tried, and if there is none, the game is finished.
      bool replays = std::exchange(wantsReplay_, false) && person.Send<ReplayRoundAction>();
      if (!replays && !person.Send<NewRoundAction>()) person.Send<FinishAction>();
    };
  }
  void OnCommand(const GameFinishedCommand& command) override {
    Write("won by " + std::to_string(command.gameResult.Winner()));
    isOver_ = true;
  }

 private:
  std::shared_ptr<Round> CurrentRound() const { return GameModel(*game_->model).Rounds()->back(); }
  std::string TaughtAt(std::int32_t seat) const {
    auto* tutorial = game_->rules.GetAddOn<BidTutorialAddOn>();
    if (seat != 0 || !tutorial || !tutorial->ShouldShow()) return "";
    return " learn " + std::to_string(tutorial->GetRecommendedBid().Value());
  }
  // A resumed game asks its question again.
  void Write(std::string line) {
    // Real repeats are dropped as well, but in both kinds of run alike, so the logs stay
    // comparable.
    if (log.empty() || log.back() != line) log.push_back(std::move(line));
  }

  std::shared_ptr<Game> game_;
  std::function<void()> action_;
  bool wantsReplay_ = false;
  bool isOver_ = false;
};

class ResumeTest : public base::testing::ContextTest {
 protected:
  struct App : HeadlessApp {
    explicit App(std::shared_ptr<Texts> texts = std::make_shared<Texts>()) : HeadlessApp(services_, std::move(texts)) {
      Factory().SetFeature(FeaturePlace::ReplayRound, [] { return std::make_shared<ReplayRoundStandIn>(); });
      Factory().SetFeature(FeaturePlace::ChangeHand, [] { return std::make_shared<ChangeHandStandIn>(); });
      Factory().SetFeature(FeaturePlace::PlayedCards, [] { return std::make_shared<PlayedCardsStandIn>(); });
    }

    // It is static because the base class receives it before any member of App itself would exist.
    inline static PowerUpServices services_;
  };

  static std::shared_ptr<Texts> CopyOf(const Texts& texts) { return std::make_shared<Texts>(texts); }

  using Begin = std::function<std::shared_ptr<Game>(GameFactory&)>;
  static Begin NewGame(std::int32_t seed) {
    return [seed](GameFactory& factory) {
      auto config = factory.CreateConfig("App_Start");
      config->Set(GameConfig::SeedKey, seed);
      return factory.CreateNormal(config);
    };
  }
  static std::shared_ptr<Game> BidTutorial(GameFactory& factory) {
    auto config = factory.CreateBidOnboardingConfig("App_Start");
    config->Set(GameConfig::SeedKey, 7);
    return factory.CreateNormal(config);
  }

  // Plays a game to its end. With a restart, the app is killed after every single action.
  static std::vector<std::string> PlayGame(const Begin& begin, const Texts& settings, bool restarts) {
    auto app = std::make_unique<App>(CopyOf(settings));
    auto players = std::make_unique<Company>();
    players->SitDown(begin(app->Factory()));
    while (!players->IsOver()) {
      players->Act();
      if (!restarts || players->IsOver() || !players->CanBeKilled()) continue;
      auto log = std::move(players->log);
      // Nothing but the saved texts and the log cross over to the new app and company. Whatever
      // the game knows but does not save would therefore show up as a difference between the logs.
      app = std::make_unique<App>(CopyOf(*app->save.Data()));
      players = std::make_unique<Company>();
      players->log = std::move(log);
      players->SitDown(app->Factory().ResumeNormal());
    }
    // A finished game has to take its rounds and its configuration out of the save, while settings
    // may stay.
    for (auto& [key, text] : *app->save.Data()) EXPECT_FALSE(key.starts_with("game_round") || key == "config") << key;
    return players->log;
  }
};

TEST_F(ResumeTest, AGameKilledAfterEveryActionGoesOnAsIfNothingHadHappened) {
  App preparing(CopyOf({{"seed_bank_index", "20"}, {"setting_mercy_rule", "true"}}));
  // This save comes from the debug factory and is the one case that begins by resuming instead of
  // creating a game.
  const Texts allSpades = *DebugGameFactory::AsSave(*DebugGameFactory(preparing.Factory()).FromTRAM()).Data();
  struct {
    Begin begin;
    Texts settings;
    const char* mustHappen;
  } kinds[] = {
      {NewGame(4), {{"seed_bank_index", "20"}, {"setting_blind_nil", "true"}}, "bid s:-0"},
      {NewGame(8), {{"seed_bank_index", "18"}}, ""},  // the chosen deals of the first rounds end with the second
      {NewGame(4),
       {{"seed_bank_index", "20"}, {"setting_sandbag_penalty", "true"}, {"setting_mercy_rule", "true"}},
       ""},
      {NewGame(7), {{"seed_bank_index", "20"}, {"setting_score_target", "500"}}, ""},
      {BidTutorial, {{"seed_bank_index", "20"}}, " learn 3"},
      {[](GameFactory& factory) { return factory.ResumeNormal(); }, allSpades, "the rest to 0"}};
  for (auto& [begin, settings, mustHappen] : kinds) {
    auto whole = PlayGame(begin, settings, false);
    auto restarted = PlayGame(begin, settings, true);
    // The length guards against two runs that agree because both ended early.
    ASSERT_GT(whole.size(), 300);
    EXPECT_EQ(whole, restarted);
    // This shows that the case reached what it is there for, such as the recommended bid in "
    // learn 3".
    EXPECT_TRUE(std::ranges::any_of(whole, [&](auto& line) { return line.find(mustHappen) != line.npos; }))
        << mustHappen;
  }
}

TEST_F(ResumeTest, ADamagedSaveGivesASoundGameOrANewOne) {
  App app;
  Company players;
  players.SitDown(app.CreateGame(5));
  // One saved card with its quotes, like "s:2H", takes 6 characters and two take 11, so 9 or more
  // means that at least two cards lie in the trick.
  while (!app.save.ContainsKey("game_round_2_trick_9") || app.save.Get<std::string>("game_round_2_trick_9").size() < 9)
    players.Act();

  auto resume = [](App& damaged) {
    try {
      return damaged.Factory().ResumeNormal();
    } catch (const std::exception& error) {
      base::Context::Current().Log().Error(error.what());
      // A save that cannot be read leads to a new game, whose source names the reason. The test
      // tells the two outcomes apart by it.
      return damaged.Factory().CreateNormal(damaged.Factory().CreateConfig("failed_to_resume_game"));
    }
  };
  const Texts intact = *app.save.Data();
  for (auto& [key, text] : intact) {
    // The missing value stands for a key that is taken out. The others are broken JSON or JSON of
    // the wrong kind, followed by texts of the right form with wrong content, such as one seat
    // playing twice.
    std::vector<std::optional<std::string>> damages{std::nullopt, "", "{", "null", "-1", "[]", "{}", "\"\"", "\"x\""};
    for (auto rubbish : {"\"s:2H,w:KH\"", "\"s:2H,s:3H\"", "\"n:-\"", "\"e:99999999999\"", "\"e:3\""})
      damages.emplace_back(rubbish);
    damages.emplace_back(text.substr(0, text.size() / 2));
    // The end is cut but the last character put back, so that quotes stay closed. From
    // "s:2H,w:KH", a cut of 2 leaves "s:2H,w:K" and a cut of 6 leaves "s:2H", a whole card less.
    for (std::size_t cut : {2, 3, 5, 6})
      if (text.size() > cut) damages.emplace_back(text.substr(0, text.size() - cut) + text.back());

    for (auto& damage : damages) {
      SCOPED_TRACE(key + " = " + damage.value_or("(missing)"));
      auto texts = CopyOf(intact);
      // The key is erased first because emplace would leave an existing text as it is.
      texts->erase(key);
      if (damage) texts->emplace(key, *damage);
      // The log is emptied so that the errors counted below belong to this damage alone.
      GetContext().Log().Clear();
      // This app shares the map instead of copying it, so what the game saves from here on is in
      // texts when it is resumed again below.
      App damaged(texts);
      auto game = resume(damaged);
      bool isNew = game->config->Get<std::string>(GameConfig::SourceKey) == "failed_to_resume_game";
      // Giving up the old game is allowed, but not silently.
      EXPECT_TRUE(!isNew || GetContext().Log().Count(base::ConsoleLevel::Error) > 0);

      Company heirs;
      heirs.SitDown(game);
      for (int i = 0; i < 25 && !heirs.IsOver(); ++i) heirs.Act();
      if (heirs.IsOver()) continue;
      // What was made of a damaged save has to be playable and must lead to a save that can be
      // taken up once more.
      App again(CopyOf(*texts));
      Company later;
      later.SitDown(resume(again));
      if (!later.IsOver()) later.Act();
    }
  }
}

TEST_F(ResumeTest, AGameDoesNotGoOnWithoutABidOrACardInTheMiddle) {
  for (const auto key : {"game_round_1_auction", "game_round_1_trick_2"}) {
    App app;
    Company players;
    players.SitDown(app.CreateGame(5));
    const auto acted = [&] { return app.save.Get<std::string>(key); };
    while (std::ranges::count(acted(), ',') < 2) players.Act();
    ASSERT_NO_THROW(app.Factory().ResumeNormal());
    const auto text = acted();
    // Two commas mean three entries, of which the middle one is cut out: "s:3,w:0,n:2" becomes
    // "s:3,n:2". Each entry still reads well, so the gap shows just in the order of the seats.
    app.save.Set(key, text.substr(0, text.find(',')) + text.substr(text.rfind(',')));
    EXPECT_THROW(app.Factory().ResumeNormal(), std::invalid_argument) << key;
  }
}

// A game that was left without its end, or that could not be read, leaves its texts behind.
TEST_F(ResumeTest, NothingOfAnOldGameGetsIntoTheNext) {
  App app;
  {
    Company players;
    players.SitDown(app.CreateGame(5));
    while (!app.save.ContainsKey("game_round_4_trick_9")) players.Act();
  }
  app.save.Set("played_cards_used", true);
  // With the first round gone and later ones still there, clearing cannot rely on counting up from
  // round 1 until a key is missing.
  app.save.Remove("game_round_1");  // as a reader of older saves may find them

  Company players;
  players.SitDown(app.CreateGame(6));
  EXPECT_FALSE(app.save.ContainsKey("game_round_2"));
  EXPECT_FALSE(app.save.ContainsKey("game_round_1_trick_1"));
  EXPECT_FALSE(app.save.ContainsKey("played_cards_used"));
  // The new game has one round and no trick yet, so anything more would come from the old game.
  auto resumed = app.Factory().ResumeNormal();
  EXPECT_EQ(GameModel(*resumed->model).Rounds()->size(), 1);
  EXPECT_TRUE(GameModel(*resumed->model).Rounds()->front()->Tricks()->empty());
}

TEST_F(ResumeTest, WithoutARoundThereIsNoSavedGame) {
  App app;
  app.CreateGame(5)->start();
  // The round can be parsed but says nothing. Here ResumeNormal itself reports the failure and
  // returns a new game instead of throwing.
  app.save.Set("game_round_1", "{}");
  auto game = app.Factory().ResumeNormal();
  EXPECT_TRUE(GetContext().Log().Contains("Can't resume game!"));
  EXPECT_EQ(game->config->Get<std::string>(GameConfig::SourceKey), "failed_to_resume_game");
}

TEST_F(ResumeTest, TextsKeepTheirForm) {
  App app;
  Company players;
  players.SitDown(app.CreateGame(5));
  while (!app.save.ContainsKey("game_round_1_trick_2")) players.Act();
  auto& texts = *app.save.Data();
  // The round is copied because the resumed game is a temporary that ends with this statement.
  auto round = *GameModel(*app.Factory().ResumeNormal()->model).Rounds()->front();
  EXPECT_EQ(texts["game_round_1"], R"({"seed":")" + std::to_string(round.Seed()) + R"(","dealer":")" +
                                       Players::SeatLetter(round.Dealer()) + "\"}");
  // The trick has begun but holds no card yet, and is saved as a quoted text with nothing in it.
  EXPECT_EQ(texts["game_round_1_trick_2"], "\"\"");
  EXPECT_EQ(texts["game_round_1_selected_bid"], "4");
  // The key has no underscore after the round's number, and has to be spelled this way to be
  // found.
  EXPECT_EQ(texts["game_round_1played_cards_used"], "false");

  EXPECT_EQ(ToDataString(AuctionFromDataString("s:3,w:0,n:-0,e:2")), "s:3,w:0,n:-0,e:2");
  // The minus sign marks a blind bid. It has to be read from the text, as -0 and 0 are the same
  // number.
  EXPECT_TRUE(ContractFromDataString("n:-0").bid.IsBlind());
  EXPECT_FALSE(ContractFromDataString("n:0").bid.IsBlind());
  EXPECT_EQ(ToAnalyzingString(TrickFromDataString("w:QS,n:AH")), "West:Q♠, North:A♥");
  // These lack the colon, the number, a readable number and the seat, in that order.
  for (auto text : {"n4", "n:", "n:x", ":4"}) EXPECT_ANY_THROW(ContractFromDataString(text)) << text;
  for (auto text : {"w:Q", "QS", ":QS"}) EXPECT_ANY_THROW(TrickFromDataString(text)) << text;
}

}  // namespace
}  // namespace game
