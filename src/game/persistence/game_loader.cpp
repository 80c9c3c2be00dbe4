/*
 * Rebuilds a game from its save, round by round, counting up from one until a key is missing.
 * Hands aren't stored: the deck is dealt again, and the saved plays then take their cards out, so
 * what remains is what the seats still hold. Texts that no game could have produced make it throw
 * along the way. At the end the turn of the last round is settled from who acted last, and only
 * then is it checked that this seat has a card to play.
 */
#include "game/persistence/game_loader.h"

#include <algorithm>
#include <boost/lexical_cast.hpp>
#include <stdexcept>
#include <string>
#include <utility>

#include "game/app/game_config.h"
#include "game/deal/dealer.h"
#include "game/deal/deck_factory.h"
#include "game/persistence/data_strings.h"
#include "game/persistence/game_save_keys.h"
#include "game/rules/core_add_on.h"

namespace game {
namespace {

using Keys = GameSaveKeys;

// Also keeps a trick or an auction from having more entries than there are seats.
template <class TItems>
void DemandOneOfEachSeat(const TItems& items) {
  for (auto& item : items)
    if (std::ranges::count(items, item.seat, [](auto& other) { return other.seat; }) > 1)
      throw std::invalid_argument("a seat has acted twice");
}

std::vector<Card> WholeDeck(std::string_view text) {
  auto cards = CardsFromDataString(text);
  // Any order will do, but a missing or doubled card fails. This also catches misread letters,
  // since an unknown one reads as an ace or as spades and so doubles a card.
  if (!std::ranges::is_permutation(cards, Deck::CreateUspcc().cards)) throw std::invalid_argument("a deck isn't whole");
  return cards;
}

void TakeFromHand(const Play& play, Round& round) {
  auto* hand = round.GetHand(play.seat);
  // Erasing nothing means that the seat never had the card or has played it before, so a card
  // can't turn up in two tricks.
  if (!hand || std::erase(hand->cards, play.card) == 0) throw std::invalid_argument("a seat has played a strange card");
}

// Whose turn it is after those who have acted. The game would wait for ever for a seat that it has passed over.
template <class TItems>
std::int32_t NextSeat(const TItems& items) {
  // Compares neighbours in the order of acting: each must sit at the left hand of the one before.
  // The list mustn't be empty, since the last entry gives the result.
  auto isOutOfTurn = [](auto& before, auto& item) { return item.seat != Players::LeftHandSeat(before.seat); };
  if (std::ranges::adjacent_find(items, isOutOfTurn) != items.end())
    throw std::invalid_argument("a seat was passed over");
  return Players::LeftHandSeat(items.back().seat);
}

// Who acted last tells more surely than the stored turn who is next. Bids that are too few for the tricks already
// played are made again.
void SettleTurn(Round& round) {
  auto& tricks = *round.Tricks();
  auto* auction = round.Auction();
  // Open means one to three bids. With none or all four, the seats that have bid don't tell who is
  // next, and the stored turn stands.
  bool isAuctionOpen = auction && !auction->contracts.empty() && auction->contracts.size() < 4;
  if (tricks.empty()) {
    if (isAuctionOpen) round.SetTurn(NextSeat(auction->contracts));
    return;
  }
  // Emptied but not removed, because a missing auction would say that it hasn't started.
  if (isAuctionOpen) auction->contracts.clear();
  auto& plays = tricks.back().plays;
  // After two plays it is the turn of the seat to the left of the second. An empty or full trick
  // leaves the stored turn, as seat order alone doesn't tell who leads.
  if (!plays.empty() && plays.size() < 4) round.SetTurn(NextSeat(plays));
}

}  // namespace

bool GameLoader::HasNormalSave() const {
  // The key is tested first, so that no configuration is loaded where none is saved. One with an
  // int32 seed counts as a normal game, one without as a custom deck, so never both.
  return save_.ContainsKey(Keys::ConfigKey) && LoadConfig()->ContainsKey<std::int32_t>(GameConfig::SeedKey);
}

bool GameLoader::HasCustomDeckSave() const {
  return save_.ContainsKey(Keys::ConfigKey) && !LoadConfig()->ContainsKey<std::int32_t>(GameConfig::SeedKey);
}

std::shared_ptr<Config> GameLoader::LoadConfig() const {
  return std::make_shared<Config>(save_.Get<Config>(Keys::ConfigKey));
}

std::shared_ptr<Model> GameLoader::Load(const Rules& rules) const {
  auto model = std::make_shared<Model>();
  if (save_.ContainsKey(Keys::BankIndexKey))
    model->Set("onboarding_seed_index", save_.Get<std::int32_t>(Keys::BankIndexKey));
  if (save_.ContainsKey(Keys::PlayedCardsUsedKey))
    model->Set("played_cards_used", save_.Get<bool>(Keys::PlayedCardsUsedKey));

  GameModel::RoundList rounds;
  // With two rounds loaded, it looks for the third. A gap ends the search: of rounds 1, 2 and 4
  // only the first two are loaded.
  while (save_.ContainsKey(Keys::RoundKey(static_cast<std::int32_t>(rounds.size()) + 1))) {
    auto round = LoadRound(static_cast<std::int32_t>(rounds.size()) + 1, rules);
    // A deal with neither seed nor deck gives up the whole game, including the rounds and settings
    // already read.
    if (!round) return std::make_shared<Model>();
    rounds.push_back(std::move(round));
  }
  if (!rounds.empty()) {
    auto& current = *rounds.back();
    SettleTurn(current);
    // A finished round is let off, since its hands are rightly empty.
    bool goesOn = !rules.GetAddOn<ISpadesCoreAddOn>()->IsRoundFinished(current);
    if (goesOn && current.GetHand(current.Turn())->cards.empty())
      throw std::invalid_argument("it is the turn of a seat without cards");
  }
  GameModel(*model).SetRounds(std::move(rounds));
  return model;
}

std::shared_ptr<Round> GameLoader::LoadRound(std::int32_t number, const Rules& rules) const {
  auto deal = save_.Get<SavedDeal>(Keys::RoundKey(number));
  if (!deal.seed && !deal.deck) return nullptr;
  // A saved deck wins over a seed. A seed text that isn't an int32 makes lexical_cast throw.
  auto [deck, seed] = deal.deck ? ImplicitDeckCreator::CreateDeck(WholeDeck(*deal.deck))
                                : SeedDeckCreator::CreateDeck(boost::lexical_cast<std::int32_t>(*deal.seed));
  auto dealer = SeatFromDataString(deal.dealer.value_or(""));
  auto turn = SeatFromDataString(save_.Get<std::string>(Keys::TurnKey(number)));
  // Deals before the deck is moved into the round. The dealer matters as much as the deck: another
  // one would give other hands, and the saved plays would no longer fit them.
  auto hands = rules.GetAddOn<IDealerAddOn>()->Deal(dealer, deck);
  auto round = std::make_shared<Round>(std::move(deck), std::move(hands), dealer, turn);
  if (seed) round->SetSeed(*seed);

  if (save_.ContainsKey(Keys::AuctionKey(number))) {
    auto auction = AuctionFromDataString(save_.Get<std::string>(Keys::AuctionKey(number)));
    DemandOneOfEachSeat(auction.contracts);
    round->SetAuction(std::move(auction));
  }
  if (save_.ContainsKey(Keys::SelectedBidKey(number)))
    round->SetSelectedBid(save_.Get<std::int32_t>(Keys::SelectedBidKey(number), 1));
  if (save_.ContainsKey(Keys::ReplayRoundKey(number)))
    round->SetIsReplay(save_.Get<bool>(Keys::ReplayRoundKey(number)));
  // Needs the round complete with its hands, from which the plays are taken.
  LoadTricks(number, *round);
  return round;
}

void GameLoader::LoadTricks(std::int32_t number, Round& round) const {
  auto& tricks = *round.Tricks();
  // Counts anew at each call. Within one turn of the loop both calls give the same key, because
  // the text is fetched before the list grows.
  auto nextKey = [&] { return Keys::TrickKey(number, static_cast<std::int32_t>(tricks.size()) + 1); };
  while (save_.ContainsKey(nextKey())) {
    auto& trick = tricks.emplace_back(TrickFromDataString(save_.Get<std::string>(nextKey())));
    DemandOneOfEachSeat(trick.plays);
    for (auto& play : trick.plays) TakeFromHand(play, round);
  }
}

}  // namespace game
