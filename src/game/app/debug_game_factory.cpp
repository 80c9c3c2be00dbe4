/*
 * Builds games that start in a chosen situation, such as a score, a nearly finished round or a
 * special hand. Most methods describe a round as a Scene and add it to a Draft, which deals a deck
 * so that each named card reaches its seat and appends the round to a bare game. Finish then opens
 * the next round or trick and stores the result, and FromState loads that save as a playable game.
 * Rounds are written into the model and not played, so bids, tricks and turn must fit together by
 * themselves. A few methods just pick a seed or a config for the normal factory.
 */
#include "game/app/debug_game_factory.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <initializer_list>
#include <stdexcept>
#include <utility>

#include "game/app/game_config.h"
#include "game/deal/dealer.h"
#include "game/deal/deck_factory.h"
#include "game/deal/round_features.h"
#include "game/deal/round_seed_provider.h"
#include "game/flow/game_actions.h"
#include "game/persistence/data_strings.h"
#include "game/persistence/game_saver.h"
#include "game/rules/core_add_on.h"
#include "game/utils.h"

namespace game {
namespace {

// Play goes round in this order, each seat being the left-hand neighbour of the one before. Lists
// of four bids follow it too.
constexpr std::int32_t South = Players::SouthSeat, West = Players::WestSeat, North = Players::NorthSeat,
                       East = Players::EastSeat;
constexpr std::int32_t allTricks = 13;
constexpr auto allSpades = "ASKSQSJSTS9S8S7S6S5S4S3S2S";

// A round as it shall stand. Cards that nobody names come from a pile.
struct Scene {
  // With East dealing, South is the first to act, so the two defaults belong together. A scene
  // that changes the dealer usually has to name the turn as well.
  std::int32_t dealer = East;
  std::int32_t turn = South;
  std::vector<Contract> auction{};
  std::vector<Trick> tricks{};
  std::vector<Play> held{};  // what the seats still have to play

  // Leaves the last trick for the player to see.
  void TakeBackLastTrick() {
    // The cards stay with their seats and only stop being played. They are copied before the trick
    // goes, since this refers into it; there must be at least one trick.
    auto& last = tricks.back().plays;
    held.insert(held.end(), last.begin(), last.end());
    tricks.pop_back();
  }
};

// Bids are indexed by seat number: {12, 1, 0, 3} is 12 for South, 1 for West, nil for North and 3
// for East. The blind flag goes to all four bids, not just to nils.
std::vector<Contract> CreateAuction(const std::array<std::int32_t, 4>& bids, bool isBlind = false) {
  std::vector<Contract> auction;
  for (auto seat : Players::Seats) auction.push_back({seat, Bid(bids.at(seat), isBlind)});
  return auction;
}

std::vector<Play> Held(std::int32_t seat, std::string_view cards) {
  std::vector<Play> held;
  for (Card card : CardsFromDataString(cards)) held.push_back({seat, card});
  return held;
}

// Whole tricks that the wanted seats take, dealt from one list of cards.
class WonTricks {
 public:
  // From the ace of spades down, suit by suit: who leads or trumps with the next card, takes the trick.
  static WonTricks CreateWonTricks() {
    auto cards = Deck::CreateUspcc().cards;
    auto comparer = Utils::StandardCardComparer();
    // Descending, so each trick's winner draws the best card left. This holds even when someone
    // else leads: 13 spades fill three tricks and give the fourth winner the two of spades, which
    // trumps the next suit's lead. In later tricks the winner's and the leader's cards share a
    // suit.
    std::ranges::sort(cards, [&](Card a, Card b) { return comparer.Compare(a, b) > 0; });
    return WonTricks(std::move(cards));
  }
  // Rank by rank, each led by its spade. Two players of equal strength could have played like this.
  static WonTricks CreateDrawTricks() {
    std::vector<Card> cards;
    // Leaves out the aces, so there are 48 cards for at most 12 tricks. The four aces come from
    // the pile and make up the last trick, one for each seat.
    for (auto rank = static_cast<int>(Rank::King); rank >= static_cast<int>(Rank::Two); --rank)
      for (Suit suit : {Suit::Spades, Suit::Diamonds, Suit::Clubs, Suit::Hearts})
        cards.push_back({suit, static_cast<Rank>(rank)});
    return WonTricks(std::move(cards));
  }

