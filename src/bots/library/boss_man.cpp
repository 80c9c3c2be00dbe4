/*
 * Judges whether a card will win the trick under way, from the cards not yet seen and what is
 * known of the opponents' voids. The constructor takes the known cards out of a full deck and
 * finds the suit led and the winning card; PossibleWinner then rules out hopeless cards, and
 * IsSureWinner and IsLikelyWinner weigh the danger from the cards still out before CanWinTrick
 * compares ranks. The static methods need no trick: they count the promising cards of a hand for
 * each suit as trump. The object keeps a reference to the bot, which must outlive it.
 */
#include "bots/library/boss_man.h"

#include <stdexcept>

#include "bots/library/game_options.h"
#include "bots/library/sort_by.h"

namespace bots {
namespace {

Cards HighestFirst(const IBaseBot& bot, CardView cards, Suit suit) {
  Cards found;
  std::ranges::copy_if(cards, std::back_inserter(found),
                       [&](const Card& card) { return bot.EffectiveSuit(card) == suit; });
  SortBy(found, [&](const Card& card) { return -bot.RankSort(card); });
  return found;
}

int CountSuit(const IBaseBot& bot, CardView cards, Suit suit) {
  return static_cast<int>(
      std::ranges::count_if(cards, [&](const Card& card) { return bot.EffectiveSuit(card) == suit; }));
}

std::vector<Suit> SuitsOf(const IBaseBot& bot, CardView cards) {
  std::vector<Suit> suits;
  for (const Card& card : cards) {
    const Suit suit = bot.EffectiveSuit(card);
    if (std::ranges::find(suits, suit) == suits.end()) suits.push_back(suit);
  }
  return suits;
}

void Append(Cards& cards, CardView more) { cards.insert(cards.end(), more.begin(), more.end()); }

}  // namespace

BossMan::BossMan(const IBaseBot& bot, CardView cardsPlayed, CardView playersHand, CardView otherKnownCards,
                 std::optional<CardView> trick, const std::optional<VoidSuits>& opponentsVoidSuits)
    : bot_(bot), numPlayers_(bot.Options().players), outstandingCards_(BuildDeck(bot.DeckType())) {
  Cards known;
  for (const CardView cards : {cardsPlayed, playersHand, otherKnownCards, trick.value_or(CardView{})}) {
    Append(known, cards);
  }
  outstandingCards_.RemoveCards(known);

  if (opponentsVoidSuits) {
    opponentsVoidInSuit_.emplace();
    for (const auto& [suit, isVoid] : *opponentsVoidSuits) {
      const int inDeck = CountSuit(bot, BuildDeck(bot.DeckType()), suit);
      // A suit counts as void too when all its cards are known: with 13 in the deck and 13 seen,
      // nobody can hold one. Suits the deck lacks get no entry.
      if (inDeck > 0) opponentsVoidInSuit_->emplace(suit, isVoid || CountSuit(bot, known, suit) == inDeck);
    }
  }
  if (!trick) return;
  trick_ = Hand(*trick);
  const int winning = bot.TrickHighCardIndex(*trick_);
  // An empty trick stops here with no high card and no suit led, which the methods below read as
  // having the lead. That differs from passing no trick, on which PossibleWinner throws.
  if (winning < 0) return;
  highCardInTrick_ = trick_->at(static_cast<std::size_t>(winning));
  trickSuit_ = bot.EffectiveSuit(*std::ranges::find_if(*trick_, [&](const Card& card) { return bot.IsOfValue(card); }));
}

BossMan::Prospect BossMan::PossibleWinner(const Card& card) const {
  if (!trick_) throw std::logic_error("Call to IsSureWinner when trick is null");
  Prospect prospect{
      .isTrump = bot_.IsTrump(card), .effectiveSuit = bot_.EffectiveSuit(card), .rankSort = bot_.RankSort(card)};
  prospect.isBossInSuit = IsBossInSuit(prospect.effectiveSuit, prospect.rankSort);
  // Once a trump is winning, only another trump can help.
  if (!bot_.IsOfValue(card) || (ContainsTrump() && !prospect.isTrump)) return prospect;

  const bool ledNothing = trickSuit_ == Suit::Unknown;
  prospect.isPossible =
      ledNothing ||
      (prospect.effectiveSuit == trickSuit_ ? prospect.rankSort >= bot_.RankSort(*highCardInTrick_) : prospect.isTrump);
  return prospect;
}

// Compares ranks without looking at suits, except for a first trump. PossibleWinner must therefore
// have excluded discards first, or a king of clubs would seem to beat a nine of hearts led.
bool BossMan::CanWinTrick(const Card& card, bool isTrump, int rankSort, bool isTakingTrick) const {
  if (!highCardInTrick_ || (isTrump && !ContainsTrump())) return true;
  const int high = bot_.RankSort(*highCardInTrick_);
  // When the card may itself be the one winning, a rank no higher than the winner's counts only if
  // it is that very card.
  return isTakingTrick && high >= rankSort ? card.SameAs(*highCardInTrick_) : rankSort > high;
}

bool BossMan::IsSureWinner(const Card& card, bool isTakingTrick) const {
  const Prospect prospect = PossibleWinner(card);
  if (!prospect.isPossible) return false;
  // For the last to play, the cards still out no longer matter; beating the trick is enough.
  const bool isLastToPlay = numPlayers_ == static_cast<int>(trick_->size()) + 1;
  if (isLastToPlay) return CanWinTrick(card, prospect.isTrump, prospect.rankSort, false);

  const auto nobodyRuffs = [&] { return OpponentsVoidIn(bot_.TrumpSuit()); };
  // A boss trump can't be beaten by an unseen card, and a boss in a side suit only by a ruff. Any
  // other card needs opponents void both in trumps and in its own suit.
  const bool isSafe = prospect.isBossInSuit ? prospect.isTrump || nobodyRuffs()
                                            : nobodyRuffs() && OpponentsVoidIn(prospect.effectiveSuit);
  return isSafe && CanWinTrick(card, prospect.isTrump, prospect.rankSort, isTakingTrick);
}

bool BossMan::IsLikelyWinner(const Card& card, bool isTakingTrick) const {
  const Prospect prospect = PossibleWinner(card);
  if (!prospect.isPossible) return false;
  const auto nobodyRuffs = [&] { return OpponentsVoidIn(bot_.TrumpSuit()); };
  const bool nobodyFollows = OpponentsVoidIn(prospect.effectiveSuit);
  // An estimate, not a proof: enough unseen cards of the suit make it probable that the others
  // follow, though one hand might hold them all.
  const bool everybodyFollows = !nobodyFollows && OutstandingInSuit(prospect.effectiveSuit) >= MinOutstandingInSuit();
  const bool isLikely = (prospect.isTrump && nobodyRuffs()) ||
                        (prospect.isBossInSuit && (everybodyFollows || (nobodyFollows && nobodyRuffs())));
  return isLikely && CanWinTrick(card, prospect.isTrump, prospect.rankSort, isTakingTrick);
}

// The holder's own higher cards are not outstanding, so with ace and king in hand both are bosses.
// With none of the suit left out, any rank is one.
bool BossMan::IsBossInSuit(Suit effectiveSuit, int rankSort) const {
  return std::ranges::none_of(outstandingCards_, [&](const Card& card) {
    return bot_.EffectiveSuit(card) == effectiveSuit && bot_.RankSort(card) > rankSort;
  });
}

// Without void information the answer is no. With it, the map needs an entry for each suit asked
// about, trumps included, because at() throws otherwise.
bool BossMan::OpponentsVoidIn(Suit suit) const { return opponentsVoidInSuit_ && opponentsVoidInSuit_->at(suit); }

int BossMan::OutstandingInSuit(Suit suit) const { return CountSuit(bot_, outstandingCards_, suit); }

int BossMan::MinOutstandingInSuit() const {
  // Four players give (20 - 5) / 3 = 5 when leading, and 3 once two cards lie in the trick.
  return (numPlayers_ * 5 - 5) / 3 - (trick_ ? static_cast<int>(trick_->size()) : 0);
}

std::map<Suit, Cards> BossMan::GetWinnersBySuit(const IBaseBot& bot, CardView hand) {
  const Cards& deck = BuildDeck(bot.DeckType());
  std::map<Suit, Cards> winners;
  for (const Suit suit : SuitsOf(bot, hand)) {
    winners[suit] = CardsThatMightTakeTrick(bot, deck, hand, suit);
    Append(winners[suit], BossInOffSuits(bot, deck, hand, suit));
  }
  return winners;
}

// Walks down the suit from the top. Holding K J 5, the ace is a miss, the king wins, the queen is
// a second miss, and one winner plus two misses use up the three cards: only the king is returned.
Cards BossMan::CardsThatMightTakeTrick(const IBaseBot& bot, CardView deck, CardView hand, Suit suit) {
  const Cards held = HighestFirst(bot, hand, suit);
  Cards winners;
  std::size_t misses = 0;  // each higher card held elsewhere costs one of the lower ones here
  for (const Card& next : HighestFirst(bot, deck, suit)) {
    if (winners.size() + misses >= held.size()) break;
    if (next.SameAs(held[winners.size()])) {
      winners.push_back(next);
    } else {
      ++misses;
    }
  }
  return winners;
}

Cards BossMan::BossInOffSuits(const IBaseBot& bot, CardView deck, CardView hand, Suit notSuit) {
  Cards bosses;
  for (const Suit suit : SuitsOf(bot, hand)) {
    if (suit == notSuit) continue;
    const Cards held = HighestFirst(bot, hand, suit);
    const Cards all = HighestFirst(bot, deck, suit);
    // Keeps the unbroken run from the top of the suit: A K J gives ace and king, while K Q without
    // the ace gives nothing.
    const auto run = std::ranges::mismatch(held, all, [](const Card& a, const Card& b) { return a.SameAs(b); });
    bosses.insert(bosses.end(), held.begin(), run.in1);
  }
  return bosses;
}

}  // namespace bots
