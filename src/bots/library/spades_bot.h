#pragma once

#include "bots/library/base_bot.h"
#include "bots/library/spades_bid.h"
#include "bots/library/spades_options.h"

namespace bots {

// The Spades player: values its hand, bids, and plays to make the bid, to cover its partner's nil or to break an
// opponent's. The same question always gets the same answer.
class SpadesBot : public BaseBot<SpadesOptions> {
 public:
  using BidState = SuggestBidState<SpadesOptions>;
  using CardState = SuggestCardState<SpadesOptions>;

  using BaseBot::BaseBot;

  int SuitOrder(Suit suit) const override;
  int MaxTricks() const;

  // ---- Bidding
  BidBase SuggestBid(const BidState& state) override;
  double EstimatedTricks(const Hand& hand) const;
  std::optional<BidBase> TryNilBid(Hand hand, double est) const;

  // ---- Passing cards, for rules that let a nil bidder exchange some; nothing is ever discarded
  Cards SuggestPass(const SuggestPassState<SpadesOptions>& state) override;
  Cards SuggestDiscard(const SuggestDiscardState<SpadesOptions>& state) override;

  // ---- Playing; no card when none is legal
  std::optional<Card> SuggestNextCard(const CardState& state) override { return SuggestNextCard(state, false); }
  virtual std::optional<Card> SuggestNextCard(const CardState& state, bool recallingForPartnerNil);
  std::optional<Card> TryTakeEm(const Turn& turn) const;
  std::optional<Card> TryDumpEm(const Turn& turn, bool stillNeedToMakeBid, bool playSafe) const;
  std::optional<Card> TryProtectNil(const Turn& turn) const;
  std::optional<Card> TryBustNil(const Turn& turn, bool stillNeedToMakeBid) const;

  // ---- Judging the round
  int CountSureTricks(const Hand& hand, CardView cardsPlayed) const;
  bool ShouldTryToMakeBid(const PlayerBase& player, const PlayerBase* partner, int sureTricks, int tricksLeft) const;
  bool ShouldTryToSetOpponents(const PlayerBase& player, const PlayerBase* partner,
                               const PlayersCollectionBase& players, int sureTricks, int tricksLeft) const;
  static bool ShouldTryToBustNil(const PlayersCollectionBase& players, const PlayerBase& player);
  static int GetBags(const PlayerBase& player) { return GetBags(player.gameScore); }
  static int GetBags(std::int64_t gameScore) { return static_cast<int>((gameScore % 10 + 10) % 10); }

  // ---- Reading cards
  bool RankBelowQueen(const Card& card) const;
  int TargetHighRankInSuit(const PlayerBase& target, Suit suit, CardView knownCards) const;  // 0: it can hold none
  int CountGapsBetweenCards(const Card& high, const Card& low, CardView knownCards) const;

 protected:
  // What to attempt is decided apart from attempting it, so that a weaker player can fail at either.
  enum class Aim { DuckForOwnNil, ProtectNil, StartAfreshWithoutPartner, BustNil, AvoidTricks, TakeTricks };
  struct Plan {
    Aim aim;
    bool stillNeedToMakeBid = false;
  };
  virtual std::optional<Card> Pursue(const Plan& plan, const Turn& turn);

  // Whether to win a trick that the partner is winning so far
  virtual bool ShouldOvertakePartner(const Turn& turn) const;
  // A trick to be won from an opponent, while another opponent's nil has escaped it
  virtual std::optional<Card> TakeFromOpponent(const Turn& turn) const;

 private:
  double RuffingValue(CardView sideCards, double trumps) const;
  double TrumpValue(CardView trumps) const;
  double SideValue(CardView sideCards) const;
  BidBase BidFor(double est, const std::vector<BidBase>& legalBids, const PlayerBase* partner) const;

  Plan MakePlan(const Turn& turn) const;
  std::optional<Card> Lead(const Turn& turn) const;
  std::optional<Card> FollowSuit(const Turn& turn) const;
  std::optional<Card> Ruff(const Turn& turn) const;
  std::optional<Card> LeadForNil(const Turn& turn, const PlayerBase& partner, CardView known) const;
  std::optional<Card> CoverNil(const Turn& turn, const PlayerBase& partner, CardView known) const;
  std::optional<Card> LeadAgainstNil(const Turn& turn, const PlayerBase& target, const PlayerBase* partner,
                                     bool stillNeedToMakeBid) const;
  std::optional<Card> LowestDiscard(CardView legalCards) const;
  bool FollowsSuit(const Turn& turn) const;

  static int TricksBid(const PlayerBase& player) { return SpadesBid(player.bid).Tricks(); }
  static bool IsNil(const PlayerBase& player) { return SpadesBid(player.bid).IsNil(); }
  static bool IsStillNil(const PlayerBase& player) { return IsNil(player) && player.handScore == 0; }
  auto HighestFirst() const {
    return [this](const Card& card) { return -RankSort(card); };
  }
  auto LowCards() const {
    return [this](const Card& card) { return RankBelowQueen(card); };
  }
};

}  // namespace bots
