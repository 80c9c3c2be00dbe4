/*
 * Picks cards when a nil bid is at stake, either shielding a partner's nil or trying to break an
 * opponent's. TryProtectNil leads through LeadForNil or plays over the partner through CoverNil,
 * and falls back to a low discard when neither gives a card. TryBustNil picks one nil opponent as
 * target and chooses by who is taking the trick and whether the bid still needs tricks. Both sides
 * reason from the cards already seen, and much of the ducking is handed to TryDumpEm.
 */
#include "bots/library/spades_bot.h"

namespace bots {

// Gives the highest rank the target could still hold in the suit, or 0 if no card is left. If a 9
// was played safely and the 8 is known, the answer is at most 7.
int SpadesBot::TargetHighRankInSuit(const PlayerBase& target, Suit suit, CardView knownCards) const {
  // Who could play a card safely has played the highest such card, and holds none above it.
  int floor = 1000;
  // A card counts as safe when the trick's high card was of another suit or was itself high
  // against knownCards. The starting floor of 1000 lies above all ranks, so without such a play it
  // limits nothing.
  for (const PlayedCard& played : target.playedCards) {
    const bool wasSafe = EffectiveSuit(played.highInTrick) != suit || IsCardHigh(played.highInTrick, knownCards);
    if (EffectiveSuit(played.cardPlayed) == suit && wasSafe) floor = std::min(floor, RankSort(played.cardPlayed));
  }
  const auto isKnown = [&](int rank) {
    return Any(knownCards, [&](const Card& card) { return EffectiveSuit(card) == suit && RankSort(card) == rank; });
  };
  const auto highest = Highest(BuildDeck(DeckType()), [&](const Card& card) {
    return EffectiveSuit(card) == suit && RankSort(card) < floor && !isKnown(RankSort(card));
  });
  return highest ? RankSort(*highest) : 0;
}

// Counts the unseen ranks strictly between two cards of a suit: between a king and a 9 lie three,
// or two if the queen is known. The result is 0 when high ranks below low.
int SpadesBot::CountGapsBetweenCards(const Card& high, const Card& low, CardView knownCards) const {
  const int top = RankSort(high);
  const int bottom = RankSort(low);
  return top < bottom ? 0 : top - bottom - 1 - CountBetween(bottom, top, EffectiveSuit(high), knownCards);
}

// An empty result from either helper means there is no useful way to cover, so the lowest side
// card goes instead.
std::optional<Card> SpadesBot::TryProtectNil(const Turn& turn) const {
  const PlayerBase& partner = turn.players.OppositeOf(turn.player);
  const Cards known = Join(Hand(turn.player.hand), turn.cardsPlayed);
  const auto card = turn.trick.empty() ? LeadForNil(turn, partner, known) : CoverNil(turn, partner, known);
  return card ? card : LowestDiscard(turn.legalCards);
}

// The tests run from strongest cover to weakest: a high trump where the partner is not known to be
// void, a boss card, a suit the partner is out of, then the cheapest card above anything the
// partner could hold.
std::optional<Card> SpadesBot::LeadForNil(const Turn& turn, const PlayerBase& partner, CardView known) const {
  const CardView legal = turn.legalCards;
  const Voids::BySuit isVoid = KnownVoids(turn).partner;
  const auto partnerIsOut = [&](const Card& card) { return isVoid[static_cast<std::size_t>(EffectiveSuit(card))]; };
  const auto trumpPartnerFollows = [&](const Card& card) { return IsTrump(card) && !partnerIsOut(card); };
  const auto isBoss = [&](const Card& card) { return IsCardHigh(card, turn.cardsPlayed); };
  // TargetHighRankInSuit returns 0 when the partner can have nothing in the suit, and then any
  // card there qualifies.
  const auto abovePartner = [&](const Card& card) {
    return RankSort(card) > TargetHighRankInSuit(partner, EffectiveSuit(card), known);
  };
  if (const auto card = Highest(legal, trumpPartnerFollows)) return card;
  if (const auto card = Highest(legal, isBoss)) return card;
  if (const auto card = Lowest(legal, partnerIsOut)) return card;
  if (const auto card = Lowest(legal, abovePartner)) return card;
  return Highest(legal);
}

std::optional<Card> SpadesBot::CoverNil(const Turn& turn, const PlayerBase& partner, CardView known) const {
  const CardView trick = turn.trick;
  const CardView legal = turn.legalCards;
  const std::size_t half = turn.players.size() / 2;
  if (trick.size() >= half) {
    // The partner sits half the table back: at four seats, index 0 in a trick of two cards and
    // index 1 in a trick of three.
    const std::size_t partnersPlace = trick.size() - half;
    // If the partner is not taking the trick, the nil needs no help here and the caller discards
    // low.
    if (TrickHighCardIndex(trick) != static_cast<int>(partnersPlace)) return std::nullopt;
    const auto card = LowestWinner(legal, trick, EffectiveSuit(trick[partnersPlace]));
    return card ? card : Lowest(legal, Trumps());
  }

  const Card& led = trick.front();
  const Suit suitLed = EffectiveSuit(led);
  // The led card itself matches, so Highest has a card to return.
  const Card top = *Highest(trick, OfSuit(suitLed));
  const bool partnerMustFollow = !turn.players.PartnerIsVoidInSuit(turn.player, led, turn.cardsPlayed);
  const bool ruffed = Any(trick, Trumps());
  const auto partnerMayWin = [&] { return RankSort(top) < TargetHighRankInSuit(partner, suitLed, known); };

  if (FollowsSuit(turn)) {
    // Following suit cannot protect the partner once the trick is ruffed, or when the partner need
    // not follow. A trump lead is exempt because it makes ruffed true by itself.
    if (!IsTrump(led) && (ruffed || !partnerMustFollow)) return std::nullopt;
    const Card high = *Highest(legal);
    // The high card helps only if it shuts out a card the partner might hold. Over a 9, a jack
    // covers an unseen 10, while a 10 covers nothing more and is saved.
    return CountGapsBetweenCards(high, top, known) >= 1 && partnerMayWin() ? std::optional(high) : std::nullopt;
  }
  const bool isBeaten = Any(trick, [&](const Card& card) { return IsCardHigh(card, turn.cardsPlayed); });
  // A trump is spent only when the partner must follow, could end up winning, and nothing on the
  // table is already high.
  if (ruffed || !partnerMustFollow || isBeaten || !partnerMayWin()) return std::nullopt;
  return Lowest(legal, Trumps());
}

// Breaking a nil must not endanger a large bid of our own. With 7 bid by our side, a table total
// of 11 allows the attempt and 12 does not; with 5 the total no longer matters.
bool SpadesBot::ShouldTryToBustNil(const PlayersCollectionBase& players, const PlayerBase& player) {
  const auto opponents = players.Opponents(player);
  if (std::ranges::none_of(opponents, [](const PlayerBase* opponent) { return IsStillNil(*opponent); })) return false;

  const PlayerBase* partner = players.PartnerOf(player);
  const int ours = TricksBid(player) + (partner ? TricksBid(*partner) : 0);
  int total = 0;
  for (const PlayerBase& each : players) total += TricksBid(each);
  return ours <= 8 && (total < 12 || ours < 6);
}

// Needs at least one opponent whose nil still stands, since the target is dereferenced without a
// check. MakePlan ensures this by asking ShouldTryToBustNil first.
std::optional<Card> SpadesBot::TryBustNil(const Turn& turn, bool stillNeedToMakeBid) const {
  std::vector<const PlayerBase*> nils = turn.players.Opponents(turn.player);
  std::erase_if(nils, [](const PlayerBase* opponent) { return !IsStillNil(*opponent); });
  const PlayerBase& target = **std::ranges::max_element(nils, {}, &PlayerBase::seat);
  if (turn.trick.empty()) {
    return LeadAgainstNil(turn, target, turn.players.PartnerOf(target), stillNeedToMakeBid);
  }

  // Adding 4 keeps the difference positive: seat 0 is one place after a target in seat 3, whose
  // card in a trick of three is then at index 2.
  const auto seatsSinceTarget = static_cast<std::size_t>((turn.player.seat + 4 - target.seat) % 4);
  const bool targetFollowed = turn.trick.size() > seatsSinceTarget;
  if (!targetFollowed) return TryDumpEm(turn, stillNeedToMakeBid, true);

  const Card& targetsCard = turn.trick[turn.trick.size() - seatsSinceTarget];
  // The target is winning, so the bot stays under that card if it can.
  if (targetsCard.SameAs(*turn.cardTakingTrick)) return TryDumpEm(turn, stillNeedToMakeBid, false);
  if (!stillNeedToMakeBid) {
    const auto card = Highest(turn.legalCards, Trumps());
    return card ? card : Highest(turn.legalCards);
  }
  return turn.isPartnerTakingTrick ? TryDumpEm(turn, true, true) : TakeFromOpponent(turn);
}

std::optional<Card> SpadesBot::LeadAgainstNil(const Turn& turn, const PlayerBase& target, const PlayerBase* partner,
                                              bool stillNeedToMakeBid) const {
  const auto isOut = [&](const PlayerBase& player, const Card& card) {
    return turn.players.TargetIsVoidInSuit(turn.player, player, card, turn.cardsPlayed);
  };
  // The ace of spades stands for the whole suit in this test of whether the target's partner may
  // still hold trumps.
  const bool partnerMayRuff = partner && !isOut(*partner, Card(Suit::Spades, Rank::Ace));
  const Cards useful = Narrow(turn.legalCards, [&](const Card& card) {
    return !isOut(target, card) && !(partnerMayRuff && isOut(*partner, card));
  });
  // The trick is empty, so TryDumpEm leads the lowest of these cards and its two flags have no
  // effect.
  return TryDumpEm(turn.With(useful), stillNeedToMakeBid, true);
}

std::optional<Card> SpadesBot::TakeFromOpponent(const Turn& turn) const {
  const CardView legal = turn.legalCards;
  const Card& winning = *turn.cardTakingTrick;
  // Prefers the highest matching card below the queen, keeping bigger ones back. Against a 9, a
  // hand of 10, jack and king plays the jack; with only king and ace it plays the king.
  const auto highestLowCardOrLowest = [&](auto test) {
    const auto card = Highest(legal, [&](const Card& each) { return test(each) && RankBelowQueen(each); });
    return card ? card : Lowest(legal, test);
  };
  const auto beats = [&](const Card& card) {
    return EffectiveSuit(card) == EffectiveSuit(winning) && RankSort(card) > RankSort(winning);
  };
  if (const auto card = highestLowCardOrLowest(beats)) return card;
  // A trump wins here only because the trick is not yet held by one.
  if (!IsTrump(winning) && Any(legal, Trumps())) return highestLowCardOrLowest(Trumps());
  const auto card = highestLowCardOrLowest(SideCards());
  return card ? card : Lowest(legal);
}

}  // namespace bots
