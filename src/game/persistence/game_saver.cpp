/*
 * Keeps a game in the save, mostly entry by entry as the results of actions come in. Rounds and
 * tricks are numbered from 1, and their keys are built from those numbers. Most handlers read the
 * game's model rather than the result, so the model must be up to date by the time a result
 * arrives. The start event clears old rounds and writes everything, later results overwrite single
 * entries, and the finish event removes the config and the rounds.
 */
#include "game/persistence/game_saver.h"

#include <string>

#include "game/flow/game_actions.h"
#include "game/persistence/data_strings.h"
#include "game/persistence/game_save_keys.h"

namespace game {
namespace {

using Keys = GameSaveKeys;

// RemoveRound tries trick keys up to this number, so a round with more tricks would leave its
// later ones in the save.
constexpr std::int32_t mostTricks = 13;

std::int32_t CountRounds(Model& model) {
  auto* rounds = GameModel(model).Rounds();
  return rounds ? static_cast<std::int32_t>(rounds->size()) : 0;
}

std::string SeatText(std::int32_t seat) { return {Players::SeatLetter(seat)}; }

}  // namespace

void GameSaver::Register(const Config&, Game& game) {
  // The handlers for results reach the game through this pointer, so it must outlive them.
  game_ = &game;
  game.actions.RegisterHandler(*this);
  // Again, because the power-up marks the game as it hears of the result.
  game.actions.RegisterHandler<PlayedCardsAction>(*this);
  game.Subscribe(*this);
}

void GameSaver::Save(Model& model, const Config& config) {
  save_.Set(Keys::ConfigKey, config);
  // A value that the model lacks leaves the stored one as it is. SaveNew and Remove do not touch
  // the bank index, so it lasts from one game to the next.
  if (auto* index = model.Find<std::int32_t>("onboarding_seed_index")) save_.Set(Keys::BankIndexKey, *index);
  if (auto* used = model.Find<bool>("played_cards_used")) save_.Set(Keys::PlayedCardsUsedKey, *used);

  auto* rounds = GameModel(model).Rounds();
  if (!rounds) return;
  std::int32_t number = 0;
  for (auto& round : *rounds) {
    SaveDeal(++number, *round);
    auto* auction = round->Auction();
    save_.Set(Keys::AuctionKey(number), auction ? ToDataString(*auction) : "");
    std::int32_t trickNumber = 0;
    for (auto& trick : *round->Tricks()) save_.Set(Keys::TrickKey(number, ++trickNumber), ToDataString(trick));
  }
}

void GameSaver::SaveNew(Model& model, const Config& config) {
  // Save writes this flag only if the model has it, so an old one would survive without the
  // removal.
  save_.Remove(Keys::PlayedCardsUsedKey);
  // Must come before Save, which fills the same keys.
  RemoveRounds(CountRounds(model) + 1);
  Save(model, config);
}

void GameSaver::SaveDeal(std::int32_t number, const Round& round) {
  SavedDeal deal{.seed = {}, .deck = {}, .dealer = SeatText(round.Dealer())};
  // A seeded round is stored by its seed; otherwise the whole order of the deck is written.
  if (round.ContainsKey("seed"))
    deal.seed = std::to_string(round.Seed());
  else
    deal.deck = ToDataString(round.Deck()->cards);
  save_.Set(Keys::RoundKey(number), deal);
  save_.Set(Keys::TurnKey(number), SeatText(round.Turn()));
}

void GameSaver::Remove(const Game& game) {
  save_.Remove(Keys::ConfigKey);
  save_.Remove(Keys::PlayedCardsUsedKey);
  RemoveRounds(CountRounds(*game.model));
}

// Goes on for as long as there is anything to remove.
void GameSaver::RemoveRounds(std::int32_t atLeast) {
  // RemoveRound stands first so that it runs for each number. With atLeast 3 and nothing stored,
  // 1, 2 and 3 are tried; with five stored rounds and atLeast 1, the loop ends after finding
  // nothing at 6.
  for (std::int32_t number = 1; RemoveRound(number) || number < atLeast;) ++number;
}

bool GameSaver::RemoveRound(std::int32_t number) {
  bool removed = false;
  for (auto& key : {Keys::RoundKey(number), Keys::TurnKey(number), Keys::AuctionKey(number),
                    Keys::SelectedBidKey(number), Keys::ReplayRoundKey(number)})
    removed |= save_.Remove(key);
  for (std::int32_t trick = 1; trick <= mostTricks; ++trick) removed |= save_.Remove(Keys::TrickKey(number, trick));
  return removed;
}

std::int32_t GameSaver::RoundNumber() const { return CountRounds(*game_->model); }

const Round& GameSaver::CurrentRound() const { return *GameModel(*game_->model).Rounds()->back(); }

void GameSaver::OnEventHandler(const GameStartedEvent& event) { SaveNew(*event.game.model, *event.game.config); }

// Whatever still happens to this game, it is over.
void GameSaver::OnEventHandler(const GameFinishEvent& event) {
  // Without this, a late result would write entries again after Remove.
  event.game.actions.UnregisterHandler(*this);
  Remove(event.game);
}

void GameSaver::Handle(const ConfigChangeActionResult&) { save_.Set(Keys::ConfigKey, *game_->config); }

// A round that would follow this one can only be another game's.
void GameSaver::StartRound(const Round& round) {
  auto number = RoundNumber();
  // When a new deal takes the place of the last one under the same number, the earlier auction,
  // tricks and selected bid have to go before it is written.
  RemoveRound(number);
  save_.Remove(Keys::RoundKey(number + 1));
  SaveDeal(number, round);
  save_.Set(Keys::ReplayRoundKey(number), round.IsReplay());
}

void GameSaver::Handle(const StartRoundActionResult& result) { StartRound(*result.round); }
void GameSaver::Handle(const ReplayRoundActionResult& result) { StartRound(*result.round); }
void GameSaver::Handle(const ChangeHandResult& result) { StartRound(*result.round); }

void GameSaver::Handle(const StartAuctionActionResult&) { save_.Set(Keys::AuctionKey(RoundNumber()), ""); }

void GameSaver::Handle(const BidActionResult&) {
  save_.Set(Keys::AuctionKey(RoundNumber()), ToDataString(*CurrentRound().Auction()));
}

void GameSaver::Handle(const SelectBidResult& result) { save_.Set(Keys::SelectedBidKey(RoundNumber()), result.value); }

void GameSaver::Handle(const SetTurnActionResult& result) {
  save_.Set(Keys::TurnKey(RoundNumber()), SeatText(result.seat));
}

void GameSaver::Handle(const StartTrickActionResult&) {
  auto number = static_cast<std::int32_t>(CurrentRound().Tricks()->size());
  save_.Set(Keys::TrickKey(RoundNumber(), number), "");
  // When the third trick starts, key 3 is written and key 4 removed, so no leftover follows
  // directly on the current trick.
  save_.Remove(Keys::TrickKey(RoundNumber(), number + 1));
}

void GameSaver::Handle(const PlayActionResult&) {
  auto& tricks = *CurrentRound().Tricks();
  save_.Set(Keys::TrickKey(RoundNumber(), static_cast<std::int32_t>(tricks.size())), ToDataString(tricks.back()));
}

void GameSaver::Handle(const PlayedCardsActionResult&) {
  if (auto* used = game_->model->Find<bool>("played_cards_used")) save_.Set(Keys::PlayedCardsUsedKey, *used);
}

void GameSaver::Handle(const TramActionResult&) { Save(*game_->model, *game_->config); }

void OnboardingGameSaver::Register(const Config& config, Game& game) {
  saver_.Register(config, game);
  game.Subscribe(*this);
}

void OnboardingGameSaver::OnEventHandler(const GameFinishEvent& event) {
  appData_.SetTutorialCompleted(true);
  // A finish event while the rules do not count the game as finished marks the bid tutorial as
  // completed too.
  if (!event.game.rules.IsFinished()) appData_.SetBidTutorialCompleted(true);
}

}  // namespace game
