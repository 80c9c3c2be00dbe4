#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "bots/library/deck_builder.h"

namespace bots {

enum class GamePlayMode { Unknown, Practice, Automatch, Compete, InviteOnly };
enum class ChatLevel { ModeDefault = 0, Full = 0, None = 1, Presets = 2 };
enum class GameVisibility { FriendsOfFriends, MustBeInvited };
enum class FixedDeals { None = 0, One = 1, Four = 4, Six = 6, Eight = 8, Twelve = 12, Sixteen = 16 };
enum class PlayTo { Score, FixedDeals };

// The rules of a game as its bots see them: what every game has, and the three questions that each answers for itself.
struct GameOptions {
  virtual ~GameOptions() = default;

  virtual bots::DeckType DeckType() const = 0;
  virtual int RankSort(const Card& card, Suit trumpSuit) const = 0;        // the order of ranks
  virtual Suit EffectiveSuit(const Card& card, Suit trumpSuit) const = 0;  // the suit a card counts as

  bool allowUploadedDecks = false;
  bool autoplayForced = false;
  bool canWatchFaceUp = false;
  ChatLevel chatLevel = ChatLevel::ModeDefault;
  FixedDeals fixedDeals = FixedDeals::None;
  std::int64_t gameOverScore = 0;
  GamePlayMode gamePlayMode = GamePlayMode::Unknown;
  GameVisibility gameVisibility = GameVisibility::FriendsOfFriends;
  bool hidePlayerPoints = false;
  bool isClubEventGame = false;
  bool isCustom = false;
  bool isFaceUp = false;
  bool isLesson = false;
  bool isPartnership = false;
  bool isTwoTeams = false;
  bool noSuggestions = false;
  bool noWatching = false;
  int players = 4;
  PlayTo playTo = PlayTo::Score;
  bool reviewLastDeal = false;
  std::optional<std::string> scheduledStart;
  int secondsToBid = 0;
  int secondsToPlay = 0;
  int stakes = 0;
};

}  // namespace bots
