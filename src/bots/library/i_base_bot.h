#pragma once

#include <span>

namespace bots {

struct Card;
struct GameOptions;
struct PlayerBase;
class PlayersCollectionBase;
enum class DeckType;
enum class Suit : unsigned char;

// What a bot tells about cards and players, whatever game it plays.
class IBaseBot {
 public:
  virtual ~IBaseBot() = default;

  virtual bots::DeckType DeckType() const = 0;
  virtual bool IsPartnership() const = 0;
  virtual bool IsTwoTeams() const = 0;
  virtual const GameOptions& Options() const = 0;
  virtual Suit TrumpSuit() const = 0;

  virtual bool CanSeeHand(const PlayersCollectionBase& players, const PlayerBase& player,
                          const PlayerBase& target) const = 0;
  virtual Suit EffectiveSuit(const Card& card) const = 0;
  virtual bool IsOfValue(const Card& card) const = 0;
  virtual bool IsTrump(const Card& card) const = 0;
  virtual int RankSort(const Card& card) const = 0;
  virtual int SuitOrder(Suit suit) const = 0;
  virtual int SuitSort(const Card& card) const = 0;
  virtual int TrickHighCardIndex(std::span<const Card> trick) const = 0;  // the winning card's place, -1 for none
};

}  // namespace bots
