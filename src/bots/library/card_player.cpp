/*
 * Holds the card sense that bots share: who wins a trick, whether a card is the highest left or as
 * good as another, how a record of plays splits into tricks, and which card to lead or throw away.
 * Comparisons go mostly through EffectiveSuit and RankSort rather than the printed card, so that a
 * game can rank its cards its own way. For leads, KnownVoids gathers what the play has shown, and
 * SafeToLead and ForPartnerToRuff filter the cards by it.
 */
#include "bots/library/card_player.h"

#include <cctype>

#include "bots/library/sort_by.h"

namespace bots {
namespace {

std::size_t Number(Suit suit) { return static_cast<std::size_t>(suit); }

}  // namespace

// Another player's hand counts as seen only when it is not empty and has no hidden card; a single
// "0U" is enough to refuse.
bool CardPlayer::CanSeeHand(const PlayersCollectionBase&, const PlayerBase& player, const PlayerBase& target) const {
  if (player.seat == target.seat) return true;
  return !target.hand.empty() && std::ranges::all_of(Hand(target.hand), [](const Card& card) {
    return card.suit != Suit::Unknown && card.rank != Rank::Unknown;
  });
}

int CardPlayer::SuitSort(const Card& card) const {
  const int order = SuitOrder(EffectiveSuit(card));
  // Rotates the order so that trump comes out on top: with trump at 2, suits at 3 and 4 become -2
  // and -1, below those at 0 and 1.
  return order > SuitOrder(trump_) ? order - 5 : order;
}

int CardPlayer::HighRankInSuit(Suit suit) const {
  constexpr int none = 14;
  // Filled for all suits on the first call. Zero in the first slot means not filled yet, which
  // works because a suit missing from the deck is stored as 14, not 0. The values aren't
  // refreshed, so deck and ranking must stay the same for the bot's lifetime.
  if (highRankBySuit_.front() == 0) {
    for (const Suit each : SuitRank::allSuits) {
      const int high = HighRank(BuildDeck(DeckType()), each);
      highRankBySuit_[Number(each)] = high > 0 ? high : none;
    }
  }
  return highRankBySuit_[Number(suit)];
}

// The first card of value sets the suit to follow, unless a trump is present. With spades as
// trump, 9H KC 2S gives index 2. Of two equal cards the earlier wins; -1 means that no card
// counts, and callers must check for it before indexing.
int CardPlayer::TrickHighCardIndex(CardView trick) const {
  const auto led = std::ranges::find_if(trick, [this](const Card& card) { return IsOfValue(card); });
  if (led == trick.end()) return -1;
  const Suit winningSuit = Any(trick, Trumps()) ? trump_ : EffectiveSuit(*led);
  const int high = HighRank(trick, winningSuit);
  const auto winner = std::ranges::find_if(
      trick, [&](const Card& card) { return EffectiveSuit(card) == winningSuit && RankSort(card) == high; });
  return static_cast<int>(winner - trick.begin());
}

bool CardPlayer::IsCardHigh(const Card& highestCard, CardView cardsPlayed) const {
  if (!IsOfValue(highestCard)) return false;
  const Suit suit = EffectiveSuit(highestCard);
  const int rank = RankSort(highestCard);
  const int top = HighRankInSuit(suit);
  // High when as many higher cards have been played as there are ranks above it: with a top of 14,
  // a card at 12 needs two. This relies on consecutive ranks and no card listed twice. A higher
  // card still in the holder's own hand counts against it unless cardsPlayed includes it.
  return rank == top || top - rank == Count(cardsPlayed, [&](const Card& card) {
                          return EffectiveSuit(card) == suit && RankSort(card) > rank;
                        });
}

bool CardPlayer::IsCardEffectivelyTheSame(const Card& card, const Card& target, CardView knownCards) const {
  const Suit suit = EffectiveSuit(card);
  if (!IsOfValue(card) || suit != EffectiveSuit(target)) return false;
  // The braces make minmax return values; given two plain arguments it returns references, which
  // could outlive the computed ranks.
  const auto [low, high] = std::minmax({RankSort(card), RankSort(target)});
  // Neighbours are equal, and so are cards with only known cards between them: nine and queen are
  // 3 apart, which needs ten and jack known, 1 + 2.
  return high - low < 2 || high - low == 1 + CountBetween(low, high, suit, knownCards);
}

// The same measure of distance as IsCardEffectivelyTheSame, but without asking whether the first
// card is of value.
bool CardPlayer::AreCardsEquivalent(const Card& c1, const Card& c2, CardView knownCards) const {
  const Suit suit = EffectiveSuit(c1);
  if (suit != EffectiveSuit(c2)) return false;
  const auto [low, high] = std::minmax({RankSort(c1), RankSort(c2)});
  return high - low - CountBetween(low, high, suit, knownCards) < 2;
}

std::vector<SeatAndCard> CardPlayer::GetCardsPlayedInOrder(std::string_view cardsPlayedInOrder) {
  const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
  const auto isWord = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
  std::vector<SeatAndCard> plays;
  // A play is a seat digit and a card code. In "2TH,3AS" the comma fits no play and is skipped by
  // itself. Three characters that look like a play but hold no valid rank, such as "1XH", make
  // Card throw.
  for (std::string_view rest = cardsPlayedInOrder; rest.size() >= 3;) {
    const bool isPlay = isDigit(rest[0]) && isWord(rest[1]) && isWord(rest[2]);
    if (isPlay) plays.push_back({rest[0] - '0', Card(rest.substr(1, 2))});
    rest.remove_prefix(isPlay ? 3 : 1);
  }
  return plays;
}

// Cuts the record purely by count, so it must start at the beginning of a trick and have no gaps.
// The last trick may be short.
std::vector<std::vector<SeatAndCard>> CardPlayer::GetCardsPlayedByTrick(std::string_view cardsPlayedInOrder,
                                                                        int players) {
  std::vector<std::vector<SeatAndCard>> tricks;
  for (const SeatAndCard& play : GetCardsPlayedInOrder(cardsPlayedInOrder)) {
    if (tricks.empty() || static_cast<int>(tricks.back().size()) >= players) tricks.emplace_back();
    tricks.back().push_back(play);
  }
  return tricks;
}

std::optional<Card> CardPlayer::LowestCardFromWeakestSuit(CardView legalCards, CardView cardsPlayed) const {
  const Cards side = Where(legalCards, SideCards());
  if (side.empty()) return Lowest(legalCards);

  std::vector<Cards> suits = GroupBySuit(side);
  // Suits of which the fewest cards have been played come first.
  SortBy(suits, [&](const Cards& suit) { return Count(cardsPlayed, OfSuit(EffectiveSuit(suit.front()))); });
  for (const Cards& suit : suits) {
    // A singleton goes first, unless it is a winner worth keeping.
    if (suit.size() == 1 && !IsCardHigh(suit.front(), cardsPlayed)) return suit.front();
  }
  for (const Cards& suit : suits) {
    if (suit.size() != 2) continue;
    const Card low = *Lowest(suit);
    const Card high = *Highest(suit);
    const bool touching = static_cast<int>(low.rank) >= static_cast<int>(high.rank) - 1;
    const bool guardsKing = low.rank == Rank::King || high.rank == Rank::King;
    // From K 5 the five is kept as long as the king can still be beaten, and may go once the ace
    // has been played. From A 5 it may go at once, as there is no king to guard.
    if ((IsCardHigh(high, cardsPlayed) && !touching) || !guardsKing) return low;
  }
  // Otherwise the lowest card of the longest side suit: the negated count puts the longest suit
  // first, and rank settles the rest.
  return *std::ranges::min_element(
      side, {}, [&](const Card& card) { return std::pair(-Count(side, OfSuit(EffectiveSuit(card))), RankSort(card)); });
}

CardPlayer::Voids CardPlayer::KnownVoids(const Turn& turn) const {
  Voids voids;
  for (const Suit suit : SuitRank::stdSuits) {
    // The ace merely stands for its suit in these questions; nobody needs to hold it.
    const Card ace(suit, Rank::Ace);
    voids.lho[Number(suit)] = turn.players.LhoIsVoidInSuit(turn.player, ace, turn.cardsPlayed);
    voids.rho[Number(suit)] = turn.players.RhoIsVoidInSuit(turn.player, ace, turn.cardsPlayed);
    voids.partner[Number(suit)] = turn.players.PartnerIsVoidInSuit(turn.player, ace, turn.cardsPlayed);
  }
  return voids;
}

Cards CardPlayer::SafeToLead(CardView cards, const Voids& voids) const {
  const std::size_t trump = Number(trump_);
  Cards safe(cards.begin(), cards.end());
  // Right-hand opponent plays last to this lead, after partner, so a ruff there can't be answered.
  // Hence no exception for partner, unlike below.
  if (!voids.rho[trump]) {
    safe = Narrow(safe, [&](const Card& card) { return !voids.rho[Number(EffectiveSuit(card))]; });
  }
  if (!voids.lho[trump]) {
    safe = Narrow(safe, [&](const Card& card) {
      const std::size_t suit = Number(EffectiveSuit(card));
      // Left-hand opponent plays before partner, who can overruff when also void in the suit and
      // not known to be out of trumps.
      const bool partnerCanRuffToo = voids.partner[suit] && !voids.partner[trump];
      return !voids.lho[suit] || partnerCanRuffToo;
    });
  }
  return safe;
}

Cards CardPlayer::ForPartnerToRuff(CardView cards, const Voids& voids) const {
  return Narrow(cards, [&](const Card& card) {
    return voids.partner[Number(EffectiveSuit(card))] && !voids.partner[Number(trump_)];
  });
}

std::optional<Card> CardPlayer::BossOfLongestSuit(CardView cards, CardView cardsPlayed) const {
  const Cards bosses = Where(cards, [&](const Card& card) { return IsCardHigh(card, cardsPlayed); });
  if (bosses.empty()) return std::nullopt;
  // Length is counted over all the cards offered, not just the bosses. On a tie the earlier card
  // is taken.
  return *std::ranges::max_element(bosses, {},
                                   [&](const Card& card) { return Count(cards, OfSuit(EffectiveSuit(card))); });
}

// Looks at one suit only. If the trick has none of it, HighRank gives 0 and the lowest card of the
// suit is returned, as for a first ruff.
std::optional<Card> CardPlayer::LowestWinner(CardView cards, CardView trick, Suit suit) const {
  return Lowest(cards, [&, high = HighRank(trick, suit)](const Card& card) {
    return EffectiveSuit(card) == suit && RankSort(card) > high;
  });
}

int CardPlayer::HighRank(CardView cards, Suit suit) const {
  const auto high = Highest(cards, OfSuit(suit));
  return high ? RankSort(*high) : 0;
}

// Both ends are left out, so neither of the two cards being compared is counted.
int CardPlayer::CountBetween(int low, int high, Suit suit, CardView cards) const {
  return Count(cards, [&](const Card& card) {
    return EffectiveSuit(card) == suit && RankSort(card) > low && RankSort(card) < high;
  });
}

// Groups appear in the order in which their suits first occur, and none is empty, which is why
// callers may use front() unchecked.
std::vector<Cards> CardPlayer::GroupBySuit(CardView cards) const {
  std::vector<Cards> groups;
  for (const Card& card : cards) {
    const auto group = std::ranges::find_if(
        groups, [&](const Cards& suit) { return EffectiveSuit(suit.front()) == EffectiveSuit(card); });
    if (group == groups.end()) {
      groups.push_back({card});
    } else {
      group->push_back(card);
    }
  }
  return groups;
}

Cards CardPlayer::Join(CardView first, CardView second) {
  Cards cards;
  cards.reserve(first.size() + second.size());
  cards.insert(cards.end(), first.begin(), first.end());
  cards.insert(cards.end(), second.begin(), second.end());
  return cards;
}

}  // namespace bots
