/*
 * Answers questions about cards under one trump suit and picks a card to play from the answers.
 * How cards rank and which suit they count as comes from Options(), which a derived class
 * supplies, so the class stays abstract and its constructor must not call these methods. TryTakeEm
 * is the way in: it hands the turn to Lead, FollowSuit or Ruff, which build on the small filters
 * and tests at the end of the class. The trump suit is set at construction, and the methods, being
 * const, leave it alone.
 */
#pragma once

#include <algorithm>
#include <array>
#include <source_location>
#include <string_view>

#include "bots/library/game_options.h"
#include "bots/library/turn.h"

namespace bots {

struct SeatAndCard {
  int seat = 0;
  Card card;
};

// What every trick-taking bot can read from cards, and a plain way to play them. The game's options say how cards rank.
// Ties always go to the card that comes first.
class CardPlayer : public IBaseBot {
 public:
  // Suit::Unknown stands for a game or deal without trumps; Lead checks for it before it reasons
  // about trumps.
  explicit CardPlayer(Suit trumpSuit) : trump_(trumpSuit) {}

  // The return type needs its namespace, because inside the class the method's own name hides the
  // enum.
  bots::DeckType DeckType() const final { return Options().DeckType(); }
  bool IsPartnership() const final { return Options().isPartnership; }
  bool IsTwoTeams() const final { return Options().isTwoTeams; }
  Suit TrumpSuit() const final { return trump_; }
  bool CanSeeHand(const PlayersCollectionBase& players, const PlayerBase& player,
                  const PlayerBase& target) const override;

  // ---- Cards by themselves
  Suit EffectiveSuit(const Card& card) const final { return EffectiveSuit(card, trump_); }
  // Taking the trump suit as an argument lets a caller ask how a card would count under another
  // trump than this bot's.
  Suit EffectiveSuit(const Card& card, Suit trumpSuit) const { return Options().EffectiveSuit(card, trumpSuit); }
  int RankSort(const Card& card) const final { return RankSort(card, trump_); }
  int RankSort(const Card& card, Suit trumpSuit) const { return Options().RankSort(card, trumpSuit); }
  // A game with worthless cards overrides this. Such cards are then no trumps, don't count as the
  // card led, and are led only when nothing else is legal.
  bool IsOfValue(const Card&) const override { return true; }
  bool IsTrump(const Card& card) const final { return IsOfValue(card) && EffectiveSuit(card) == trump_; }
  int SuitOrder(Suit suit) const override { return static_cast<int>(suit); }
  int SuitSort(const Card& card) const override;  // suits ordered after trumps come before them
  int HighRankInSuit(Suit suit) const;
  int HighRankInSuit(const Card& card) const { return HighRankInSuit(EffectiveSuit(card)); }

  // ---- Cards among others
  int TrickHighCardIndex(CardView trick) const final;
  bool IsCardHigh(const Card& highestCard, CardView cardsPlayed) const;  // every higher card of its suit is gone
  bool IsCardEffectivelyTheSame(const Card& card, const Card& target, CardView knownCards) const;
  bool AreCardsEquivalent(const Card& c1, const Card& c2, CardView knownCards) const;

  // "0AS1KS": seat 0 played the ace of spades, seat 1 the king
  static std::vector<SeatAndCard> GetCardsPlayedInOrder(std::string_view cardsPlayedInOrder);
  static std::vector<std::vector<SeatAndCard>> GetCardsPlayedByTrick(std::string_view cardsPlayedInOrder, int players);

  // ---- Choosing a card
  std::optional<Card> TryTakeEm(const Turn& turn, bool isDefending) const;
  std::optional<Card> LowestCardFromWeakestSuit(CardView legalCards, CardView cardsPlayed) const;
  std::optional<Card> TrySignalGoodSuit(const PlayerBase& player, CardView legalCards, CardView cardsPlayed,
                                        bool isDefending) const;

  bool returnLog = false;
  // The default argument is evaluated where the call stands, so it names the caller's place and
  // not this one.
  void LogReturn(std::string_view, std::source_location = std::source_location::current()) const {}

