/*
 * Chooses the next card in two steps: MakePlan settles on an aim from the bids, the tricks taken
 * and the sure trump tricks, and Pursue hands the turn to the routine for that aim. A Turn gathers
 * the state that both steps read. Taking and avoiding tricks are handled here, with TryDumpEm also
 * serving the play against nils. Most routines return an empty result to say that their approach
 * does not fit, and the caller then picks a low card.
 */
#include "bots/library/sort_by.h"
#include "bots/library/spades_bot.h"

namespace bots {
namespace {

// Values a bid as if it will be made: 4 tricks give 40. A nil gives 100 until a trick is taken and
// -100 afterwards, and a missing player also gives -100.
int PointsOf(const PlayerBase* player) {
  if (!player) return -100;
  const SpadesBid bid(player->bid);
  if (bid.IsNil()) return player->handScore <= 0 ? 100 : -100;
  return 10 * bid.Tricks();
}

}  // namespace

std::optional<Card> SpadesBot::SuggestNextCard(const CardState& state, bool recallingForPartnerNil) {
  // Covers a forced card and also an empty list, so the code below can rely on having a real
  // choice.
  if (state.legalCards.size() < 2) return Lowest(state.legalCards);
  const PlayersCollectionBase players(*this, state.players);
  const Turn turn{.player = state.player,
                  .players = players,
                  .trick = state.trick,
                  .legalCards = state.legalCards,
                  .cardsPlayed = state.cardsPlayed,
                  .cardTakingTrick = state.cardTakingTrick,
                  .trickTaker = state.trickTaker ? &*state.trickTaker : nullptr,
                  .isPartnerTakingTrick = state.isPartnerTakingTrick && !recallingForPartnerNil,
                  .recallingForPartnerNil = recallingForPartnerNil};
  const Plan plan = MakePlan(turn);
  // The second call cannot recurse again: it drops the partner, and MakePlan asks for a fresh
  // start only when there is one.
  if (plan.aim == Aim::StartAfreshWithoutPartner) return SuggestNextCard(state, true);
  return Pursue(plan, turn);
}

// The order of the tests sets the priorities. An own nil that still stands comes before the
// partner's, and both come before breaking an opponent's nil or counting tricks.
SpadesBot::Plan SpadesBot::MakePlan(const Turn& turn) const {
  const PlayerBase& player = turn.player;
  const PlayersCollectionBase& players = turn.players;
  if (SpadesBid(player.bid).IsNoBid()) return {Aim::TakeTricks};

  const PlayerBase* partner = turn.recallingForPartnerNil ? nullptr : players.PartnerOf(player);
  if (partner && IsStillNil(player)) return {Aim::DuckForOwnNil};
  if (partner && IsNil(*partner)) return {IsStillNil(*partner) ? Aim::ProtectNil : Aim::StartAfreshWithoutPartner};

  const Hand hand(player.hand);
  const int tricksLeft = static_cast<int>(hand.size());
  const int sureTricks = CountSureTricks(hand, turn.cardsPlayed);
  const bool stillNeed = ShouldTryToMakeBid(player, partner, sureTricks, tricksLeft);
  if (ShouldTryToBustNil(players, player)) return {Aim::BustNil, stillNeed};
  // Reached by a nil bidder who has no partner in this plan, or whose nil is already broken.
  if (IsNil(player)) return {Aim::DuckForOwnNil};
  if (stillNeed || ShouldTryToSetOpponents(player, partner, players, sureTricks, tricksLeft)) return {Aim::TakeTricks};
  return {Aim::AvoidTricks};
}

std::optional<Card> SpadesBot::Pursue(const Plan& plan, const Turn& turn) {
  switch (plan.aim) {
    case Aim::DuckForOwnNil:
    case Aim::AvoidTricks:
      return TryDumpEm(turn, false, true);
    case Aim::ProtectNil:
      return TryProtectNil(turn);
    case Aim::BustNil:
      return TryBustNil(turn, plan.stillNeedToMakeBid);
    // TakeTricks ends up here. StartAfreshWithoutPartner does not, because SuggestNextCard has
    // already acted on it.
    default:
      return TryTakeEm(turn);
  }
}

// Walks down the trumps that are played or held, letting gap count the higher ones still unseen.
// Holding king and queen with the ace unseen, the king pays for the gap and the queen counts,
// giving 1; once the ace is played both count.
int SpadesBot::CountSureTricks(const Hand& hand, CardView cardsPlayed) const {
  const Cards mine = Where(hand, Trumps());
  Cards known = Join(Where(cardsPlayed, Trumps()), mine);
  SortBy(known, HighestFirst());
  int expected = HighRankInSuit(TrumpSuit());
  int gap = 0;
  int count = 0;
  for (const Card& trump : known) {
    const int rank = RankSort(trump);
    gap += expected - rank;
    expected = rank - 1;
    // Played trumps close gaps in the ranks but are not tricks of ours.
    if (!Any(mine, [&](const Card& card) { return RankSort(card) == rank; })) continue;
    // A missing higher trump costs one of those below it.
    if (gap <= 0) {
      ++count;
    } else {
      --gap;
    }
  }
  return count;
}

// True only while the bid is both reachable and not yet assured. Needing 4 with 6 tricks left and
// 2 sure ones gives true; with 4 sure ones, or only 3 tricks left, it gives false.
bool SpadesBot::ShouldTryToMakeBid(const PlayerBase& player, const PlayerBase* partner, int sureTricks,
                                   int tricksLeft) const {
  int need = TricksBid(player) - player.handScore;
  if (partner) need += TricksBid(*partner) - partner->handScore;
  return need <= tricksLeft && need > sureTricks;
}

bool SpadesBot::ShouldTryToSetOpponents(const PlayerBase& player, const PlayerBase* partner,
                                        const PlayersCollectionBase& players, int sureTricks, int tricksLeft) const {
  if (!options_.isPartnership) return false;
  const PlayerBase& lho = players.Lho(player);
  const PlayerBase& rho = players.Rho(player);

  if (options_.playTo == PlayTo::Score) {
    const auto ours = player.gameScore + PointsOf(&player) + PointsOf(partner);
    const auto theirs = lho.gameScore + PointsOf(&lho) + PointsOf(&rho);
    // Setting the opponents is pointless if our side reaches the winning score on its bids and
    // stays ahead of theirs.
    if (ours >= options_.gameOverScore && theirs < ours) return false;
  }

  const int oppBid = TricksBid(lho) + TricksBid(rho);
  if (options_.tenBagsPenalty) {
    // Limits the overtricks risked for a set. With 13 tricks, our bid of 5 and theirs of 6,
    // holding them to 5 takes 3 more than we bid, over the cap of 6 / 3 = 2, so no attempt is
    // made.
    const int cap = std::min(oppBid / 3, 9 - GetBags(player));
    const int ourBid = TricksBid(player) + (partner ? TricksBid(*partner) : 0);
    if (std::max(MaxTricks() - ourBid - oppBid + 1, 0) > cap) return false;
  }
  // A nil bidder's tricks reduce what the opponents still need only when the options let them help
  // the team bid.
  const auto taken = [this](const PlayerBase& opponent) {
    const bool counts = !IsNil(opponent) || options_.failedNilBags == FailedNilBags::HelpsTeamBid;
    return counts ? opponent.handScore : 0;
  };
  const int need = oppBid - taken(lho) - taken(rho);
  return need <= tricksLeft && need > sureTricks;
}

std::optional<Card> SpadesBot::TryTakeEm(const Turn& turn) const {
  if (turn.trick.empty()) return Lead(turn);
  // Playing last, the bot leaves the trick to a nil bidder who is about to win it, since that
  // breaks the nil.
  const bool leaveItToNil =
      turn.IsLastToPlay() && !turn.isPartnerTakingTrick && turn.trickTaker && IsStillNil(*turn.trickTaker);
  if (!leaveItToNil && (!turn.isPartnerTakingTrick || ShouldOvertakePartner(turn))) {
    if (const auto card = FollowsSuit(turn) ? FollowSuit(turn) : Ruff(turn)) return card;
  }
  return LowestCardFromWeakestSuit(turn.legalCards, turn.cardsPlayed);
}

// Looks for a boss card among the safe leads first, and only then for a low card in a suit the
// partner may be able to ruff.
std::optional<Card> SpadesBot::Lead(const Turn& turn) const {
  const Voids voids = KnownVoids(turn);
  const Cards safe = SafeToLead(turn.legalCards, voids);
  if (const auto boss = BossOfLongestSuit(safe, turn.cardsPlayed)) return boss;
  return LowestCardFromWeakestSuit(ForPartnerToRuff(safe, voids), turn.cardsPlayed);
}

std::optional<Card> SpadesBot::FollowSuit(const Turn& turn) const {
  const Card& led = turn.trick.front();
  // A ruffed side suit cannot be won by following. Leaving here also means the rank comparisons
  // below stay within one suit.
  if (!IsTrump(led) && Any(turn.trick, Trumps())) return std::nullopt;
  if (turn.IsLastToPlay()) return LowestWinner(turn.legalCards, turn.trick, EffectiveSuit(led));

  const Card high = *Highest(turn.legalCards);
  if (IsCardHigh(high, turn.cardsPlayed)) return high;

  // With four players this is the seat with two cards already down and one player still to come.
  const bool isThird = turn.trick.size() + 2 == turn.players.size();
  if (!IsPartnership() || !isThird || RankSort(high) <= RankSort(*turn.cardTakingTrick)) return std::nullopt;
  const Cards known = Join(turn.cardsPlayed, turn.legalCards);
  const auto asGoodAsHigh = [&](const Card& card) { return IsCardEffectivelyTheSame(card, high, known); };
  // Overtaking a partner's card that is as good as ours would waste a high card.
  if (turn.isPartnerTakingTrick && asGoodAsHigh(*turn.cardTakingTrick)) return std::nullopt;
  // Of equivalent cards the lowest is played: from queen and jack the jack does the same work.
  return Lowest(turn.legalCards, asGoodAsHigh);
}

std::optional<Card> SpadesBot::Ruff(const Turn& turn) const {
  // Second to play, a trump is held back if the next player is void in the suit led and could
  // overruff it.
  const bool lhoWouldOverruff = IsPartnership() && turn.trick.size() == 1 &&
                                turn.players.LhoIsVoidInSuit(turn.player, turn.trick.front(), turn.cardsPlayed);
  return lhoWouldOverruff ? std::nullopt : LowestWinner(turn.legalCards, turn.trick, TrumpSuit());
}

bool SpadesBot::ShouldOvertakePartner(const Turn& turn) const {
  // Our own hand is added to the played cards, so a partner's queen counts as high when we hold
  // the king and the ace is gone.
  return !turn.IsLastToPlay() && !IsCardHigh(*turn.cardTakingTrick, Join(turn.cardsPlayed, Hand(turn.player.hand)));
}

// Sheds the highest card that still loses, keeping low ones for later tricks. While the bid needs
// tricks, it gives up cards below the queen instead and keeps the big ones.
std::optional<Card> SpadesBot::TryDumpEm(const Turn& turn, bool stillNeedToMakeBid, bool playSafe) const {
  const CardView trick = turn.trick;
  const CardView legalCards = turn.legalCards;
  if (trick.empty()) return Lowest(legalCards);
  const auto below = [this](int top, auto test) {
    // Captures by copy because the returned predicate outlives the parameters top and test.
    return [=, this](const Card& card) { return test(card) && RankSort(card) < top; };
  };
  const auto lowSideCards = [this](const Card& card) { return !IsTrump(card) && RankBelowQueen(card); };
  const bool ruffed = Any(trick, Trumps());

  if (FollowsSuit(turn)) {
    if (ruffed && !IsTrump(trick.front())) {
      if (!stillNeedToMakeBid) return Highest(legalCards);
      if (const auto card = Highest(legalCards, LowCards())) return card;
    } else {
      const int top = HighRank(trick, EffectiveSuit(trick.front()));
      // Under a 10, a hand of jack, 8 and 4 plays the 8.
      if (const auto card = Highest(legalCards, below(top, anyCard))) return card;
      // When no card stays under and the bot is last, it wins anyway, so its highest goes. Earlier
      // in the trick, playSafe falls through to the lowest in the hope of being beaten.
      if (!playSafe || turn.IsLastToPlay()) return Highest(legalCards);
    }
  } else if (stillNeedToMakeBid) {
    if (const auto card = Highest(legalCards, lowSideCards)) return card;
  } else {
    if (ruffed) {
      if (const auto card = Highest(legalCards, below(HighRank(trick, TrumpSuit()), Trumps()))) return card;
    }
    if (const auto card = Highest(legalCards, SideCards())) return card;
    // Only trumps are left and any of them takes the lead in the trick, so the highest is used up.
    if (!ruffed) return Highest(legalCards);
  }
  return LowestDiscard(legalCards);
}

std::optional<Card> SpadesBot::LowestDiscard(CardView legalCards) const {
  const auto card = Lowest(legalCards, SideCards());
  return card ? card : Lowest(legalCards);
}

bool SpadesBot::FollowsSuit(const Turn& turn) const {
  // Testing one card is enough because legal cards are either all of the suit led or contain none
  // of it. Both lists must be non-empty.
  return EffectiveSuit(turn.legalCards.front()) == EffectiveSuit(turn.trick.front());
}

}  // namespace bots
