#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "game/kernel/card.h"
#include "game/kernel/containers.h"

namespace game {

// The tricks a seat promises; none is a nil, and only a nil can be blind.
class Bid {
 public:
  Bid() = default;
  explicit Bid(std::int32_t value, bool isBlind = false) : value_(value), isBlind_(isBlind && value == 0) {}

  std::int32_t Value() const { return value_; }
  bool IsNil() const { return value_ == 0; }
  bool IsBlind() const { return isBlind_; }
  bool operator==(const Bid&) const = default;

 private:
  std::int32_t value_ = 0;
  bool isBlind_ = false;
};

struct Contract {
  std::int32_t seat = 0;
  Bid bid;
  bool operator==(const Contract&) const = default;
};

// The bids in the order they were made.
struct Auction {
  std::vector<Contract> contracts;

  void Add(const Contract& contract) { contracts.push_back(contract); }
  const Contract* GetContract(std::int32_t seat) const;
  std::vector<Contract> GetContracts(std::span<const std::int32_t> seats) const;
};

struct Play {
  std::int32_t seat = 0;
  Card card;
  bool operator==(const Play&) const = default;
};

// Up to four plays, the lead first.
struct Trick {
  std::vector<Play> plays;

  void Add(const Play& play) { plays.push_back(play); }
  const Play* GetPlay(std::int32_t seat) const;
};

// One deal of thirteen tricks. What is read as a pointer is null until it is there; a missing "auction" says that the
// auction hasn't started.
class Round : public KeyContainer {
 public:
  Round(Deck deck, std::vector<Hand> hands, std::int32_t dealer, std::int32_t turn);

  std::int32_t Seed() const { return Get<std::int32_t>("seed"); }
  void SetSeed(std::int32_t seed) { Set("seed", seed); }
  std::int32_t SelectedBid() const { return Get<std::int32_t>("selected_bid", 1); }
  void SetSelectedBid(std::int32_t value) { Set("selected_bid", value); }
  std::int32_t Dealer() const { return Get<std::int32_t>("dealer"); }
  void SetDealer(std::int32_t seat) { Set("dealer", seat); }
  std::int32_t Turn() const { return Get<std::int32_t>("turn"); }
  void SetTurn(std::int32_t seat) { Set("turn", seat); }
  bool IsReplay() const { return Get<bool>("is_replay"); }
  void SetIsReplay(bool isReplay) { Set("is_replay", isReplay); }

  game::Deck* Deck() const { return Find<game::Deck>("deck"); }
  std::vector<Hand>* Hands() const { return Find<std::vector<Hand>>("hands"); }
  game::Auction* Auction() const { return Find<game::Auction>("auction"); }
  void SetAuction(game::Auction auction) { Set("auction", std::move(auction)); }
  std::vector<Trick>* Tricks() const { return Find<std::vector<Trick>>("tricks"); }

  Hand* GetHand(std::int32_t seat) const;
  const Contract* GetContract(std::int32_t seat) const;
};

// The typed view of a game's model. Cheap: make one where it is needed.
class GameModel {
 public:
  using RoundList = std::vector<std::shared_ptr<Round>>;

  explicit GameModel(Model& model) : model_(&model) {}

  // Oldest first; the last is the current one. Null before the first deal.
  RoundList* Rounds() const { return model_->Find<RoundList>("rounds"); }
  void SetRounds(RoundList rounds) { model_->Set("rounds", std::move(rounds)); }
  bool PlayedCardsUsed() const { return model_->Get<bool>("played_cards_used"); }
  void SetPlayedCardsUsed(bool used) { model_->Set("played_cards_used", used); }

 private:
  Model* model_;
};

}  // namespace game
