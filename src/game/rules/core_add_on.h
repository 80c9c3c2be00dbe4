#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "game/kernel/comparers.h"
#include "game/kernel/game.h"
#include "game/model/results.h"
#include "game/model/round.h"

namespace game {

// The one way to ask what the rules of play say: whose turn is next, what may be played, who takes a trick, how a round
// stands. Every answer is computed from the model as it is now.
class ISpadesCoreAddOn : public IAddOn {
 public:
  virtual Suit TrumpSuit() const = 0;
  virtual const game::SuitComparer& SuitComparer() const = 0;
  virtual const game::RankComparer& RankComparer() const = 0;
  virtual const game::CardComparer& CardComparer() const = 0;

  virtual std::optional<RoundResult> GetCurrentRoundResult() const = 0;  // nothing before the auction
  virtual std::int32_t TakenTricksCount(std::int32_t seat, const Round& round) const = 0;
  virtual GameResult GetGameResult() const = 0;
  virtual RoundResult GetRoundResult(const Round& round) const = 0;
  // Of all rounds at once: much less work than one by one.
  virtual std::vector<RoundResult> GetFinishedRoundResults() const = 0;
  virtual Bid GetTeamBid(std::int32_t team, const Round& round) const = 0;

  virtual bool IsTrickStarted() const = 0;
  virtual bool IsTrickFinished(const Trick* trick) const = 0;
  virtual bool IsAuctionStarted() const = 0;
  virtual bool IsAuctionFinished() const = 0;
  virtual bool IsRoundFinished(const Round& round) const = 0;

  virtual std::shared_ptr<Round> GetCurrentRound() const = 0;  // null before the first deal
  virtual std::int32_t GetRoundNumber() const = 0;             // from 1; -1 before the first deal
  virtual Trick* GetCurrentTrick() const = 0;                  // null when there is none; good until the next trick
  virtual Trick* GetCurrentTrick(const Round& round) const = 0;

  virtual std::int32_t NextSeat(std::int32_t current) const = 0;
  // The play that takes the trick as it lies.
  virtual std::optional<Play> TakingPlay(const Trick* trick) const = 0;
  virtual std::optional<Play> TryGetSpadesBrokenPlay(const Round& round) const = 0;

  virtual std::vector<Card> AvailableCards(std::int32_t seat) const = 0;
  virtual std::vector<Card> AvailableCards(const Trick& trick, const Hand* hand, bool spadesBroken) const = 0;
};

inline const ISpadesCoreAddOn& CoreOf(const Game& game) { return *game.rules.GetAddOn<ISpadesCoreAddOn>(); }

// The rules of a normal game: spades are trump and may not be led until one has been played; who can, follows suit.
class CoreAddOn : public ISpadesCoreAddOn {
 public:
  explicit CoreAddOn(Game& game);

  Suit TrumpSuit() const override { return Suit::Spades; }
  const game::SuitComparer& SuitComparer() const override { return suitComparer_; }
  const game::RankComparer& RankComparer() const override { return rankComparer_; }
  const game::CardComparer& CardComparer() const override { return cardComparer_; }

  std::optional<RoundResult> GetCurrentRoundResult() const override;
  std::int32_t TakenTricksCount(std::int32_t seat, const Round& round) const override;
  GameResult GetGameResult() const override;
  RoundResult GetRoundResult(const Round& round) const override;
  std::vector<RoundResult> GetFinishedRoundResults() const override;
  Bid GetTeamBid(std::int32_t team, const Round& round) const override;

  bool IsTrickStarted() const override;
  bool IsTrickFinished(const Trick* trick) const override;
  bool IsAuctionStarted() const override;
  bool IsAuctionFinished() const override;
  bool IsRoundFinished(const Round& round) const override;

  std::shared_ptr<Round> GetCurrentRound() const override;
  std::int32_t GetRoundNumber() const override;
  Trick* GetCurrentTrick() const override;
  Trick* GetCurrentTrick(const Round& round) const override;

  std::int32_t NextSeat(std::int32_t current) const override { return Players::LeftHandSeat(current); }
  std::optional<Play> TakingPlay(const Trick* trick) const override;
  std::optional<Play> TryGetSpadesBrokenPlay(const Round& round) const override;

  std::vector<Card> AvailableCards(std::int32_t seat) const override;
  std::vector<Card> AvailableCards(const Trick& trick, const Hand* hand, bool spadesBroken) const override;
  std::vector<Card> AvailableCards(const Round& round, const Trick& trick, const Hand* hand) const;
  std::vector<Card> AvailableCardsInTrick(const Trick& trick, const Hand* hand) const;

  virtual std::vector<Card> GetSameSuitCards(const Hand& hand, Suit suit) const;
  virtual std::vector<Card> GetAllExceptTrump(const Hand& hand) const;
  virtual std::vector<Card> GetTrumps(const Hand& hand) const;
  virtual bool IsTrump(Card card) const { return card.suit == TrumpSuit(); }

 private:
  GameModel Remembered() const { return GameModel(*game_.model); }
  // The tricks that each seat took in the round.
  std::array<std::int32_t, Players::PlayerCount> TakenTricks(const Round& round) const;
  // What a round comes to, given the one before it: bags are carried on.
  RoundResult ResultAfter(const RoundResult& last, const Round& round) const;

  Game& game_;
  game::SuitComparer suitComparer_;
  game::RankComparer rankComparer_;
  game::CardComparer cardComparer_;
};

}  // namespace game