 protected:
  // Who is known to have run out of which suit
  struct Voids {
    using BySuit = std::array<bool, SuitRank::allSuits.size()>;
    // Indexed by the suit's number, as Lead does with the trump suit. All start as false: a suit
    // is not void until something shows it.
    BySuit lho{}, rho{}, partner{};
  };
  Voids KnownVoids(const Turn& turn) const;
  Cards SafeToLead(CardView cards, const Voids& voids) const;  // those that no opponent is known to ruff
  Cards ForPartnerToRuff(CardView cards, const Voids& voids) const;
  std::optional<Card> BossOfLongestSuit(CardView cards, CardView cardsPlayed) const;
  std::optional<Card> LowestWinner(CardView cards, CardView trick, Suit suit) const;

  int HighRank(CardView cards, Suit suit) const;  // 0 when there is none
  int CountBetween(int low, int high, Suit suit, CardView cards) const;
  std::vector<Cards> GroupBySuit(CardView cards) const;
  static Cards Join(CardView first, CardView second);

  // ---- Tests for the questions below
  auto OfSuit(Suit suit) const {
    // The suit is captured by value, as the test outlives this call. It also holds the bot's
    // pointer, so it must not outlive the bot.
    return [this, suit](const Card& card) { return EffectiveSuit(card) == suit; };
  }
  auto Trumps() const {
    return [this](const Card& card) { return IsTrump(card); };
  }
  auto SideCards() const {
    // The plain opposite of a trump, so worthless cards pass as well.
    return [this](const Card& card) { return !IsTrump(card); };
  }
  // It captures nothing, so its type can be default-constructed; Lowest and Highest rely on that
  // for their default argument.
  static constexpr auto anyCard = [](const Card&) { return true; };

  template <class Test>
  static int Count(CardView cards, Test test) {
    return static_cast<int>(std::ranges::count_if(cards, test));
  }
  template <class Test>
  static bool Any(CardView cards, Test test) {
    return std::ranges::any_of(cards, test);
  }
  template <class Test>
  static Cards Where(CardView cards, Test test) {
    Cards found;
    found.reserve(cards.size());
    // The cards found keep their order, which the rule for ties depends on.
    std::ranges::copy_if(cards, std::back_inserter(found), test);
    return found;
  }
  template <class Test>
  static Cards Narrow(CardView cards, Test test) {  // keeps them all when none passes
    // Whether any card passes is worked out once, when the lambda is made. Asked for side cards, a
    // hand of trumps alone comes back whole, so a non-empty list never turns empty and filters can
    // be chained.
    return Where(cards, [&, any = Any(cards, test)](const Card& card) { return !any || test(card); });
  }
  template <class Test = decltype(anyCard)>
  std::optional<Card> Lowest(CardView cards, Test test = {}) const {
    return Best(cards, test, [](int rank, int best) { return rank < best; });
  }
  template <class Test = decltype(anyCard)>
  std::optional<Card> Highest(CardView cards, Test test = {}) const {
    return Best(cards, test, [](int rank, int best) { return rank > best; });
  }

 private:
  template <class Test, class Better>
  std::optional<Card> Best(CardView cards, Test test, Better better) const {
    std::optional<Card> best;
    for (const Card& card : cards) {
      // The comparison is strict, so an equal rank does not replace the card already found: with
      // ranks 5, 3, 3 Lowest gives the first 3. Suits are not compared, only ranks. No card
      // passing gives nullopt.
      if (test(card) && (!best || better(RankSort(card), RankSort(*best)))) best = card;
    }
    return best;
  }
  std::optional<Card> Lead(const Turn& turn, bool isDefending) const;
  // No card from FollowSuit or Ruff means that winning is impossible or not worth it; TryTakeEm
  // then throws a low card.
  std::optional<Card> FollowSuit(const Turn& turn, Suit suitLed, int stillToPlay) const;
  std::optional<Card> Ruff(const Turn& turn, Suit suitLed, int stillToPlay, bool isDefending) const;
  bool PartnerWillWin(const Turn& turn, int stillToPlay) const;
  Suit PartnersGoodSuit(const Turn& turn) const;

  Suit trump_;
  // Mutable so that const methods can fill it.
  mutable std::array<int, SuitRank::allSuits.size()> highRankBySuit_{};  // counted on first use
};

}  // namespace bots