  // The winner leads all but the first.
  WonTricks& Add(std::int32_t winner, std::int32_t count, std::int32_t firstLead) {
    // Add(West, 5, South) makes five tricks for West, the first led by South and the other four by
    // West. A count of zero adds nothing.
    for (auto leader = firstLead; count > 0; --count, leader = winner) AddOne(winner, leader);
    return *this;
  }

  operator std::vector<Trick>() const { return tricks_; }

 private:
  explicit WonTricks(std::vector<Card> cards) : cards_(std::move(cards)) {}

  void AddOne(std::int32_t winner, std::int32_t leader) {
    std::array<Card, Players::PlayerCount> dealt;
    // Cards go to the winner first, then to the leader, then to the rest, so the winner's is the
    // highest of the four. Running out of cards throws: a full deck is enough for 13 tricks.
    dealt.at(winner) = cards_.at(next_++);
    if (leader != winner) dealt.at(leader) = cards_.at(next_++);
    for (auto seat : Players::Seats)
      if (seat != winner && seat != leader) dealt.at(seat) = cards_.at(next_++);
    auto& trick = tricks_.emplace_back();
    // Plays are added in turn from the leader on, not in the order of dealing, because the first
    // play decides the suit to follow.
    for (auto seat = leader; trick.plays.size() < dealt.size(); seat = Players::LeftHandSeat(seat))
      trick.Add({seat, dealt.at(seat)});
  }

  std::vector<Card> cards_;
  std::size_t next_ = 0;
  std::vector<Trick> tricks_;
};

std::vector<Hand> ToHands(const Scene& scene) {
  std::vector<Hand> hands;
  // Creates the hands in seat order, so that a seat number can serve as index below.
  for (auto seat : Players::Seats) hands.push_back({seat, {}});
  auto add = [&](const std::vector<Play>& plays) {
    for (auto& [seat, card] : plays) hands.at(seat).cards.push_back(card);
  };
  // Played cards count as well, since a round keeps its whole deal next to its tricks.
  for (auto& trick : scene.tricks) add(trick.plays);
  add(scene.held);
  return hands;
}

Deck CreateDebugDeck(const std::vector<Hand>& hands, std::int32_t dealer) {
  // The seed is a constant 0 and has nothing to do with the seed in the game's config.
  RoundSeedProvider seeds(0, SeedDefaults::RoundSeedRange);
  return DealerAddOn::FromHands(SeedDeckFactory(seeds).CreateDeck().deck, hands, dealer);
}

// Who has played to an open trick while the right-hand neighbour hasn't, has begun it.
void PutInOrder(std::vector<Trick>& tricks) {
  for (auto& trick : tricks) {
    if (trick.plays.size() == Players::PlayerCount) continue;
    // With plays from South, West and East, only East lacks its right-hand neighbour North, so
    // East has begun and the order becomes East, South, West. South and North alone would give two
    // beginners and throw, as does an open trick that isn't the last.
    auto begins = [&](const Play& play) { return !trick.GetPlay(Players::RightHandSeat(play.seat)); };
    if (&trick != &tricks.back() || std::ranges::count_if(trick.plays, begins) != 1)
      throw std::invalid_argument("only neighbours can be one card ahead of the others");
    std::ranges::rotate(trick.plays, std::ranges::find_if(trick.plays, begins));
  }
}

}  // namespace

// A game without players, features and save: only its rounds count.
class DebugGameFactory::Draft {
 public:
  // Only what Add and Finish need: the core rules, rounds from seeds, the actions, and an empty
  // list for Add to append to.
  explicit Draft(std::shared_ptr<Config> config) : game_(std::make_shared<Game>(std::move(config))) {
    game_->rules.Register(std::make_shared<CoreAddOn>(*game_));
    game_->Register(Config(), std::make_shared<SeedRoundsFeature>());
    GameActions::AddTo(*game_);
    GameModel(*game_->model).SetRounds({});
  }

