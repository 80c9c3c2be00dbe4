/*
 * Chooses a card for a player who wants tricks. TryTakeEm sorts the turn into leading, following
 * suit or being out of the suit led, and passes on how many players come after. FollowSuit and
 * Ruff may decline, and then the lowest card of the weakest suit is played. A player who can't or
 * needn't ruff may use the discard to signal a good suit, which the partner's Lead looks for
 * through goodSuit.
 */
#include "bots/library/card_player.h"
#include "bots/library/sort_by.h"

namespace bots {

std::optional<Card> CardPlayer::TryTakeEm(const Turn& turn, bool isDefending) const {
  if (turn.legalCards.empty()) return std::nullopt;
  // Worthless cards don't set the suit, so a trick made up of them alone is treated as a fresh
  // lead.
  const auto led = std::ranges::find_if(turn.trick, [this](const Card& card) { return IsOfValue(card); });
  if (led == turn.trick.end()) return Lead(turn, isDefending);

  const Suit suitLed = EffectiveSuit(*led);
  const auto active = std::ranges::count_if(turn.players, &PlayerBase::IsActivelyPlaying);
  // With four active players and two cards on the table, 4 - 2 - 1 leaves one to play after this
  // one; 0 means this card ends the trick.
  const int stillToPlay = static_cast<int>(active) - static_cast<int>(turn.trick.size()) - 1;
  // Only the first legal card is looked at, so the legal cards must either all follow suit or all
  // not.
  const bool follows = EffectiveSuit(turn.legalCards.front()) == suitLed;
  const auto card = follows ? FollowSuit(turn, suitLed, stillToPlay) : Ruff(turn, suitLed, stillToPlay, isDefending);
  return card ? card : LowestCardFromWeakestSuit(turn.legalCards, turn.cardsPlayed);
}

std::optional<Card> CardPlayer::Lead(const Turn& turn, bool isDefending) const {
  const bool hasTrumpSuit = trump_ != Suit::Unknown;
  const Voids voids = KnownVoids(turn);
  const std::size_t trump = static_cast<std::size_t>(trump_);

  Cards cards = Narrow(turn.legalCards, [this](const Card& card) { return IsOfValue(card); });
  if (hasTrumpSuit) {
    // Each step narrows what the one before left, so the order sets the priorities. Defenders keep
    // their trumps if they can lead something else.
    if (isDefending) cards = Narrow(cards, SideCards());
    cards = SafeToLead(cards, voids);
    // With both opponents out of trumps, leading one could only draw the partner's.
    if (voids.lho[trump] && voids.rho[trump]) {
      cards = Narrow(cards, SideCards());
    } else if (!isDefending && Count(cards, Trumps()) >= 2) {
      // At least two trumps are left here, so this plain filter can't leave the list empty.
      cards = Where(cards, Trumps());
    }
  }
  // From here on the first idea that yields a card wins: a sure trick, the partner's good suit, a
  // ruff for the partner, then a low card.
  if (const auto boss = BossOfLongestSuit(cards, turn.cardsPlayed)) return boss;
  if (const auto card = Lowest(cards, OfSuit(PartnersGoodSuit(turn)))) return card;
  if (hasTrumpSuit) cards = ForPartnerToRuff(cards, voids);
  return LowestCardFromWeakestSuit(cards, turn.cardsPlayed);
}

Suit CardPlayer::PartnersGoodSuit(const Turn& turn) const {
  for (const PlayerBase* partner : turn.players.PartnersOf(turn.player)) {
    // The first partner with a good suit decides. Trumps as the good suit count as none here,
    // since Lead has dealt with trumps already.
    if (partner->goodSuit != Suit::Unknown) return partner->goodSuit == trump_ ? Suit::Unknown : partner->goodSuit;
  }
  return Suit::Unknown;
}

bool CardPlayer::PartnerWillWin(const Turn& turn, int stillToPlay) const {
  // The player's own cards count as gone, because a higher card in this hand can't beat the
  // partner unless it is played. If the player closes the trick, the partner's card needs no such
  // test.
  return turn.isPartnerTakingTrick &&
         (stillToPlay == 0 || IsCardHigh(*turn.cardTakingTrick, Join(turn.cardsPlayed, Hand(turn.player.hand))));
}

std::optional<Card> CardPlayer::FollowSuit(const Turn& turn, Suit suitLed, int stillToPlay) const {
  // Once a side suit has been ruffed, no card of that suit can win.
  const bool ruffed = suitLed != trump_ && Any(turn.trick, Trumps());
  if (ruffed || PartnerWillWin(turn, stillToPlay)) return std::nullopt;
  // Nobody can play over the last card, so the cheapest winner is enough.
  if (stillToPlay == 0) return LowestWinner(turn.legalCards, turn.trick, suitLed);

  const Card high = *Highest(turn.legalCards);
  const bool isThird = stillToPlay == 1 && IsPartnership();
  // With the partner's card at rank 9, a 10 differs by 1 and is held back, while an 11 differs by
  // 2 and is played. Against an opponent's card a difference of 1 will do.
  const int needed = turn.isPartnerTakingTrick ? 2 : 1;  // one rank above the partner's card wins nothing
  const bool isWorthIt =
      isThird ? RankSort(high) - RankSort(*turn.cardTakingTrick) >= needed : IsCardHigh(high, turn.cardsPlayed);
  return isWorthIt ? std::optional(high) : std::nullopt;
}

std::optional<Card> CardPlayer::Ruff(const Turn& turn, Suit suitLed, int stillToPlay, bool isDefending) const {
  const bool canRuff = Any(turn.legalCards, Trumps());
  // In second seat, a left-hand opponent who is out of the suit as well could overruff, so the
  // trump is saved. If the card led is the highest left in its suit, it is ruffed all the same.
  const bool lhoMayOverruff = turn.trick.size() == 1 && IsPartnership() &&
                              turn.players.LhoIsVoidInSuit(turn.player, suitLed, turn.cardsPlayed) &&
                              !IsCardHigh(*turn.cardTakingTrick, turn.cardsPlayed);
  if (canRuff && lhoMayOverruff) return std::nullopt;
  if (!canRuff || PartnerWillWin(turn, stillToPlay)) {
    return TrySignalGoodSuit(turn.player, turn.legalCards, turn.cardsPlayed, isDefending);
  }
  return LowestWinner(turn.legalCards, turn.trick, trump_);
}

std::optional<Card> CardPlayer::TrySignalGoodSuit(const PlayerBase& player, CardView legalCards, CardView cardsPlayed,
                                                  bool isDefending) const {
  if (isDefending || !IsPartnership()) return std::nullopt;
  // A player who has shown a void has had an earlier chance to signal, so only one whose good suit
  // is trumps goes on.
  const bool trumpsAreGood = trump_ != Suit::Unknown && trump_ == player.goodSuit;
  if (!player.voidSuits.empty() && !trumpsAreGood) return std::nullopt;

  Cards side = Where(legalCards, SideCards());
  // Sorted from low to high before grouping, so that below the back of a suit is its highest card
  // and the front its lowest.
  SortBy(side, [this](const Card& card) { return RankSort(card); });
  const std::vector<Cards> suits = GroupBySuit(side);
  for (const Cards& suit : suits) {
    // Holding the ace and the four of a suit, the four is thrown: it shows the suit and keeps the
    // winner. A lone high card would be lost by signalling, hence the two cards.
    if (suit.size() >= 2 && IsCardHigh(suit.back(), cardsPlayed)) return suit.front();
  }
  const auto single = std::ranges::find(suits, 1u, &Cards::size);
  const bool hasTrump = side.size() < legalCards.size();
  // Otherwise a singleton goes, to be able to ruff that suit later, which makes sense only with a
  // trump in hand.
  return hasTrump && single != suits.end() ? std::optional(single->front()) : std::nullopt;
}

}  // namespace bots
