/*
 * Finds out whether the seat to play will take all remaining tricks, and which tricks to show if
 * so. TramFeature checks the setting, the kind of round and the turn, then PlayOut tries the
 * tricks one after another on its own copy of the hands, so the real round stays untouched. The
 * first trick that could be lost ends the attempt with an empty result. Nothing is kept between
 * calls: each one plays everything out afresh.
 */
#include "game/flow/tram_feature.h"

#include <algorithm>
#include <memory>
#include <ranges>
#include <string>
#include <utility>

#include "game/app/game_config.h"
#include "game/app/tram_manager.h"
#include "game/persistence/data_strings.h"
#include "game/rules/core_add_on.h"

namespace game {
namespace {

// Plays the rest of a round for one seat, on copies of the hands: each trick first at its worst, to be sure, then as it
// is shown.
class PlayOut {
 public:
  PlayOut(const ISpadesCoreAddOn& core, std::int32_t seat, foundation::ILogHandler* log)
      : core_(core),
        seat_(seat),
        log_(log),
        hands_(*core.GetCurrentRound()->Hands()),
        spadesBroken_(core.TryGetSpadesBrokenPlay(*core.GetCurrentRound()).has_value()) {}

  // Gives one trick for each card the seat still holds. With 3 cards left and two plays on the
  // table, the first trick keeps those two plays and is filled up, and two more follow that the
  // seat leads.
  std::optional<std::vector<Trick>> Finish() {
    LogHandSize();
    std::vector<Trick> tricks;
    auto trick = core_.IsTrickStarted() ? *core_.GetCurrentTrick() : Trick();
    if (!AllCanFollow(trick) || !HoldsOnlyTheHighest()) return Fail();
    while (HandOf(seat_).Size() > 0) {
      auto worst = Complete(trick, Choice::Lowest, Choice::Highest);
      LogPlays(trick, worst);
      // The seat must win with its lowest and with its highest legal card, both times against the
      // highest cards of the others.
      if (!IsTaken(worst) || !IsTaken(Complete(trick, Choice::Highest, Choice::Highest))) return Fail();
      auto shown = Complete(trick, Choice::Highest, Choice::Lowest);
      LogLowestCards(trick);
      Log("Pre replace trick: ", [&] { return ToAnalyzingString(worst); });
      Log("Final Trick: ", [&] { return ToAnalyzingString(shown); });
      // The hands lose the cards of the shown trick, not of the worst one. The others thus keep
      // their high cards, and later tricks are tested against them. This must come before the
      // trick is moved away.
      Remove(shown);
      LogHandSize();
      tricks.push_back(std::move(shown));
      trick = {};
    }
    return tricks;
  }

 private:
  enum class Choice { Lowest, Highest };

  // The seat must have a hand here, since the search result is used without checking for the end.
  const Hand& HandOf(std::int32_t seat) const { return *std::ranges::find(hands_, seat, &Hand::seat); }

  // A damaged save may leave one seat with more cards than the others.
  bool AllCanFollow(const Trick& trick) const {
    // A seat that has already played counts one card more: if the tested seat holds 3, such a seat
    // must hold 2. This also fails when the tested seat itself has already played. Equal counts
    // keep every seat supplied with a card for each trick, which Complete relies on.
    return std::ranges::all_of(
        hands_, [&](auto& hand) { return hand.Size() + (trick.GetPlay(hand.seat) ? 1 : 0) == HandOf(seat_).Size(); });
  }

  // Trying the lowest cards alone isn't enough: another suit may hide a card that somebody can beat.
  bool HoldsOnlyTheHighest() const {
    // Compares within a suit only: a 7 of hearts is beaten by another seat's 9 of hearts, never by
    // a spade. Trumping is left to the trial tricks.
    auto isBeatenBy = [&](Card own, Card other) {
      return own.suit == other.suit && core_.RankComparer().Compare(own.rank, other.rank) < 0;
    };
    return std::ranges::none_of(hands_, [&](auto& hand) {
      return hand.seat != seat_ && std::ranges::any_of(hand.cards, [&](Card other) {
               return std::ranges::any_of(HandOf(seat_).cards, [&](Card own) { return isBeatenBy(own, other); });
             });
    });
  }

  // From the lowest to the highest.
  std::vector<Card> LegalCards(const Trick& trick, std::int32_t seat) const {
    auto legal = core_.AvailableCards(trick, &HandOf(seat), spadesBroken_);
    std::ranges::sort(legal, [&](Card a, Card b) { return core_.CardComparer().Compare(a, b) < 0; });
    return legal;
  }

  // The seat itself chooses one way from its legal cards, all others the other way. At their worst they play their
  // highest: a trump, once they can't follow.
  Trick Complete(Trick trick, Choice own, Choice others) const {
    while (!core_.IsTrickFinished(&trick)) {
      // An empty trick has no last play to go on from, so the tested seat leads it.
      auto seat = trick.plays.empty() ? seat_ : core_.NextSeat(trick.plays.back().seat);
      auto legal = LegalCards(trick, seat);
      trick.Add({seat, (seat == seat_ ? own : others) == Choice::Lowest ? legal.front() : legal.back()});
    }
    return trick;
  }