  const ISpadesCoreAddOn& Core() const { return CoreOf(*game_); }
  // The deal moves on to the left from round to round. East starts, so that South acts first.
  std::int32_t NextDealer() const {
    auto round = Core().GetCurrentRound();
    return round ? Players::LeftHandSeat(round->Dealer()) : East;
  }
  // Who comes next after these tricks.
  std::int32_t TurnAfter(const std::vector<Trick>& tricks, std::int32_t dealer) const {
    // Three cases: before the first trick the dealer's left-hand neighbour, after a full trick its
    // taker, within an open one the seat to the left of the last play. An open trick must
    // therefore be in playing order and hold at least one card.
    if (tricks.empty()) return Players::LeftHandSeat(dealer);
    auto& last = tricks.back();
    return Core().IsTrickFinished(&last) ? Core().TakingPlay(&last)->seat
                                         : Players::LeftHandSeat(last.plays.back().seat);
  }

  std::vector<Hand> Deal(std::int32_t dealer, const Deck& deck) const {
    return game_->rules.GetAddOn<IDealerAddOn>()->Deal(dealer, deck);
  }

  Draft& Add(const Scene& scene) { return Add(scene, CreateDebugDeck(ToHands(scene), scene.dealer)); }
  Draft& Add(const Scene& scene, Deck deck) {
    // The hands are dealt before the deck is moved into the round on the next line; the other way
    // round there would be nothing left to deal.
    auto hands = Deal(scene.dealer, deck);
    auto round = std::make_shared<Round>(std::move(deck), std::move(hands), scene.dealer, scene.turn);
    round->SetAuction({scene.auction});
    *round->Tricks() = scene.tricks;
    GameModel(*game_->model).Rounds()->push_back(std::move(round));
    return *this;
  }

  // Finished rounds that bring a team to this score and leave the other team's as it is.
  Draft& AddScore(std::int32_t score, std::int32_t team) {
    bool isGood = score >= 0;
    // Counts in tricks of ten points, so a score is cut to a multiple of ten and capped at 500
    // either way. A score of 0 adds no rounds.
    auto left = std::min(std::abs(score) / 10, 50);
    // Keeps the bids in ContractScene high enough. The opponents get at most NilOffset() - 1
    // tricks from a lost contract and so always miss their own bid of NilOffset(), which has to
    // cancel out their nil.
    auto most = NilOffset() - 2;
    // A contract that goes the other way first, and one for all tricks, come to the difference of both.
    for (auto rest = left % allTricks; rest > 0; rest -= most) {
      Add(ContractScene(allTricks - std::min(rest, most), !isGood, team));
      Add(ContractScene(allTricks, isGood, team));
    }
    for (; left >= allTricks; left -= allTricks) Add(ContractScene(allTricks, isGood, team));
    return *this;
  }

  // A team bids so many tricks and takes just these, or one less. The others win as much with a nil as they lose with
  // their contract.
  Scene ContractScene(std::int32_t bid, bool isMade, std::int32_t team) const {
    // One member takes all of the team's tricks, and the partner's bid of 1 only completes the
    // sum. Of the opponents, the right-hand one takes the rest and the left-hand one keeps the
    // nil. A lost bid of 13 is 12 + 1 with 12 tricks taken.
    auto dealer = NextDealer();
    auto seat = Players::MembersOf(team).front();
    auto partner = Players::OppositeOf(seat);
    auto opponent = Players::RightHandSeat(seat);
    auto taken = isMade ? bid : bid - 1;
    return {.dealer = dealer,
            .turn = partner,
            .auction = {{seat, Bid(bid - 1)},
                        {partner, Bid(1)},
                        {Players::LeftHandSeat(seat), Bid(0)},
                        {opponent, Bid(NilOffset())}},
            .tricks = WonTricks::CreateWonTricks()
                          .Add(seat, taken, Players::LeftHandSeat(dealer))
                          .Add(opponent, allTricks - taken, seat)};
  }

