/*
 * Checks card reasoning that is not tied to one game, using Spades bots and hands written as card
 * codes. BotFor sets the rules and Seats builds the players; the tests then ask about winning
 * cards, recorded plays, seating, void suits, plain trick-taking and sure winners. Tests share no
 * state, so one that needs a bot or players builds its own.
 */
#include "bots/library/card_player.h"

#include <gtest/gtest.h>

#include "bots/library/boss_man.h"
#include "bots/library/spades_bot.h"

namespace bots {
namespace {

SpadesBot BotFor(int players = 4, bool isPartnership = true, SpadesVariation variation = SpadesVariation::None) {
  SpadesOptions options;
  options.players = players;
  options.isPartnership = isPartnership;
  options.isTwoTeams = isPartnership;
  options.variation = variation;
  return SpadesBot(options, Suit::Spades);
}

// Seats are numbered from 0 in the order of the hands. The bid of 3 keeps players from looking
// like nils, which a bid of 0 would do.
std::vector<PlayerBase> Seats(std::initializer_list<std::string> hands) {
  std::vector<PlayerBase> players;
  for (const std::string& hand : hands) {
    PlayerBase& player = players.emplace_back();
    player.seat = static_cast<int>(players.size()) - 1;
    player.hand = hand;
    player.bid = 3;
  }
  return players;
}

std::vector<int> SeatsOf(const std::vector<const PlayerBase*>& players) {
  std::vector<int> seats;
  for (const PlayerBase* player : players) seats.push_back(player->seat);
  return seats;
}

TEST(CardPlayer, FindsTheWinningCard) {
  const SpadesBot bot = BotFor();
  // A low trump beats the ace of the suit led, the ace of a third suit wins nothing, the first of
  // two equal cards keeps the trick, and an empty trick gives -1.
  const std::pair<const char*, int> tricks[] = {{"2SAHKS", 2}, {"QHAH3S", 2}, {"QHADKH", 2}, {"QHAHAH", 1}, {"", -1}};
  for (const auto& [trick, winner] : tricks) EXPECT_EQ(bot.TrickHighCardIndex(Hand(trick)), winner) << trick;

  const SpadesBot jokers = BotFor(4, true, SpadesVariation::JokerJokerDeuceDeuce);
  EXPECT_EQ(jokers.TrickHighCardIndex(Hand("AS2S2DLJHJ")), 4);
  // In this variation 2D is a trump, so it takes a trick that the ace of diamonds leads.
  EXPECT_EQ(jokers.TrickHighCardIndex(Hand("AD3D2D")), 2);
  EXPECT_EQ(jokers.HighRankInSuit(Suit::Spades), 18);
  EXPECT_EQ(bot.HighRankInSuit(Suit::Joker), 14);
}

TEST(CardPlayer, KnowsWhichCardsCantBeBeatenOrToldApart) {
  const SpadesBot bot = BotFor();
  EXPECT_TRUE(bot.IsCardHigh(Card("AS"), {}));
  EXPECT_TRUE(bot.IsCardHigh(Card("KS"), Hand("AS")));
  EXPECT_FALSE(bot.IsCardHigh(Card("KS"), Hand("AHQS")));
  // With JH gone nothing lies between ten and queen, so either does the same work; JD fills no gap
  // in hearts.
  EXPECT_TRUE(bot.IsCardEffectivelyTheSame(Card("QH"), Card("TH"), Hand("JH")));
  EXPECT_FALSE(bot.IsCardEffectivelyTheSame(Card("QH"), Card("TH"), Hand("JD")));
  EXPECT_TRUE(bot.IsCardEffectivelyTheSame(Card("KH"), Card("QH"), {}));
  EXPECT_FALSE(bot.AreCardsEquivalent(Card("KH"), Card("QD"), {}));
  EXPECT_EQ(bot.SuitSort(Card("2H")), 3);
  // The qualified name calls the version in CardPlayer even if SpadesBot overrides it.
  EXPECT_EQ(bot.CardPlayer::SuitOrder(Suit::Hearts), 4);
}

TEST(CardPlayer, ReadsRecordedPlays) {
  // Each play is a seat digit and a card code. Lower case, the comma and space, and a last digit
  // without a card do no harm, so four plays come out.
  const auto plays = CardPlayer::GetCardsPlayedInOrder("0as1KS, 2QS3JS0");
  ASSERT_EQ(plays.size(), 4u);
  EXPECT_EQ(plays[0].card.ToString(), "AS");
  EXPECT_EQ(plays[3].seat, 3);
  const auto tricks = CardPlayer::GetCardsPlayedByTrick("0AS1KS2QS", 2);
  ASSERT_EQ(tricks.size(), 2u);
  EXPECT_EQ(tricks[1].size(), 1u);
}

TEST(Players, KnowTheirPlaces) {
  const auto four = Seats({"AS", "0U", "0U", "0U"});
  const auto six = Seats({"AS", "0U", "0U", "0U", "0U", "0U"});
  const SpadesBot partners = BotFor();
  const SpadesBot alone = BotFor(4, false);
  const PlayersCollectionBase table(partners, four);
  EXPECT_EQ(table.Lho(four[0]).seat, 1);
  EXPECT_EQ(table.Rho(four[0]).seat, 3);
  EXPECT_EQ(table.PartnerOf(four[0])->seat, 2);
  EXPECT_EQ(SeatsOf(table.Opponents(four[0])), (std::vector{1, 3}));
  EXPECT_EQ(PlayersCollectionBase(partners, six).PartnersSeatsOf(six[1]), (std::vector{3, 5}));
  EXPECT_EQ(PlayersCollectionBase(alone, four).PartnerOf(four[0]), nullptr);
  EXPECT_EQ(SeatsOf(PlayersCollectionBase(alone, four).Opponents(four[0])), (std::vector{1, 2, 3}));
  EXPECT_THROW(PlayersCollectionBase(partners, std::span(four).last(2)).Lho(four[2]), std::out_of_range);
}

TEST(Players, ShowWhichSuitsTheyLack) {
  auto players = Seats({"2C3C4C", "0U0U0U", "0U0U0U", "0U0U0U"});
  players[1].voidSuits = players[3].voidSuits = {Suit::Hearts};
  const SpadesBot bot = BotFor();
  const SpadesBot alone = BotFor(4, false);
  const PlayersCollectionBase table(bot, players);
  const PlayerBase& me = players[0];
  // Together with the three clubs in seat 0's hand these ten make up the suit. Once all are seen
  // nobody else can hold a club; with only nine seen, AC may still be with a neighbour.
  const Hand otherClubs("5C6C7C8C9CTCJCQCKCAC");
  EXPECT_TRUE(table.TargetIsVoidInSuit(me, me, Suit::Hearts, {}));
  EXPECT_TRUE(table.LhoIsVoidInSuit(me, Suit::Hearts, {}));
  EXPECT_FALSE(table.LhoIsVoidInSuit(me, Suit::Clubs, CardView(otherClubs).first(9)));
  EXPECT_TRUE(table.PartnerIsVoidInSuit(me, Card("AC"), otherClubs));
  EXPECT_FALSE(PlayersCollectionBase(alone, players).PartnerIsVoidInSuit(me, Card("AC"), otherClubs));
  EXPECT_EQ(table.OpponentsVoidSuits(me).size(), 6u);
  EXPECT_TRUE(table.OpponentsVoidSuits(me).at(Suit::Hearts));

  EXPECT_TRUE(bot.CanSeeHand(table, me, me));
  EXPECT_FALSE(bot.CanSeeHand(table, me, players[1]));
  EXPECT_EQ(PlayerBase(me, false).hand, "0U0U0U");
  EXPECT_EQ(PlayerBase(me, true).hand, me.hand);
}

// The plain way to play that bots for other games begin with; seat 0 plays, spades are trumps.
TEST(CardPlayer, TakesTricksInAnyGame) {
  // The length of trick also places seat 0: three cards mean that it plays last. The card field is
  // the expected answer.
  struct Case {
    const char *hand, *trick, *played, *card;
    bool isDefending = false;
  };
  const Case cases[] = {
      {"2S5SAH3D", "", "", "2S"},          // draws trumps
      {"2S5SAH3D", "", "", "AH", true},    // a defender keeps them
      {"2HJH", "3H5HTH", "", "JH"},        // wins as cheaply as it can
      {"2HTH", "5H3HQH", "", "2H"},        // can't win
      {"2HJH", "9H3H", "", "JH"},          // third: worth it above the partner's card
      {"2HTH", "9H3H", "", "2H"},          // not worth it
      {"2S5S3D", "5H3H6H", "", "2S"},      // ruffs
      {"2S5S3D", "5HKH6H", "AH", "3D"},    // leaves it to the partner, showing a short suit
      {"KSAS3D", "5H3HQS", "", "KS"},      // overruffs
      {"2CAC5D4D3D", "5H3HQH", "", "2C"},  // shows its good suit
  };
  const SpadesBot bot = BotFor();
  for (const auto& [hand, trick, played, expected, isDefending] : cases) {
    const auto players = Seats({hand, "0U0U", "0U0U", "0U0U"});
    const PlayersCollectionBase table(bot, players);
    const Hand cards(hand), inTrick(trick), seen(played);
    // Turn only refers to these hands, so they need names; temporaries would be gone before the
    // call below.
    Turn turn{.player = players[0], .players = table, .trick = inTrick, .legalCards = cards, .cardsPlayed = seen};
    if (!inTrick.empty()) {
      const auto winner = static_cast<std::size_t>(bot.TrickHighCardIndex(inTrick));
      turn.cardTakingTrick = inTrick[winner];
      // Seat 0 plays next, so the last card is from seat 3 and the one before it from the partner:
      // in 5H KH 6H the winner has index 1, and 3 - 1 = 2.
      turn.isPartnerTakingTrick = inTrick.size() - winner == 2;
    }
    EXPECT_EQ(bot.CardPlayer::TryTakeEm(turn, isDefending)->ToString(), expected) << hand << " to " << trick;
  }
}

TEST(BossMan, TellsSureWinners) {
  const SpadesBot bot = BotFor();
  const Hand none;
  const BossMan::VoidSuits noTrumps{{Suit::Spades, true}, {Suit::Hearts, false}, {Suit::Clubs, false}};
  const BossMan leading(bot, Hand("AH"), Hand("KHASQD"), {}, none);
  EXPECT_TRUE(leading.IsBossInSuit(Suit::Hearts, 13));
  EXPECT_FALSE(leading.IsBossInSuit(Suit::Diamonds, 12));
  EXPECT_EQ(leading.MinOutstandingInSuit(), 5);
  EXPECT_TRUE(leading.IsSureWinner(Card("AS"), false));
  EXPECT_FALSE(leading.IsSureWinner(Card("KH"), false));
  EXPECT_TRUE(leading.IsLikelyWinner(Card("KH"), false));
  // KH is only likely to win while someone may ruff; with spades marked as void it is sure.
  EXPECT_TRUE(BossMan(bot, Hand("AH"), Hand("KH"), {}, none, noTrumps).IsSureWinner(Card("KH"), false));

  const Hand trick("5HTH2H");
  const BossMan last(bot, {}, Hand("JH3S4H"), {}, trick);
  EXPECT_EQ(last.MinOutstandingInSuit(), 2);
  EXPECT_TRUE(last.IsSureWinner(Card("JH"), false));
  EXPECT_TRUE(last.IsSureWinner(Card("3S"), false));
  EXPECT_FALSE(last.IsSureWinner(Card("4H"), false));
  // Leaving out the trick is an error here, unlike passing an empty one as above.
  EXPECT_THROW(BossMan(bot, {}, Hand("JH")).IsSureWinner(Card("JH"), false), std::logic_error);
}

TEST(BossMan, CountsTheWinnersOfAHand) {
  const SpadesBot bot = BotFor();
  // A high card counts if there are lower ones to give up for each higher card still out: KS alone
  // falls to AS, with QS beside it one trick is left, and QS needs both 3S and 2S.
  const std::pair<const char*, const char*> cases[] = {
      {"ASKS", "ASKS"}, {"KSQS", "KS"}, {"KS", ""},         {"KSQSJS", "KSQS"},
      {"QS3S2S", "QS"}, {"ASQS", "AS"}, {"QSAS2S", "ASQS"},
  };
  for (const auto& [hand, winners] : cases) {
    const Cards found = BossMan::CardsThatMightTakeTrick(bot, BuildDeck(bot.DeckType()), Hand(hand), Suit::Spades);
    EXPECT_EQ(Hand(found).ToString(), winners) << hand;
  }
  const auto bySuit = BossMan::GetWinnersBySuit(bot, Hand("KSQSAHKHJHKD"));
  EXPECT_EQ(Hand(bySuit.at(Suit::Spades)).ToString(), "KSAHKH");
}

}  // namespace
}  // namespace bots