  bool IsTaken(const Trick& trick) const { return core_.TakingPlay(&trick)->seat == seat_; }

  void Remove(const Trick& trick) {
    for (auto& [seat, card] : trick.plays) {
      std::erase(std::ranges::find(hands_, seat, &Hand::seat)->cards, card);
      // Once a trump has fallen this stays true, and it changes which cards LegalCards finds in
      // the following tricks.
      spadesBroken_ |= card.suit == core_.TrumpSuit();
    }
  }

  // ---- The log tells why nothing was offered

  std::nullopt_t Fail() const {
    // The size is what is left when the attempt fails: starting with 5 cards and failing in the
    // third trick logs 3.
    Log("Failed to autocomplete ", [&] { return "[Hand size(" + std::to_string(HandOf(seat_).Size()) + ")]"; });
    return std::nullopt;
  }
  void LogHandSize() const {
    Log("Hand size: ", [&] { return std::to_string(HandOf(seat_).Size()); });
  }
  // Works on its own copy of the trick and adds each play after logging it, so the legal cards are
  // those the seat had at its turn. Plays that were already on the table are skipped.
  void LogPlays(Trick trick, const Trick& worst) const {
    for (auto& [seat, card] : worst.plays | std::views::drop(trick.plays.size())) {
      Log("Seat:", [&] {
        auto legal = LegalCards(trick, seat);
        return "[" + std::string(SeatToFullName(seat)) + "] Available cards: " + ToAnalyzingString(legal) +
               ", TurnCard: " + ToAnalyzingString(card) + ", LowestCard: " + ToAnalyzingString(legal.front());
      });
      trick.Add({seat, card});
    }
    Log("Trick winner: ", [&] { return std::string(SeatToFullName(core_.TakingPlay(&worst)->seat)); });
  }
  void LogLowestCards(const Trick& trick) const {
    Log("Lowest Cards: ", [&] {
      std::string text;
      auto lowest = Complete(trick, Choice::Lowest, Choice::Lowest);
      for (auto& [seat, card] : lowest.plays | std::views::drop(trick.plays.size()))
        text += (text.empty() ? "[" : ", [") + std::string(SeatToFullName(seat)) + " " + ToAnalyzingString(card) + "]";
      return text;
    });
  }
  // The text comes as a function that is called only if there is a log. Without one, no strings
  // are built and no extra tricks are worked out.
  template <class TText>
  void Log(const char* what, TText text) const {
    if (log_) log_->Log(std::string("[TRAM] ") + what + text());
  }

  const ISpadesCoreAddOn& core_;
  std::int32_t seat_;
  foundation::ILogHandler* log_;
  std::vector<Hand> hands_;
  bool spadesBroken_;
};

}  // namespace

void TramFeature::Register(const Config&, Game& game) {
  // The other methods use this pointer unchecked, apart from EligibilityCheck's early way out, so
  // registration has to come first.
  game_ = &game;
  game.Register(std::make_shared<TramAction>(game));
  game.actions.RegisterHandler(*this);
}

void TramFeature::Handle(const StartRoundActionResult&) {
  GameConfig(game_->config).SetTramEnabled(settings_.TramEnabled());
  game_->actions.Execute<ConfigChangeAction>(ConfigChangeActionInput{game_->config});
}

bool TramFeature::CanAutocomplete(std::int32_t seat) {
  // The setting is looked at first, which spares the play-out when it is off. TryGetAutoComplete
  // itself doesn't look at it.
  return GameConfig(game_->config).TramEnabled() && TryGetAutoComplete(seat);
}

bool TramFeature::EligibilityCheck(const ISpadesCoreAddOn& core) const {
  if (!core.IsAuctionFinished() || GameConfig(game_->config).SandbagPenaltyEnabled()) return false;
  auto round = core.GetCurrentRound();
  auto size = round->GetHand(Players::SouthSeat)->Size();
  // Both limits are included, and it is South's hand that is measured, whichever seat is asked
  // about. A single nil bid at the table rules the round out.
  return size >= TramConfig::MinHandSize && size <= TramConfig::MaxHandSize &&
         std::ranges::none_of(round->Auction()->contracts, [](auto& contract) { return contract.bid.IsNil(); });
}

std::optional<std::vector<Trick>> TramFeature::TryGetAutoComplete(std::int32_t seat) {
  auto& core = CoreOf(*game_);
  if (!EligibilityCheck(core) || seat != core.GetCurrentRound()->Turn()) return std::nullopt;
  return PlayOut(core, seat, log_ ? log_->Info() : nullptr).Finish();
}

}  // namespace game