  // Opens what comes next: a round, or a trick.
  DictionarySave Finish() const {
    // A finished round is followed by a new one with an open auction. A scene with all its bids
    // and only whole tricks gets its next trick; an unfinished auction or a trick under way is
    // left as it is. These actions change the draft's game, although the method is const.
    auto round = Core().GetCurrentRound();
    if (!round || Core().IsRoundFinished(*round)) {
      game_->actions.Execute<StartRoundAction>();
      game_->actions.Execute<StartAuctionAction>();
    }
    if (Core().IsAuctionFinished() && !Core().IsTrickStarted()) game_->actions.Execute<StartTrickAction>();
    return AsSave(*game_);
  }

 private:
  // The bid that costs as much as a nil wins.
  std::int32_t NilOffset() const { return ScoreDefaults::NilPenalty(GameConfig(game_->config).ScoreTarget()) / -10; }

  // Copies of a draft share this game, so adding to one would change the other as well.
  std::shared_ptr<Game> game_;
};

DebugGameFactory::Draft DebugGameFactory::NewDraft(std::initializer_list<KeyContainer::Entry> changes) const {
  auto config = factory_.CreateConfig("debug");
  // The changes must be in the config before the draft exists, because AddScore reads the score
  // target from it to work out the bids.
  for (auto& [key, value] : changes) config->Set(key, value);
  GameFactory::DrawSeed(*config);
  return Draft(std::move(config));
}

// The save exists in memory only and holds both model and config, so changed rules come back along
// with the rounds.
DictionarySave DebugGameFactory::AsSave(const Game& game) {
  DictionarySave save;
  GameSaver(save).Save(*game.model, *game.config);
  return save;
}

// The draft's own game is dropped here. What is returned is a new one, loaded from the save.
std::shared_ptr<Game> DebugGameFactory::FromState(const Draft& draft) const { return FromSave(draft.Finish()); }

std::shared_ptr<Game> DebugGameFactory::FromSeed(std::int32_t seed) const {
  auto config = factory_.CreateConfig("debug");
  config->Set(GameConfig::SeedKey, seed);
  return factory_.CreateNormal(std::move(config));
}

std::shared_ptr<Game> DebugGameFactory::FromDealer(std::int32_t dealer) const {
  // No dealer is set; each seat stands for a fixed seed, so the result hangs on what the normal
  // factory makes of it. South and any unknown number get seed 1.
  switch (dealer) {
    case West:
      return FromSeed(3);
    case North:
      return FromSeed(13);
    case East:
      return FromSeed(25);
    default:
      return FromSeed(1);
  }
}

std::shared_ptr<Game> DebugGameFactory::FromTutorial() const {
  return factory_.CreateOnboarding(factory_.CreateOnboardingConfig("debug"));
}

std::shared_ptr<Game> DebugGameFactory::FromBiddingTutorial() const {
  return factory_.CreateNormal(factory_.CreateBidOnboardingConfig("debug"));
}

std::shared_ptr<Game> DebugGameFactory::FromResumeState(const std::vector<Hand>& hands) const {
  auto draft = NewDraft();
  // The given hands are what the seats still hold. All bids are 1, since only the cards are known.
  Scene scene{.auction = CreateAuction({1, 1, 1, 1})};
  for (auto& [seat, cards] : hands)
    for (Card card : cards) scene.held.push_back({seat, card});

  // What else the pile gives a seat, it has played.
  auto& tricks = scene.tricks;
  // Deals full hands around the held cards. A seat with 10 cards left has thus played 3, which go
  // into the first three tricks, one each. These cards are just fillers and need not follow suit.
  for (auto& [seat, cards] : draft.Deal(East, CreateDebugDeck(ToHands(scene), East))) {
    std::size_t number = 0;
    for (Card card : cards) {
      if (std::ranges::count(scene.held, Play{seat, card})) continue;
      if (number == tricks.size()) tricks.emplace_back();
      tricks.at(number++).Add({seat, card});
    }
  }
  // Has to come before TurnAfter, which takes the last play of an open trick as the latest.
  PutInOrder(tricks);
  scene.turn = draft.TurnAfter(tricks, East);
  return FromState(draft.Add(scene));
}

std::shared_ptr<Game> DebugGameFactory::FromScore(std::int32_t score) const {
  auto tens = score / 10;
  // 249 gives 24 tens and a game to 250, while 250 gives 25 and a game to 500. Below zero, -239
  // still goes to 250 and -240 to 500.
  auto target = tens >= -23 && tens <= 24 ? ScoreTarget::Target250 : ScoreTarget::Target500;
  return FromState(NewDraft({{GameConfig::ScoreKey, target}}).AddScore(score, Players::ThisTeam));
}

std::shared_ptr<Game> DebugGameFactory::FromBothTeamScore(std::int32_t score, ScoreTarget target) const {
  // AddScore leaves the other team's score alone, so the two calls don't disturb each other. The
  // first may already reach the target, as rounds are only appended and no game ends in between.
  auto draft = NewDraft({{GameConfig::ScoreKey, target}});
  return FromState(draft.AddScore(score, Players::ThisTeam).AddScore(score, Players::OpponentTeam));
}

std::shared_ptr<Game> DebugGameFactory::FromBothTeamScore240() const {
  return FromBothTeamScore(240, ScoreTarget::Target250);
}
std::shared_ptr<Game> DebugGameFactory::FromBothTeamScore250() const {
  return FromBothTeamScore(250, ScoreTarget::Target250);
}
std::shared_ptr<Game> DebugGameFactory::FromBothTeamScore490() const {
  return FromBothTeamScore(490, ScoreTarget::Target500);
}
std::shared_ptr<Game> DebugGameFactory::FromBothTeamScore500() const {
  return FromBothTeamScore(500, ScoreTarget::Target500);
}

std::shared_ptr<Game> DebugGameFactory::FromOneCardWinAway(std::int32_t score, ScoreTarget target) const {
  auto draft = NewDraft({{GameConfig::ScoreKey, target}});
  draft.AddScore(score, Players::ThisTeam);
  // Asked only after AddScore, because the rounds it appends move the deal on.
  auto dealer = draft.NextDealer();
  auto first = Players::LeftHandSeat(dealer);
  // South has bid 12 and taken 12 and North's nil still stands, so a single trick is left before
  // the round is counted.
  return FromState(draft.Add({.dealer = dealer,
                              .turn = first,
                              .auction = CreateAuction({12, 1, 0, 3}),
                              .tricks = WonTricks::CreateWonTricks().Add(South, 12, first)}));
}

std::shared_ptr<Game> DebugGameFactory::From250GameOneCardWinAway() const {
  return FromOneCardWinAway(240, ScoreTarget::Target250);
}
std::shared_ptr<Game> DebugGameFactory::From500GameOneCardWinAway() const {
  return FromOneCardWinAway(490, ScoreTarget::Target500);
}

std::shared_ptr<Game> DebugGameFactory::FromMercyRuleLose() const {
  auto draft = NewDraft({{GameConfig::MercyRuleKey, true}});
  draft.AddScore(-130, Players::ThisTeam);
  // A lost bid of 13 leaves the last trick to the opponents. With it open again the team holds 12
  // of 13, and losing it takes the score from -130 to -260.
  auto scene = draft.ContractScene(allTricks, false, Players::ThisTeam);
  scene.TakeBackLastTrick();
  scene.turn = draft.TurnAfter(scene.tricks, scene.dealer);
  return FromState(draft.Add(scene));
}

std::shared_ptr<Game> DebugGameFactory::FromMadeContract(std::int32_t count) const {
  // South has exactly the tricks it bid. The count may be 13 at most, as the deck has no cards for
  // more.
  return FromState(NewDraft().Add(
      {.auction = CreateAuction({count, 1, 0, 3}), .tricks = WonTricks::CreateWonTricks().Add(South, count, South)}));
}

std::shared_ptr<Game> DebugGameFactory::FromPreciseBidComplete(std::int32_t bid) const {
  auto south = std::clamp(bid, 0, 12);
  // The four bids always add up to 12: for 5 they are 5, 1, 5 and 1. East is given one trick more,
  // which makes 13, and that one is taken back, so everyone stands exactly at their bid with one
  // trick to play.
  auto north = std::min(south, 12 - south);
  auto west = (12 - south - north) / 2;
  auto east = 12 - south - north - west;
  Scene scene{.auction = CreateAuction({south, west, north, east}),
              .tricks = WonTricks::CreateWonTricks()
                            .Add(South, south, South)
                            .Add(West, west, South)
                            .Add(North, north, South)
                            .Add(East, east + 1, South)};
  scene.TakeBackLastTrick();
  return FromState(NewDraft().Add(scene));
}

std::shared_ptr<Game> DebugGameFactory::FromBrokenContract() const {
  // West and East have 12 tricks between them, so South and North, who bid 7 together, can get one
  // at most.
  return FromState(NewDraft().Add({.auction = CreateAuction({5, 5, 2, 4}),
                                   .tricks = WonTricks::CreateWonTricks().Add(West, 5, South).Add(East, 7, West)}));
}

std::shared_ptr<Game> DebugGameFactory::FromSandBagCount(std::int32_t count) const {
  // South takes count tricks more than its own bid of 1: 5 gives 6 tricks. The clamp keeps the
  // total between 2 and 13.
  return FromState(NewDraft({{GameConfig::SanbagPenaltyKey, true}})
                       .Add({.auction = CreateAuction({1, 2, 3, 4}),
                             .tricks = WonTricks::CreateWonTricks().Add(South, std::clamp(count, 1, 12) + 1, South)}));
}

std::shared_ptr<Game> DebugGameFactory::FromSandBagPenalty() const {
  // South has trumped or led its way to 6 tricks on a bid of 1 and is to play to an open heart
  // trick with the ace of spades in hand.
  Scene scene{.dealer = South, .auction = CreateAuction({1, 2, 0, 4}), .held = Held(South, "AS")};
  for (auto trick : {"w:AC,n:KC,e:QC,s:2S", "s:3S,w:JC,n:9C,e:7C", "s:4S,w:TC,n:8C,e:6C", "s:5S,w:5C,n:3C,e:2C",
                     "s:6S,w:4C,n:AH,e:KH", "s:7S,w:QH,n:JH,e:TH", "s:2H,w:9H,n:8H,e:7H", "w:6H,n:5H,e:4H"})
    scene.tricks.push_back(TrickFromDataString(trick));
  // With the last heart here, every heart and club is named. The pile can give South only spades
  // and diamonds, so it is free to trump.
  scene.held.push_back({West, Card::ThreeOfHearts()});
  return FromState(NewDraft({{GameConfig::SanbagPenaltyKey, true}}).Add(scene));
}

std::shared_ptr<Game> DebugGameFactory::FromOpponentSandBagPenalty() const {
  // East's hand is all trumps, so it takes every trick: 13 where East and West bid 2, which is 11
  // too many.
  return FromState(
      NewDraft({{GameConfig::SanbagPenaltyKey, true}})
          .Add({.dealer = West, .turn = East, .auction = CreateAuction({0, 1, 0, 1}), .held = Held(East, allSpades)}));
}

std::shared_ptr<Game> DebugGameFactory::FromTwoNils(std::int32_t seed) const {
  // Names no cards and passes its own deck instead, so the seed alone settles all four hands.
  return FromState(
      NewDraft().Add({.turn = North, .auction = CreateAuction({0, 2, 0, 4})}, SeedDeckCreator::CreateDeck(seed).deck));
}

std::shared_ptr<Game> DebugGameFactory::FromTwoNilsWin() const {
  // East takes all 13 tricks, which leaves both nils whole, yet East and West still miss their 14.
  return FromState(NewDraft().Add(
      {.dealer = West, .turn = East, .auction = CreateAuction({0, 7, 0, 7}), .held = Held(East, allSpades)}));
}

std::shared_ptr<Game> DebugGameFactory::FromTwoBustedNils() const {
  // South takes the first trick with the ace, North the second with the five, so both nils are
  // gone and North leads next.
  return FromState(NewDraft().Add(
      {.turn = North,
       .auction = CreateAuction({0, 2, 0, 4}),
       .tricks = {TrickFromDataString("s:AC,w:KC,n:QC,e:JC"), TrickFromDataString("s:2C,w:3C,n:5C,e:4C")}}));
}

std::shared_ptr<Game> DebugGameFactory::FromOpponentBustedNil() const {
  // Everyone stands at their bid once the last trick is taken back. Its four cards share a suit
  // and East has the highest, so East's nil breaks whoever leads.
  Scene scene{.auction = CreateAuction({8, 2, 2, 0}),
              .tricks = WonTricks::CreateWonTricks()
                            .Add(South, 8, South)
                            .Add(West, 2, South)
                            .Add(North, 2, West)
                            .Add(East, 1, North)};
  scene.TakeBackLastTrick();
  return FromState(NewDraft().Add(scene));
}

std::shared_ptr<Game> DebugGameFactory::FromBlindNilWin() const {
  return FromState(NewDraft({{GameConfig::SanbagPenaltyKey, true}})
                       .Add({.dealer = West,
                             .turn = East,
                             .auction = CreateAuction({0, 1, 0, 1}, true),
                             .held = Held(East, allSpades)}));
}

std::shared_ptr<Game> DebugGameFactory::FromNilWinAfter100Diff() const {
  // Puts the opponents at 100 first. East then takes all 13 tricks, but 14 were bid, so their
  // contract fails while both nils hold.
  return FromState(
      NewDraft()
          .AddScore(100, Players::OpponentTeam)
          .Add({.dealer = West, .turn = East, .auction = CreateAuction({0, 1, 0, 13}), .held = Held(East, allSpades)}));
}

std::shared_ptr<Game> DebugGameFactory::FromDrawRoundNil() const {
  // West and East have made their bids and South is one short of its 4. Only the four aces are
  // left, and the pile decides who has which.
  return FromState(NewDraft().Add(
      {.dealer = North,
       .auction = CreateAuction({4, 5, 0, 4}),
       .tricks = WonTricks::CreateDrawTricks().Add(West, 5, South).Add(East, 4, East).Add(South, 3, South)}));
}

std::shared_ptr<Game> DebugGameFactory::FromDrawRoundNilPlusSandbag() const {
  return FromState(
      NewDraft({{GameConfig::SanbagPenaltyKey, true}})
          .Add({.dealer = North,
                .auction = CreateAuction({1, 1, 0, 1}),
                .tricks = WonTricks::CreateDrawTricks().Add(West, 1, South).Add(East, 1, East).Add(South, 10, South)}));
}

std::shared_ptr<Game> DebugGameFactory::FromBrokenSpades() const {
  // South is last to play to a club trick. Since the named cards include all 13 clubs, it has none
  // and may put the ace of spades on it.
  Scene scene{.dealer = South,
              .auction = CreateAuction({1, 2, 3, 4}),
              .tricks = {TrickFromDataString("w:AC,n:KC,e:QC")},
              .held = Held(South, "AS")};
  // All clubs are elsewhere.
  for (auto& [seat, cards] : {std::pair(West, "JCTC5C4C"), {North, "9C8C3C"}, {East, "7C6C2C"}})
    std::ranges::copy(Held(seat, cards), std::back_inserter(scene.held));
  return FromState(NewDraft().Add(scene));
}

std::shared_ptr<Game> DebugGameFactory::FromPartnerBidAndPlayerSpadesHand(std::int32_t bid) const {
  // Only North has bid, so the auction stays open with East next and South after it.
  return FromState(
      NewDraft().Add({.dealer = West, .turn = East, .auction = {{North, Bid(bid)}}, .held = Held(South, allSpades)}));
}

std::shared_ptr<Game> DebugGameFactory::FromTRAM() const {
  // All trumps are with South, so every trick is South's, just enough for the 13 bid with North.
  return FromState(NewDraft().Add(
      {.dealer = West, .turn = East, .auction = CreateAuction({12, 1, 1, 1}), .held = Held(South, allSpades)}));
}

}  // namespace game
