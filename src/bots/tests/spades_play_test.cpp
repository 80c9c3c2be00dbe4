/*
 * Puts seat 0 before one decision at a time and checks the card the bot plays, then tests some
 * judgements about the round directly. A CardQuestion describes the situation, StateOf works out
 * the legal cards and who is winning the trick, and AskForCard reduces the answer to text. Bids
 * steer the cases: a zero in seat 0, in seat 2 or with an opponent makes the bot avoid tricks,
 * cover its partner or attack the nil.
 */
#include <gtest/gtest.h>

#include "bots/library/spades_bot.h"

namespace bots {
namespace {

constexpr int notYet = -1;  // a seat without a bid simply tries to take tricks

// Seat 0 must play; the trick's last card is from seat 3, its partner is seat 2.
struct CardQuestion {
  const char* hand;
  const char* trick = "";
  std::array<int, 4> bids = {notYet, 3, 3, 3};
  std::array<int, 4> taken = {};
  std::array<std::vector<Suit>, 4> voids = {};
  const char* seen = "";
};

SpadesBot::CardState StateOf(const CardQuestion& question) {
  SpadesBot::CardState state;
  state.trumpSuit = Suit::Spades;
  state.cardsPlayed = Hand(question.seen);
  state.trick = Hand(question.trick);
  for (std::size_t seat = 0; seat < 4; ++seat) {
    PlayerBase& player = state.players.emplace_back();
    player.seat = static_cast<int>(seat);
    player.bid = question.bids[seat];
    player.handScore = question.taken[seat];
    player.voidSuits = question.voids[seat];
    player.hand = seat == 0 ? question.hand : "0U0U";
  }
  state.player = state.players[0];
  const Hand hand(question.hand);
  // An empty trick lets no card pass, and neither does a hand without the suit led. Both leave
  // legalCards empty, and then the whole hand becomes legal, so leading trumps is never forbidden
  // here.
  const auto follows = [&](const Card& card) { return !state.trick.empty() && card.suit == state.trick[0].suit; };
  std::ranges::copy_if(hand, std::back_inserter(state.legalCards), follows);
  if (state.legalCards.empty()) state.legalCards = hand;
  if (!state.trick.empty()) {
    const SpadesBot referee(SpadesOptions{}, Suit::Spades);
    const auto winner = static_cast<std::size_t>(referee.TrickHighCardIndex(state.trick));
    // A trick of n cards was led by seat 4 - n. When TH wins 2H3HTH at index 2, that gives 4 - 3 +
    // 2 = 3, an opponent; when AH wins AH3H, it gives 4 - 2 + 0 = 2, the partner.
    const std::size_t seat = 4 - state.trick.size() + winner;
    state.cardTakingTrick = state.trick[winner];
    state.trickTaker = state.players[seat];
    state.isPartnerTakingTrick = seat == 2;
  }
  return state;
}

std::string AskForCard(const CardQuestion& question) {
  const auto card = SpadesBot(SpadesOptions{}, Suit::Spades).SuggestNextCard(StateOf(question));
  return card ? card->ToString() : "none";
}

TEST(SpadesBot, TakesTricksAtTheLeastCost) {
  const std::vector<Suit> hearts{Suit::Hearts};
  EXPECT_EQ(AskForCard({.hand = ""}), "none");
  EXPECT_EQ(AskForCard({.hand = "2S"}), "2S");
  // Leading
  EXPECT_EQ(AskForCard({.hand = "ACAH5H2D3D4D"}), "AH") << "the boss of the longer suit";
  EXPECT_EQ(AskForCard({.hand = "AH2C3C", .voids = {{{}, {}, {}, hearts}}}), "2C") << "an opponent would ruff";
  EXPECT_EQ(AskForCard({.hand = "5H2C3C", .voids = {{{}, {}, hearts, {}}}}), "5H") << "the partner ruffs";
  // Following suit
  EXPECT_EQ(AskForCard({.hand = "9HQH", .trick = "2H3HTH"}), "QH");
  EXPECT_EQ(AskForCard({.hand = "8H4H", .trick = "2H3HTH"}), "4H");
  EXPECT_EQ(AskForCard({.hand = "KH4H", .trick = "AH3H"}), "4H") << "the partner's ace stands";
  EXPECT_EQ(AskForCard({.hand = "QHJH4H", .trick = "9H3H"}), "JH") << "the cheaper of equals, above the partner's nine";
  EXPECT_EQ(AskForCard({.hand = "QH4H", .trick = "2H3HTH", .bids = {notYet, 3, 3, 0}}), "4H")
      << "a nil fails by this trick";
  // Ruffing
  EXPECT_EQ(AskForCard({.hand = "9S3S5C", .trick = "2H3H4H"}), "3S");
  EXPECT_EQ(AskForCard({.hand = "AS3S5C", .trick = "2H4HKS"}), "AS");
  EXPECT_EQ(AskForCard({.hand = "QS3S5C", .trick = "2H4HKS"}), "5C");
  // Seat 3 led, so seat 1 plays after the bot and, being void in hearts, could beat the three of
  // spades.
  EXPECT_EQ(AskForCard({.hand = "3S5C6C", .trick = "2H", .voids = {{{}, hearts, {}, {}}}}), "5C")
      << "would be overruffed";
  EXPECT_EQ(AskForCard({.hand = "3S5C6C", .trick = "AH2H"}), "5C") << "the partner wins";
}

TEST(SpadesBot, AvoidsTricksWithANil) {
  const std::array bids{0, 4, 3, 3};
  EXPECT_EQ(AskForCard({.hand = "3H9HQH", .bids = bids}), "3H");
  EXPECT_EQ(AskForCard({.hand = "3H9HQH", .trick = "TH", .bids = bids}), "9H");
  EXPECT_EQ(AskForCard({.hand = "9HQH", .trick = "2H", .bids = bids}), "9H") << "somebody may still play higher";
  EXPECT_EQ(AskForCard({.hand = "9HQH", .trick = "2H3H4H", .bids = bids}), "QH") << "it wins anyway";
  EXPECT_EQ(AskForCard({.hand = "2S9SKSAC", .trick = "2HTS4H", .bids = bids}), "9S") << "sheds a trump under a trump";
  EXPECT_EQ(AskForCard({.hand = "2S3CAC", .trick = "2H", .bids = bids}), "AC");
}

TEST(SpadesBot, CoversItsPartnersNil) {
  const std::array bids{4, 4, 0, 3};
  // The partner's ten is winning, which would fail its nil; the jack is the cheapest card that
  // takes the trick over.
  EXPECT_EQ(AskForCard({.hand = "KHJH2H", .trick = "TH4H", .bids = bids}), "JH");
  EXPECT_EQ(AskForCard({.hand = "9H2H", .trick = "TH4H", .bids = bids}), "2H");
  EXPECT_EQ(AskForCard({.hand = "3S5C", .trick = "9H", .bids = bids}), "3S");
  EXPECT_EQ(AskForCard({.hand = "3S5C", .trick = "AH", .bids = bids}), "5C");
  EXPECT_EQ(AskForCard({.hand = "KH2H", .trick = "9H", .bids = bids}), "KH");
  EXPECT_EQ(AskForCard({.hand = "KS4SAC2D", .bids = bids}), "KS");
  EXPECT_EQ(AskForCard({.hand = "KS4SAC2D", .bids = bids, .voids = {{{}, {}, {Suit::Spades}, {}}}}), "AC");
  // Once it has failed, the bot plays for its own bid.
  EXPECT_EQ(AskForCard({.hand = "KHJH2H", .trick = "TH4H", .bids = {2, 4, 0, 3}, .taken = {0, 0, 1, 0}}), "KH");
}

TEST(SpadesBot, BreaksAnOpponentsNil) {
  const std::array bids{4, 4, 3, 0};
  // Seats 0 and 2 have their 4 + 3 tricks here, so the bot's side needs no more for its bids.
  const std::array made{4, 0, 3, 0};
  EXPECT_EQ(AskForCard({.hand = "AH5H", .trick = "KH4H", .bids = bids, .taken = made}), "AH")
      << "no trick needed: unloads";
  EXPECT_EQ(AskForCard({.hand = "5HJHKH", .trick = "TH2H4H", .bids = bids, .taken = {3, 0, 3, 0}}), "JH");
  EXPECT_EQ(AskForCard({.hand = "5H6HKH", .trick = "2H3H9H", .bids = bids, .taken = made}), "6H")
      << "leaves it to the nil";
  EXPECT_EQ(AskForCard({.hand = "4HTH", .trick = "9H2H3H", .bids = {4, 0, 3, 4}, .taken = made}), "4H");
  EXPECT_EQ(AskForCard({.hand = "2HTC", .bids = bids, .voids = {{{}, {}, {}, {Suit::Hearts}}}}), "TC")
      << "makes it follow";
}

TEST(SpadesBot, JudgesWhenToBreakANil) {
  const auto should = [](const std::array<int, 4>& bids, int taken = 0) {
    const auto state = StateOf({.hand = "2S", .bids = bids, .taken = {0, 0, 0, taken}});
    const SpadesBot bot(SpadesOptions{}, Suit::Spades);
    return SpadesBot::ShouldTryToBustNil(PlayersCollectionBase(bot, state.players), state.players[0]);
  };
  // The sum of the bids does not decide alone: 4 + 4 + 3 = 11 and 3 + 8 + 2 = 13 say yes, 5 + 1 +
  // 4 = 10 and 4 + 5 + 3 = 12 say no.
  EXPECT_TRUE(should({4, 4, 3, 0}));
  EXPECT_FALSE(should({4, 4, 3, 0}, 1)) << "broken already";
  EXPECT_FALSE(should({5, 1, 4, 0}));
  EXPECT_FALSE(should({4, 5, 3, 0}));
  EXPECT_TRUE(should({3, 8, 2, 0}));
}

TEST(SpadesBot, JudgesTheRound) {
  SpadesOptions options;
  options.gameOverScore = 500;
  const SpadesBot bot(options, Suit::Spades);
  // The two top trumps count, but the ace of hearts does not, as it could be ruffed. KSQS is sure
  // of one trick while the ace is out and of two once it was played.
  EXPECT_EQ(bot.CountSureTricks(Hand("ASKS5SAH"), {}), 2);
  EXPECT_EQ(bot.CountSureTricks(Hand("KSQS"), {}), 1);
  EXPECT_EQ(bot.CountSureTricks(Hand("KSQS"), Hand("AS")), 2);
  EXPECT_EQ(SpadesBot::GetBags(247), 7);
  // Bags are counted up from the next lower ten, also below zero: -33 is -40 + 7.
  EXPECT_EQ(SpadesBot::GetBags(-33), 7);
  EXPECT_EQ(SpadesBot::GetBags(0), 0);

  auto state = StateOf({.hand = "2S", .bids = {4, 3, 3, 2}, .taken = {2, 0, 1, 0}});
  std::vector<PlayerBase>& players = state.players;
  // The pair bid 4 + 3 and has taken 2 + 1, so four tricks are missing: with 2 as the third
  // argument it still has to try, with 4 no longer.
  EXPECT_TRUE(bot.ShouldTryToMakeBid(players[0], &players[2], 2, 8));
  EXPECT_FALSE(bot.ShouldTryToMakeBid(players[0], &players[2], 4, 8));

  const auto shouldSet = [&] {
    return bot.ShouldTryToSetOpponents(players[0], &players[2], PlayersCollectionBase(bot, players), 0, 13);
  };
  // Bids of 3 + 2 fail only if the bot's side takes nine of 13 tricks, two above its own seven.
  // Once seat 1 bids 5, seven tricks are enough, as they leave the opponents six.
  EXPECT_FALSE(shouldSet()) << "two tricks to spare are too many bags";
  players[1].bid = 5;
  EXPECT_TRUE(shouldSet());
  players[0].gameScore = 480;
  players[1].gameScore = players[3].gameScore = 300;
  EXPECT_FALSE(shouldSet()) << "the game is won by making the bid";
}

TEST(SpadesBot, DiscardsFromItsWeakestSuit) {
  const SpadesBot bot(SpadesOptions{}, Suit::Spades);
  // A lone seven or ten goes first, but a lone ace stays. The four of diamonds is kept beside its
  // king and thrown from beside a queen.
  const std::pair<const char*, const char*> cases[] = {
      {"7HKD4DQCTC9C", "7H"}, {"KD4DQCTC9C", "9C"}, {"AHQD4DQCTC9C", "4D"}, {"5S3S", "3S"}, {"AHKH2D3D4DTC", "TC"}};
  for (const auto& [hand, card] : cases) {
    EXPECT_EQ(bot.LowestCardFromWeakestSuit(Hand(hand), {})->ToString(), card) << hand;
  }
}

TEST(SpadesBot, ReadsWhatOthersCanStillHold) {
  const SpadesBot bot(SpadesOptions{}, Suit::Spades);
  PlayerBase target;
  EXPECT_EQ(bot.TargetHighRankInSuit(target, Suit::Hearts, {}), 14);
  target.playedCards = {{Card("AH"), Card("9H")}};
  // Whoever plays a nine under an ace is taken to hold nothing higher in the suit. With the eight
  // known as well, the seven is the highest left.
  EXPECT_EQ(bot.TargetHighRankInSuit(target, Suit::Hearts, Hand("8H")), 7);
  target.playedCards = {{Card("TH"), Card("9H")}};
  EXPECT_EQ(bot.TargetHighRankInSuit(target, Suit::Hearts, Hand("AH")), 13) << "a ten is no reason to play high";
  // Of the queen and jack in between, the jack is known, which leaves one gap. The higher card has
  // to come first, or the result is 0.
  EXPECT_EQ(bot.CountGapsBetweenCards(Card("KH"), Card("TH"), Hand("JH")), 1);
  EXPECT_EQ(bot.CountGapsBetweenCards(Card("TH"), Card("KH"), {}), 0);
}

}  // namespace
}  // namespace bots
