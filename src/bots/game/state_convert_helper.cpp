/*
 * Turns the state of a game into the self-contained questions a computer player answers, for a bid
 * or for a card, and maps suits both ways. Both questions start in GetPlayers, which lays out
 * hands, bids and tricks by seat, and pass through StateFor, which adds the options, the trump
 * suit and the asking player. A bid question then gains the earlier bids and the legal range, a
 * card question the legal cards and the trick under way. Throughout, a player's index in the
 * vector must equal the seat number, since players are looked up by it.
 */
#include "bots/game/state_convert_helper.h"

#include <algorithm>
#include <array>
#include <string>
#include <utility>

#include "game/rules/core_add_on.h"

namespace bots {
namespace {

using game::Players;

// The game's suits from hearts on.
constexpr std::array botSuits{Suit::Hearts, Suit::Clubs, Suit::Diamonds, Suit::Spades};

// Each hidden card is written as "0U", so the asker still learns how many cards another seat
// holds, but not which. A missing hand gives an empty string.
std::string CodesOf(const game::Hand* hand, bool isVisible) {
  std::string codes;
  if (!hand) return codes;
  codes.reserve(hand->cards.size() * 2);
  for (const game::Card card : hand->cards) {
    codes += isVisible ? StateConvertHelper::ToBotCard(card).ToString() : Card().ToString();
  }
  return codes;
}

// Only who bids looks back at other rounds: choosing a card costs the same however long the game has lasted.
void AddBidHistory(std::vector<PlayerBase>& players, const game::Game& game) {
  const auto& rounds = *game::GameModel(*game.model).Rounds();
  for (PlayerBase& player : players) {
    player.bidHistory.reserve(rounds.size());
    for (const auto& round : rounds) {
      const game::Contract* contract = round->GetContract(player.seat);
      // A seat without a contract in a round gets no entry, so histories can differ in length, and
      // the same index need not mean the same round for two seats.
      if (contract) player.bidHistory.push_back(contract->bid.Value());
    }
  }
}

// A trick in progress counts for who is winning it, but for the number of tricks taken.
void AddTrick(std::vector<PlayerBase>& players, const game::Trick& trick, const game::ISpadesCoreAddOn& core) {
  const auto taking = core.TakingPlay(&trick);
  // Without a taking play there is nobody to credit, and the first play read below might not
  // exist.
  if (!taking) return;
  PlayerBase& taker = players.at(static_cast<std::size_t>(taking->seat));
  const Card high = StateConvertHelper::ToBotCard(taking->card);
  const Suit suitLed = StateConvertHelper::ToBotSuit(trick.plays.front().card.suit);
  for (const game::Play& play : trick.plays) {
    PlayerBase& player = players.at(static_cast<std::size_t>(play.seat));
    const Card card = StateConvertHelper::ToBotCard(play.card);
    // Each play is paired with the card that takes the trick as it stands now, not with the one
    // that was winning when the card was played.
    player.playedCards.emplace_back(high, card);
    // Not following proves the seat void in the suit led. A later discard on the same suit adds it
    // again, so the list may hold duplicates.
    if (card.suit != suitLed) player.voidSuits.push_back(suitLed);
    taker.cardsTaken += card.ToString();
  }
  if (core.IsTrickFinished(&trick)) ++taker.handScore;
}

template <class TState>
TState StateFor(std::int32_t thisSeat, std::vector<PlayerBase> players, const game::Game& game,
                const SpadesOptions& options) {
  TState state;
  state.options = options;
  state.trumpSuit = StateConvertHelper::ToBotSuit(CoreOf(game).TrumpSuit());
  state.players = std::move(players);
  // Must read from state.players: the parameter has just been moved from.
  state.player = state.players.at(static_cast<std::size_t>(thisSeat));
  return state;
}

}  // namespace

// The game numbers its suits from 1, hence the shift: hearts is 1 and lands on index 0. A suit
// numbered 0 would wrap to a huge index, on which at() throws.
Suit StateConvertHelper::ToBotSuit(game::Suit suit) { return botSuits.at(static_cast<std::size_t>(suit) - 1); }

game::Suit StateConvertHelper::ToStateSuit(Suit suit) {
  return game::Suits.at(static_cast<std::size_t>(std::ranges::find(botSuits, suit) - botSuits.begin()));
}

Cards StateConvertHelper::ToBotCards(const std::vector<game::Card>& cards) {
  Cards converted;
  converted.reserve(cards.size());
  for (const game::Card card : cards) converted.push_back(ToBotCard(card));
  return converted;
}

std::vector<PlayerBase> StateConvertHelper::GetPlayers(std::int32_t thisSeat, const game::Game& game) {
  const auto& core = CoreOf(game);
  const auto round = core.GetCurrentRound();
  // Their scores stay 0: computer players judge every round by itself.
  std::vector<PlayerBase> players(Players::PlayerCount);
  for (const std::int32_t seat : Players::Seats) {
    PlayerBase& player = players[static_cast<std::size_t>(seat)];
    player.seat = seat;
    player.hand = CodesOf(round->GetHand(seat), seat == thisSeat);
    if (const game::Contract* contract = round->GetContract(seat)) player.bid = contract->bid.Value();
  }
  if (const auto* tricks = round->Tricks()) {
    for (const game::Trick& trick : *tricks) AddTrick(players, trick, core);
  }
  return players;
}

std::int32_t StateConvertHelper::GetHighestBid(std::int32_t seat, const game::Game& game) {
  const auto round = CoreOf(game).GetCurrentRound();
  // An even share of the deck, less what partners have promised: with 52 cards, four players and a
  // partner's bid of 4, 13 - 4 leaves 9.
  std::int32_t highest = round->Deck()->Size() / Players::PlayerCount;
  for (const std::int32_t partner : Players::PartnersOf(seat)) {
    if (const game::Contract* contract = round->GetContract(partner)) highest -= contract->bid.Value();
  }
  return highest;
}

StateConvertHelper::BidState StateConvertHelper::GetBidState(std::int32_t thisSeat, const game::Game& game,
                                                             const SpadesOptions& options) {
  auto players = GetPlayers(thisSeat, game);
  AddBidHistory(players, game);
  auto state = StateFor<BidState>(thisSeat, std::move(players), game, options);
  state.dealerSeat = CoreOf(game).GetCurrentRound()->Dealer();
  state.hand = Hand(state.player.hand);
  const std::int32_t highest = GetHighestBid(thisSeat, game);
  // A highest bid of 9 gives the ten bids 0 to 9. At -2 the loop adds nothing, and max keeps the
  // negative size from becoming an enormous unsigned one.
  state.legalBids.reserve(static_cast<std::size_t>(std::max(highest + 1, 0)));
  for (std::int32_t tricks = 0; tricks <= highest; ++tricks) state.legalBids.push_back(SpadesBid(tricks, false, false));
  return state;
}

StateConvertHelper::CardState StateConvertHelper::GetCardState(std::int32_t thisSeat, const game::Game& game,
                                                               const SpadesOptions& options) {
  const auto& core = CoreOf(game);
  auto state = StateFor<CardState>(thisSeat, GetPlayers(thisSeat, game), game, options);
  state.cardsPlayed.reserve(state.player.playedCards.size());
  for (const PlayedCard& played : state.player.playedCards) state.cardsPlayed.push_back(played.cardPlayed);
  state.legalCards = ToBotCards(core.AvailableCards(thisSeat));

  const game::Trick& trick = *core.GetCurrentTrick();
  for (const game::Play& play : trick.plays) state.trick.push_back(ToBotCard(play.card));
  // Nobody is taking an empty trick, so for the leader these three fields keep their defaults.
  if (const auto taking = core.TakingPlay(&trick)) {
    state.cardTakingTrick = ToBotCard(taking->card);
    state.trickTaker = state.players.at(static_cast<std::size_t>(taking->seat));
    state.isPartnerTakingTrick = Players::TeamOf(taking->seat) == Players::TeamOf(thisSeat);
  }
  return state;
}

}  // namespace bots
