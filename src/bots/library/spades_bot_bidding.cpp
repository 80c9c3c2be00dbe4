/*
 * Chooses the bot's bid and the cards it passes. SuggestBid estimates the tricks in the hand,
 * tries a nil first, and otherwise lets BidFor turn the estimate into one of the legal bids. The
 * estimate is built in a fixed order: ruffs are valued first, the trumps they use up are dropped,
 * and only then are the remaining trumps and the side cards counted. SuggestPass does not use the
 * estimate; it depends on whether the player's own bid is nil.
 */
#include <cmath>

#include "bots/library/sort_by.h"
#include "bots/library/spades_bot.h"

namespace bots {
namespace {

// Moves cards from the front, so callers sort what they want to give up to the front first. The
// result never holds more than count cards, which keeps the unsigned subtractions in SuggestPass
// from wrapping.
Cards TakeFirst(Cards& cards, std::size_t count) {
  const auto end = cards.begin() + static_cast<std::ptrdiff_t>(std::min(count, cards.size()));
  Cards taken(cards.begin(), end);
  cards.erase(cards.begin(), end);
  return taken;
}

int Beyond(int count, int free) { return std::max(count - free, 0); }

}  // namespace

// A suit missing from the array gets 5, the position past its end, and so sorts after spades.
int SpadesBot::SuitOrder(Suit suit) const {
  static constexpr std::array suitOrder{Suit::Unknown, Suit::Diamonds, Suit::Clubs, Suit::Hearts, Suit::Spades};
  return static_cast<int>(std::ranges::find(suitOrder, suit) - suitOrder.begin());
}

int SpadesBot::MaxTricks() const { return DeckSize(DeckType()) / options_.players; }

// Compares through RankSort, so a deuce that the variation lifts above the ace does not pass as a
// low card.
bool SpadesBot::RankBelowQueen(const Card& card) const {
  return RankSort(card) < RankSort(Card(card.suit, Rank::Queen));
}

BidBase SpadesBot::SuggestBid(const BidState& state) {
  std::vector<BidBase> legal;
  std::ranges::copy_if(state.legalBids, std::back_inserter(legal),
                       [](const BidBase& bid) { return !SpadesBid(bid).IsNoBid(); });
  SortBy(legal, [](const BidBase& bid) { return SpadesBid(bid).Tricks(); });
  if (legal.empty()) throw std::runtime_error("No biddable bids");
  if (legal.size() == 1) return legal.front();

  constexpr int takenWhenOffered = -2;
  // These two bids are taken before any estimate is made, showHandBid first if both are legal.
  for (const int value : {SpadesBid::showHandBid, takenWhenOffered}) {
    const auto offered = std::ranges::find(legal, value, &BidBase::value);
    if (offered != legal.end()) return *offered;
  }

  const PlayersCollectionBase players(*this, state.players);
  const PlayerBase* partner = players.PartnerOf(state.player);
  const bool partnerNil = partner && SpadesBid(partner->bid).IsNil();
  const bool someoneBlind =
      std::ranges::any_of(players, [](const PlayerBase& player) { return SpadesBid(player.bid).IsBlindNil(); });
  const bool nilOffered = std::ranges::any_of(legal, [](const BidBase& bid) { return SpadesBid(bid).IsNil(); });

  double est = EstimatedTricks(state.hand);
  // Nil is not considered when the partner has already bid it or when anyone at the table has bid
  // blind nil.
  if (nilOffered && !partnerNil && !someoneBlind) {
    if (const auto nil = TryNilBid(state.hand, est)) return *nil;
  }
  const bool partnerMayPass = partnerNil || (partner && SpadesBid(partner->bid).IsNoBid());
  // Each passable card adds half a trick while the partner has bid nil or has yet to bid: a
  // nilPass of 2 raises 3.5 to 4.5.
  if (partnerMayPass && options_.nilPass >= 1) est += options_.nilPass * 0.5;
  return BidFor(est, legal, partner);
}

BidBase SpadesBot::BidFor(double est, const std::vector<BidBase>& legalBids, const PlayerBase* partner) const {
  // The remainder lets a bid of blindBidsStart + 6 match 6 tricks, just as a plain 6 does.
  const auto bidOf = [&](int tricks) {
    return std::ranges::find_if(legalBids,
                                [&](const BidBase& bid) { return bid.value % SpadesBid::blindBidsStart == tricks; });
  };
  const auto anyTricks = std::ranges::find_if(legalBids, [](const BidBase& bid) { return SpadesBid(bid).IsNotNil(); });
  // SuggestBid sorts by tricks, so this is the lowest bid that is not nil. The first bid stands in
  // when only nils are legal.
  const BidBase& otherwise = anyTricks != legalBids.end() ? *anyTricks : legalBids.front();
  if (options_.variation == SpadesVariation::Whiz) return otherwise;

  // One trick is added before rounding up, so 3.25 becomes 5, while an estimate of 7 or more is
  // left alone.
  if (options_.variation == SpadesVariation::Suicide && options_.isPartnership && est < 7) est = std::ceil(est + 1);
  int maxBid = options_.tenForTwoHundred ? std::min(10, MaxTricks()) : MaxTricks();
  // Both partners share one ceiling: of 13 tricks, a partner's bid of 4 leaves at most 9.
  if (partner && !SpadesBid(partner->bid).IsNoBid()) maxBid -= SpadesBid(partner->bid).Tricks();
  const int target = std::max(1, std::min(maxBid, static_cast<int>(std::floor(est))));
  // An estimate of 4.75 tries 4, then 3. A target of 1 tries 2 instead, since one fewer would be
  // zero.
  for (const int tricks : {target, target == 1 ? 2 : target - 1}) {
    if (const auto bid = bidOf(tricks); bid != legalBids.end()) return *bid;
  }
  return otherwise;
}

double SpadesBot::EstimatedTricks(const Hand& hand) const {
  Cards trumps = Where(hand, Trumps());
  SortBy(trumps, HighestFirst());
  const Cards sideCards = Where(hand, SideCards());

  // The lowest trumps are spent on ruffs; halves are rounded to even.
  const double ruffs = RuffingValue(sideCards, static_cast<double>(trumps.size()));
  // Five trumps with ruffs worth 1.25 leave 3.75, rounded to 4, so the lowest one is cut. The size
  // cannot go negative because RuffingValue is capped at the number of trumps.
  trumps.resize(static_cast<std::size_t>(std::nearbyint(static_cast<double>(trumps.size()) - ruffs)));
  return ruffs + TrumpValue(trumps) + SideValue(sideCards);
}

// With four players a void is worth 2, a singleton 1 and a doubleton 0.25. With three players the
// scale starts one card later, so a void is worth 3 and three cards 0.25.
double SpadesBot::RuffingValue(CardView sideCards, double trumps) const {
  const int shortSuit = options_.players == 3 ? 3 : 2;
  double value = 0;
  for (const Suit suit : SuitRank::stdSuits) {
    const int length = Count(sideCards, OfSuit(suit));
    // Spades are left out because the side cards contain none, and they would otherwise be counted
    // as a void.
    if (suit == Suit::Spades || length > shortSuit) continue;
    value += length == shortSuit ? 0.25 : shortSuit - length;
  }
  return std::min(value, trumps);
}

double SpadesBot::TrumpValue(CardView trumps) const {
  double value = 0;
  for (const Card& trump : trumps) {
    const int rank = RankSort(trump);
    const int higher = Count(trumps, [&](const Card& card) { return RankSort(card) > rank; });
    const int lower = Count(trumps, [&](const Card& card) { return RankSort(card) < rank; });
    // Counts the higher trumps held elsewhere, each of which needs a lower trump to draw it out.
    // With the ace at 14, a bare king misses one and has none below, giving 0.75; a bare queen
    // misses two, giving 0.25; a queen with one lower trump gets 0.75.
    const int missing = HighRankInSuit(trump) - rank - higher;
    value += lower >= missing ? 1 : lower == missing - 1 ? 0.75 : lower == missing - 2 ? 0.25 : 0;
  }
  return value;
}

double SpadesBot::SideValue(CardView sideCards) const {
  const bool three = options_.players == 3;
  const bool jokers = DeckType() == DeckType::SpadesWithJokers;
  const int longer = (jokers ? 0 : 1) + (three ? 1 : 0);  // suits go round longer without jokers, or among three
  double value = 0;
  for (const Card& card : sideCards) {
    const int length = Count(sideCards, OfSuit(EffectiveSuit(card)));
    if (card.rank == Rank::Ace) {
      // With four players and no jokers, longer is 1, so an ace keeps its full value up to six
      // cards in the suit and drops to half from seven.
      value += length > 5 + longer ? 0.5 : 1;
    } else if (card.rank == Rank::King && length >= 2) {
      // By the same count a king is worth a full trick with two to five cards. A bare king matches
      // none of the branches and adds nothing.
      value += length > 4 + longer ? 0.25 : 1;
    } else if (card.rank == Rank::Queen && !jokers && length >= 3 && length <= (three ? 5 : 4)) {
      value += three ? 1 : 0.5;
    } else if (card.rank == Rank::Jack && three && (length == 4 || length == 5)) {
      value += 0.5;
    }
  }
  return value;
}

// Every test draws on one budget of nilPass cards, and nil is refused once it is overdrawn. The
// hand is a copy because cards counted as passed are removed, so that later tests do not charge
// for them again.
std::optional<BidBase> SpadesBot::TryNilBid(Hand hand, double est) const {
  int passable = options_.nilPass;
  const auto pass = [&](int count) {
    passable -= count;
    return passable >= 0;
  };

  const auto isTop = [this](const Card& card) { return RankSort(card) == HighRankInSuit(card); };
  if (!pass(Count(hand, isTop))) return std::nullopt;
  std::erase_if(hand, isTop);

  const int excessTrumps = Beyond(Count(hand, Trumps()), 3);
  if (!pass(excessTrumps)) return std::nullopt;
  // An excess above zero means trumps are present, so Highest has a card to return here.
  for (int i = 0; i < excessTrumps; ++i) hand.RemoveCard(*Highest(hand, Trumps()));

  const int threshold = options_.nilPass + (options_.variation == SpadesVariation::Suicide ? 7 : 1);
  // The estimate still covers the cards removed above, so the limit grows with nilPass: with 2
  // passable cards nil is refused from 3 tricks on, or from 9 in Suicide.
  if (est >= threshold) return std::nullopt;

  for (const Suit suit : SuitRank::stdSuits) {
    const Cards cards = Where(hand, OfSuit(suit));
    const int low = Count(cards, LowCards());
    const int high = static_cast<int>(cards.size()) - low;
    // One low and three high cards in a suit cost two from the budget. Spare low cards in another
    // suit do not make up for it.
    if (low < high && !pass(high - low)) return std::nullopt;
  }
  return SpadesBid(0, false, options_.nilOrZero == SpadesNilOrZero::Zero);
}

// A player whose bid is not nil gives away the lowest side cards and touches trumps only when
// those run out. Otherwise the most dangerous cards go first: trumps beyond three, then top
// trumps, then the highest cards left.
Cards SpadesBot::SuggestPass(const SuggestPassState<SpadesOptions>& state) {
  const Hand hand(state.player.hand);
  const auto length = [&](const Card& card) { return Count(hand, OfSuit(EffectiveSuit(card))); };
  const auto count = static_cast<std::size_t>(std::max(state.passCount, 0));
  Cards trumps = Where(hand, Trumps());
  Cards side = Where(hand, SideCards());

  if (SpadesBid(state.player.bid).IsNotNil()) {
    // Among equal ranks the card from the longer suit goes first, which shortens no short suit
    // needlessly.
    SortBy(side, [&](const Card& card) { return std::pair(RankSort(card), -length(card)); });
    SortBy(trumps, [this](const Card& card) { return RankSort(card); });
    Cards passed = TakeFirst(side, count);
    return Join(passed, TakeFirst(trumps, count - passed.size()));
  }

  SortBy(trumps, HighestFirst());
  const auto excess = static_cast<std::size_t>(Beyond(static_cast<int>(trumps.size()), 3));
  // Matches the three highest trump ranks: 12, 13 and 14 when the highest is 14.
  const auto isDangerous = [&](const Card& card) { return RankSort(card) > HighRankInSuit(TrumpSuit()) - 3; };
  Cards passed = TakeFirst(trumps, std::min(excess, count));
  // The trumps are still sorted highest first, so the dangerous ones are at the front and counting
  // them is enough.
  const auto dangerous = std::min(static_cast<std::size_t>(Count(trumps, isDangerous)), count - passed.size());
  passed = Join(passed, TakeFirst(trumps, dangerous));

  Hand rest = hand;
  rest.RemoveCards(passed);
  SortBy(rest, [&](const Card& card) { return std::pair(-RankSort(card), length(card)); });
  return Join(passed, TakeFirst(rest, count - passed.size()));
}

Cards SpadesBot::SuggestDiscard(const SuggestDiscardState<SpadesOptions>&) {
  throw std::logic_error("Spades has no discards");
}

}  // namespace bots
