/*
 * Works out turns, legal cards, taken tricks and bags from the rounds in the game's model, and
 * stores none of the answers. Legal cards are found in steps: first what the trick allows, then
 * the trumps that a leader may add. Results are built round by round from the first, because each
 * round takes over the bags of the one before. Several questions go through virtual methods, so a
 * subclass that changes one of them also changes the answers built on it.
 */
#include "game/rules/core_add_on.h"

#include <algorithm>
#include <array>

#include "game/utils.h"

namespace game {
namespace {

template <class Test>
std::vector<Card> CardsThat(const Hand& hand, Test test) {
  std::vector<Card> cards;
  cards.reserve(hand.cards.size());
  std::ranges::copy_if(hand.cards, std::back_inserter(cards), test);
  return cards;
}

std::int32_t Over(std::int32_t tricks, std::int32_t bid) { return std::max(0, tricks - bid); }

// Of a seat or a team, up to and including that round.
std::int32_t AllBagsOf(const auto* result) { return result ? result->carriedBags + result->bags : 0; }

// A seat without a contract counts as having bid nil.
Bid BidOf(std::int32_t seat, const Round& round) {
  auto* contract = round.GetContract(seat);
  return contract ? contract->bid : Bid();
}

}  // namespace

CoreAddOn::CoreAddOn(Game& game)
    : game_(game),
      suitComparer_(Utils::SuitOrder()),
      rankComparer_(Utils::RankOrder()),
      cardComparer_(Utils::StandardCardComparer()) {}

std::shared_ptr<Round> CoreAddOn::GetCurrentRound() const {
  auto* rounds = Remembered().Rounds();
  return rounds && !rounds->empty() ? rounds->back() : nullptr;
}

std::int32_t CoreAddOn::GetRoundNumber() const {
  auto* rounds = Remembered().Rounds();
  // A model without a list of rounds gives -1, an empty list gives 0.
  return rounds ? static_cast<std::int32_t>(rounds->size()) : -1;
}

Trick* CoreAddOn::GetCurrentTrick() const {
  auto round = GetCurrentRound();
  return round ? GetCurrentTrick(*round) : nullptr;
}

Trick* CoreAddOn::GetCurrentTrick(const Round& round) const {
  auto* tricks = round.Tricks();
  return tricks && !tricks->empty() ? &tricks->back() : nullptr;
}

bool CoreAddOn::IsTrickFinished(const Trick* trick) const { return trick && trick->plays.size() == 4; }

bool CoreAddOn::IsTrickStarted() const {
  auto* trick = GetCurrentTrick();
  return trick && !IsTrickFinished(trick);
}

// Asks the current round without a null test, so a round must have been dealt.
bool CoreAddOn::IsAuctionStarted() const { return GetCurrentRound()->ContainsKey("auction"); }

bool CoreAddOn::IsAuctionFinished() const {
  auto* auction = GetCurrentRound()->Auction();
  return auction && auction->contracts.size() == 4;
}

bool CoreAddOn::IsRoundFinished(const Round& round) const {
  auto* tricks = round.Tricks();
  // A deck of 52 makes 13 tricks. The count alone is not enough, since the last trick is in the
  // list before its four plays are.
  return tricks && tricks->size() >= round.Deck()->cards.size() / 4 && IsTrickFinished(GetCurrentTrick(round));
}

std::optional<Play> CoreAddOn::TakingPlay(const Trick* trick) const {
  if (!trick || trick->plays.empty()) return std::nullopt;
  const Play* best = &trick->plays.front();
  for (auto& play : trick->plays) {
    bool follows = play.card.suit == best->card.suit;
    // Compares with the best play so far, not with the first. After the five of diamonds, the
    // queen of diamonds takes over by rank and then the two of spades as a trump; an ace of
    // diamonds played last neither matches spades nor is a trump, so the two of spades stays.
    if (follows ? rankComparer_.Compare(play.card.rank, best->card.rank) > 0 : IsTrump(play.card)) best = &play;
  }
  return *best;
}

std::optional<Play> CoreAddOn::TryGetSpadesBrokenPlay(const Round& round) const {
  for (auto& trick : *round.Tricks())
    for (auto& play : trick.plays)
      if (play.card.suit == Suit::Spades) return play;
  return std::nullopt;
}

std::vector<Card> CoreAddOn::GetSameSuitCards(const Hand& hand, Suit suit) const {
  return CardsThat(hand, [&](Card card) { return card.suit == suit; });
}

std::vector<Card> CoreAddOn::GetAllExceptTrump(const Hand& hand) const {
  return CardsThat(hand, [&](Card card) { return !IsTrump(card); });
}

std::vector<Card> CoreAddOn::GetTrumps(const Hand& hand) const {
  return CardsThat(hand, [&](Card card) { return IsTrump(card); });
}

std::vector<Card> CoreAddOn::AvailableCards(std::int32_t seat) const {
  auto round = GetCurrentRound();
  return AvailableCards(*round, *GetCurrentTrick(*round), round->GetHand(seat));
}

std::vector<Card> CoreAddOn::AvailableCards(const Round& round, const Trick& trick, const Hand* hand) const {
  return AvailableCards(trick, hand, TryGetSpadesBrokenPlay(round).has_value());
}

std::vector<Card> CoreAddOn::AvailableCards(const Trick& trick, const Hand* hand, bool spadesBroken) const {
  auto cards = AvailableCardsInTrick(trick, hand);
  bool leads = trick.plays.empty();
  // A leader gets the trumps once spades are broken, or if the hand holds nothing else; otherwise
  // there would be no card to play.
  if (hand && leads && (spadesBroken || cards.empty())) {
    auto trumps = GetTrumps(*hand);
    cards.insert(cards.end(), trumps.begin(), trumps.end());
  }
  return cards;
}

std::vector<Card> CoreAddOn::AvailableCardsInTrick(const Trick& trick, const Hand* hand) const {
  if (!hand) return {};
  if (trick.plays.empty()) return GetAllExceptTrump(*hand);
  auto following = GetSameSuitCards(*hand, trick.plays.front().card.suit);
  // Without a card of the led suit any card may be played, trumps included.
  return following.empty() ? hand->cards : following;
}

// A trick still being played counts for nobody, and a round without tricks gives zeros.
std::array<std::int32_t, Players::PlayerCount> CoreAddOn::TakenTricks(const Round& round) const {
  std::array<std::int32_t, Players::PlayerCount> taken{};
  if (auto* tricks = round.Tricks())
    for (auto& trick : *tricks)
      if (IsTrickFinished(&trick)) ++taken.at(TakingPlay(&trick)->seat);
  return taken;
}

std::int32_t CoreAddOn::TakenTricksCount(std::int32_t seat, const Round& round) const {
  return TakenTricks(round).at(seat);
}

Bid CoreAddOn::GetTeamBid(std::int32_t team, const Round& round) const {
  std::int32_t sum = 0;
  // Seats that have yet to bid add the value of a nil bid, so the sum can be asked for during the
  // auction.
  for (std::int32_t seat : Players::MembersOf(team)) sum += BidOf(seat, round).Value();
  return Bid(sum);
}

RoundResult CoreAddOn::ResultAfter(const RoundResult& last, const Round& round) const {
  auto taken = TakenTricks(round);
  RoundResult result;
  for (std::int32_t team : Players::TwoTeams) {
    auto* before = last.GetResult(team);
    // Carried bags add up over the whole game; penalties for them are not taken off here.
    TeamRoundResult theirs{.team = team, .players = {}, .carriedBags = AllBagsOf(before)};
    for (std::int32_t seat : Players::MembersOf(team)) {
      auto bid = BidOf(seat, round);
      theirs.players.push_back({seat, bid, taken.at(seat), Over(taken.at(seat), bid.Value()),
                                AllBagsOf(before ? before->GetPlayerResult(seat) : nullptr)});
    }
    auto sum = theirs.Sum();
    // Taken from the team's sums, not from the players' bags, so one partner's extra tricks make
    // up for the other's missing ones. Bids of 3 and 4 with 5 and 3 tricks give the players 2 and
    // 0 bags, but the team 8 - 7 = 1.
    theirs.bags = Over(sum.tricks, sum.bid.Value());
    result.teamResults.push_back(std::move(theirs));
  }
  return result;
}

RoundResult CoreAddOn::GetRoundResult(const Round& round) const {
  const auto& rounds = *Remembered().Rounds();
  // The round is found by identity, not by content. One that is not in the game's list gets its
  // result without carried bags.
  auto found = std::ranges::find(rounds, &round, [](auto& one) { return one.get(); });
  RoundResult last;
  if (found != rounds.end())
    for (auto earlier = rounds.begin(); earlier != found; ++earlier) last = ResultAfter(last, **earlier);
  return ResultAfter(last, round);
}

std::vector<RoundResult> CoreAddOn::GetFinishedRoundResults() const {
  std::vector<RoundResult> finished;
  RoundResult last;
  if (auto* rounds = Remembered().Rounds())
    for (auto& round : *rounds) {
      last = ResultAfter(last, *round);
      if (IsRoundFinished(*round)) finished.push_back(last);
    }
  return finished;
}

std::optional<RoundResult> CoreAddOn::GetCurrentRoundResult() const {
  if (!IsAuctionStarted()) return std::nullopt;
  return GetRoundResult(*GetCurrentRound());
}

GameResult CoreAddOn::GetGameResult() const {
  GameResult result(GetFinishedRoundResults());
  auto won = game_.rules.TryGetWinner();
  if (won && won->ContainsKey("winner")) {
    // Must be read before the next line moves the value away.
    result.SetWinner(won->Get<std::int32_t>("winner"));
    result.SetWinResult(*std::move(won));
  }
  return result;
}

}  // namespace game
