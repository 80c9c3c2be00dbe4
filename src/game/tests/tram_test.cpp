/*
 * Checks when a player is offered to take the rest of a hand at once, and that such an offer holds
 * against random play. A test describes what is left of a round as a Position; Ask() makes a Round
 * of it, puts that into the game's model and returns the tricks the feature would play out.
 * Legal() and Take() move a Position on card by card, by the rules of the core add-on. The fixture
 * is new for each test, so changed settings don't reach the next.
 */
#include <gtest/gtest.h>

#include "base/testing/context_test.h"
#include "game/app/game_config.h"
#include "game/app/save_data_source.h"
#include "game/app/tram_manager.h"
#include "game/flow/tram_feature.h"
#include "game/kernel/save.h"
#include "game/persistence/data_strings.h"
#include "game/rules/core_add_on.h"
#include "game/testing/played_rounds.h"
#include "game/utils.h"

namespace game {
namespace {

// What is left of a round in mid-play. hands is indexed by seat, and cards on the table have
// already left the hands.
struct Position {
  std::vector<Hand> hands;
  std::int32_t turn = 0;
  Trick table;
  bool spadesBroken = false;
  testing::Bids bids{Bid(3), Bid(3), Bid(3), Bid(3)};
};

Position PositionOf(std::array<std::string_view, 4> hands) {
  Position position;
  for (auto seat : Players::Seats) position.hands.push_back({seat, CardsFromDataString(hands.at(seat))});
  return position;
}

class TramTest : public base::testing::ContextTest {
 protected:
  TramTest() {
    game_->rules.Register(std::make_shared<CoreAddOn>(*game_));
    game_->Register(Config(), tram_);
  }

  const ISpadesCoreAddOn& Core() const { return CoreOf(*game_); }

  std::optional<std::vector<Trick>> Ask(const Position& position, std::int32_t seat) {
    auto round = std::make_shared<Round>(Deck::CreateUspcc(), position.hands, 3, position.turn);
    round->SetAuction({});
    for (auto bidder : Players::Seats) round->Auction()->Add({bidder, position.bids.at(bidder)});
    // The round gets no flag for broken spades; an earlier trick with the 2S in it says so
    // instead. The table goes in last, even when empty, as the trick in play.
    if (position.spadesBroken) round->Tricks()->push_back(testing::TrickOf(0, "AH2S2H3H"));
    round->Tricks()->push_back(position.table);
    GameModel(*game_->model).SetRounds({round});
    return tram_->TryGetAutoComplete(seat);
  }
  auto Ask(const Position& position) { return Ask(position, position.turn); }

  std::vector<Card> Legal(const Position& position, const Trick& trick, std::int32_t seat) const {
    return Core().AvailableCards(trick, &position.hands.at(seat), position.spadesBroken);
  }
  // Fails unless the hand holds the card exactly once. A spade counts as broken from here on, so
  // Legal() is asked before this.
  static void Take(Position& position, const Play& play) {
    ASSERT_EQ(std::erase(position.hands.at(play.seat).cards, play.card), 1);
    position.spadesBroken |= play.card.suit == Suit::Spades;
  }

  DictionarySave save_;
  Settings settings_{save_};
  std::shared_ptr<Config> config_ = std::make_shared<Config>();
  std::shared_ptr<Game> game_ = std::make_shared<Game>(config_);
  std::shared_ptr<TramFeature> tram_ = std::make_shared<TramFeature>(settings_);
};

// 0 stands for no offer, even where the seat can't lose: the lone AS and the six top spades are
// both refused. In the case of the weak card, AC draws the KC, but North keeps KH or QH, and
// either beats the JH.
TEST_F(TramTest, OnlyACertainHandIsOffered) {
  struct {
    const char* what;
    std::array<std::string_view, 4> hands;
    bool spadesBroken;
    std::size_t tricks;  // none: refused
  } cases[] = {
      {"the highest spades", {"ASKSQS", "2H3H4H", "2C3C4C", "2D3D4D"}, true, 3},
      {"one card", {"AS", "2H", "2C", "2D"}, true, 0},
      {"six cards", {"ASKSQSJSTS9S", "2H3H4H5H6H7H", "2C3C4C5C6C7C", "2D3D4D5D6D7D"}, true, 0},
      {"a king behind the ace", {"AH2H3H", "KH2C3C", "4C5C6C", "2D3D4D"}, true, 0},
      {"a trump behind the aces", {"AHAC", "2S3D", "4C5H", "2D4D"}, true, 0},
      {"a weak card in the suit that isn't led", {"ACJH", "4DKC", "KHQH", "6D4C"}, true, 0},
      {"aces that all must follow", {"AHAC", "2H3C", "4C5H", "6H6C"}, false, 2},
      {"more cards than the others have left", {"ASKSQS", "2H3H", "2C3C", "2D3D"}, true, 0},
  };
  for (auto& [what, hands, spadesBroken, tricks] : cases) {
    auto position = PositionOf(hands);
    position.spadesBroken = spadesBroken;
    auto playOut = Ask(position);
    EXPECT_EQ(playOut ? playOut->size() : 0, tricks) << what;
  }
}

TEST_F(TramTest, NoOfferWithNilsOrBagsOrOutOfTurn) {
  auto position = PositionOf({"ASKSQS", "2H3H4H", "2C3C4C", "2D3D4D"});
  position.spadesBroken = true;
  EXPECT_FALSE(Ask(position, 1));
  position.bids[2] = Bid(0, true);
  EXPECT_FALSE(Ask(position));
  // The same hands are offered now, so it was the bid that stood in the way. The penalty comes
  // last because config_ keeps it.
  position.bids[2] = Bid(1);
  EXPECT_TRUE(Ask(position));
  config_->Set(GameConfig::SanbagPenaltyKey, true);
  EXPECT_FALSE(Ask(position));
}

TEST_F(TramTest, TheTableStaysAsItLies) {
  // North has led 4H and East has thrown 9D. The play-out must begin with both as they lie; AH
  // then takes the trick, and South leads 5S to the second.
  auto position = PositionOf({"AH5S", "2H3H", "2C", "3D"});
  position.table = testing::TrickOf(2, "4H9D");
  auto playOut = Ask(position);
  ASSERT_TRUE(playOut);
  EXPECT_EQ(ToDataString(playOut->at(0)), "n:4H,e:9D,s:AH,w:2H");
  EXPECT_EQ(ToDataString(playOut->at(1)), "s:5S,w:3H,n:2C,e:3D");
}

// Whatever the others do, the seat that was offered the rest takes it; and what is shown is a legal game.
TEST_F(TramTest, EveryOfferHolds) {
  constexpr int mostOffers = 2000, tries = 5;
  base::SeededRandom random(5);
  auto pick = [&](const std::vector<Card>& cards) { return cards.at(random.Next(0, static_cast<int>(cards.size()))); };
  // Deals without an offer don't count, so this runs until 2000 offers have been tried.
  for (int offers = 0; offers < mostOffers;) {
    // Somebody gets the better cards of a few.
    Position dealt{.hands = {{0, {}}, {1, {}}, {2, {}}, {3, {}}},
                   .turn = random.Next(0, 4),
                   .table = {},
                   .spadesBroken = random.Next(0, 2) == 1};
    auto size = random.Next(2, 6);
    auto deck = Deck::CreateUspcc().cards;
    Utils::Shuffle(deck, random);
    deck.resize(size * 4);
    std::ranges::sort(deck, [&](Card a, Card b) { return Core().RankComparer().Compare(a.rank, b.rank) > 0; });
    // The deck is sorted from high to low, so the seat on turn gets the best cards. With size 3
    // and turn 2, cards 0 to 2 go to seat 2, 3 to 5 to seat 3, 6 to 8 to seat 0 and 9 to 11 to
    // seat 1.
    for (int i = 0; i < size * 4; ++i) dealt.hands.at((dealt.turn + i / size) % 4).cards.push_back(deck.at(i));
    // Next() leaves out its upper bound, so the offset is 1 to 4. With turn 0, an offset of 2 lets
    // seats 2 and 3 play first; 4 leaves the table empty.
    auto leader = (dealt.turn + random.Next(1, 5)) % 4;
    for (auto seat = leader; seat != dealt.turn; seat = Players::LeftHandSeat(seat)) {
      dealt.table.Add({seat, pick(Legal(dealt, dealt.table, seat))});
      Take(dealt, dealt.table.plays.back());
    }

    auto playOut = Ask(dealt);
    if (!playOut) continue;
    ++offers;
    ASSERT_EQ(playOut->size(), static_cast<std::size_t>(size));

    auto shown = dealt;
    for (auto& trick : *playOut) {
      // A copy grows card by card for the checks, while shown.table keeps its size: the loop after
      // them takes only the cards that weren't on the table before.
      Trick sofar = shown.table;
      for (auto i = sofar.plays.size(); i < 4; ++i) {
        auto& play = trick.plays.at(i);
        ASSERT_TRUE(std::ranges::count(Legal(shown, sofar, play.seat), play.card)) << ToDataString(trick);
        sofar.Add(play);
      }
      for (auto i = shown.table.plays.size(); i < 4; ++i) Take(shown, trick.plays.at(i));
      shown.table = {};
      ASSERT_EQ(Core().TakingPlay(&trick)->seat, dealt.turn) << ToDataString(trick);
    }

    // The seat on turn now sticks to its shown cards while the others play any legal card; losing
    // a single trick fails the test.
    for (int i = 0; i < tries; ++i) {
      auto played = dealt;
      for (auto& trick : *playOut) {
        auto seat = played.table.plays.empty() ? dealt.turn : Players::LeftHandSeat(played.table.plays.back().seat);
        for (; played.table.plays.size() < 4; seat = Players::LeftHandSeat(seat)) {
          auto card = seat == dealt.turn ? trick.GetPlay(seat)->card : pick(Legal(played, played.table, seat));
          played.table.Add({seat, card});
          Take(played, played.table.plays.back());
        }
        ASSERT_EQ(Core().TakingPlay(&played.table)->seat, dealt.turn) << ToDataString(played.table);
        played.table = {};
      }
    }
  }
}

TEST_F(TramTest, TheLogTellsOfEachTrickOnce) {
  struct InfoLogger : foundation::ILogger, foundation::ILogHandler {
    std::string text;
    void Log(std::string_view message) override { text += std::string(message) + "\n"; }
    ILogHandler* Error() override { return this; }
    ILogHandler* Warning() override { return this; }
    ILogHandler* Info() override { return this; }
    ILogHandler* Verbose() override { return nullptr; }
  } log;
  tram_ = std::make_shared<TramFeature>(settings_, &log);
  game_->Register(Config(), tram_);
  Ask(PositionOf({"AHAC", "2H3C", "4C5H", "6H6C"}));
  // Only the first trick is compared, up to the one-card hand, and a line logged twice would break
  // the match. The lowest cards are found with AC led, yet the final trick is led with AH.
  EXPECT_EQ(log.text.substr(0, log.text.find("[TRAM] Hand size: 1")), R"([TRAM] Hand size: 2
[TRAM] Seat:[South] Available cards: A♣, A♥, TurnCard: A♣, LowestCard: A♣
[TRAM] Seat:[West] Available cards: 3♣, TurnCard: 3♣, LowestCard: 3♣
[TRAM] Seat:[North] Available cards: 4♣, TurnCard: 4♣, LowestCard: 4♣
[TRAM] Seat:[East] Available cards: 6♣, TurnCard: 6♣, LowestCard: 6♣
[TRAM] Trick winner: South
[TRAM] Lowest Cards: [South A♣], [West 3♣], [North 4♣], [East 6♣]
[TRAM] Pre replace trick: South:A♣, West:3♣, North:4♣, East:6♣
[TRAM] Final Trick: South:A♥, West:2♥, North:5♥, East:6♥
)");
}

TEST_F(TramTest, ThePlayersChoiceCountsFromTheNextDealOn) {
  auto position = PositionOf({"ASKSQS", "2H3H4H", "2C3C4C", "2D3D4D"});
  position.spadesBroken = true;
  config_->Set(GameConfig::TramEnabledKey, true);
  // Puts the round into the model; the answer isn't used.
  Ask(position);
  settings_.SetTramEnabled(false);
  EXPECT_TRUE(tram_->CanAutocomplete(0));
  tram_->Handle(StartRoundActionResult{});
  EXPECT_FALSE(tram_->CanAutocomplete(0));
}

TEST_F(TramTest, TheTipIsShownOnceInALifetime) {
  SaveDataSource<TramConfig> remote("remote", save_);
  TramManager manager(remote, save_);
  manager.Init();
  EXPECT_TRUE(manager.ShouldShowFtue());
  EXPECT_FALSE(manager.SettingsEnabled());
  remote.Save({.enabled = true, .showToggle = true});
  EXPECT_TRUE(manager.SettingsEnabled());
  manager.MarkFtueAsShown();

  // A new manager on the same save stands for a later start, so the mark must come from the save.
  TramManager later(remote, save_);
  later.Init();
  EXPECT_FALSE(later.ShouldShowFtue());
  EXPECT_TRUE(later.Enabled());
}

}  // namespace
}  // namespace game
