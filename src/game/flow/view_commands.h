#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "game/app/game_config.h"
#include "game/flow/action_records.h"
#include "game/flow/xp_change.h"
#include "game/kernel/game.h"
#include "game/model/results.h"

// What a game shows. Views may show it much later: each command holds its step as it was, and whatever part of the game
// it names keeps the whole game.
namespace game {

template <class T>
using BySeat = std::map<std::int32_t, T>;
using HandsBySeat = BySeat<std::vector<Card>>;

struct StartGameCommand {
  GameConfig config;
  Players players;
  std::shared_ptr<PlayerController> playerController;
  std::shared_ptr<const Rules> rules;
  std::shared_ptr<ViewRegistry> viewRegistry;
};

// The whole table at once.
struct ResumeGameCommand {
  GameConfig config;
  std::shared_ptr<const Rules> rules;
  std::shared_ptr<ViewRegistry> viewRegistry;
  Players players;
  std::shared_ptr<PlayerController> playerController;
  std::optional<RoundResult> roundResult;            // once the auction has begun
  std::optional<RoundScoreResult> roundScoreResult;  // once it is over
  GameResult gameResult;
  std::int32_t dealer = 0;
  std::int32_t turn = 0;
  HandsBySeat hands;
  BySeat<Bid> auction;
  BySeat<Card> table;  // the trick in progress
  std::optional<Play> takingPlay;
};

struct StartRoundCommand {
  Players players;
  std::int32_t dealerSeat = 0;
  HandsBySeat hands;
};

struct AuctionStartCommand {
  std::int32_t seat = 0;
};

// Also told to the controller itself, after all views.
struct BidStartCommand {
  std::shared_ptr<PlayerController> controller;
  Bid teamBid;      // what its team has bid so far
  Bid selectedBid;  // what the bidding control stands at
  bool isRoundReplay = false;
};

struct BidCommand {
  BidActionResult actionResult;
};

struct BidHintCommand {
  BidHintResult hint;
};

struct ChangeHandCommand {
  std::shared_ptr<Round> round;
};

struct AuctionFinishCommand {
  Auction auction;
};

struct TrickStartCommand {
  std::int32_t seat = 0;
  std::vector<Card> availableCards;
};

// Also told to the controller itself, after all views.
struct PlayStartCommand {
  std::shared_ptr<PlayerController> controller;
  std::vector<Card> availableCards;
  bool autoCompleteAvailable = false;
};

struct PlayCommand {
  std::int32_t trickStarterSeat = 0;
  Play takingPlay;  // so far
  PlayActionResult actionResult;
  bool spadesBroken = false;  // by this very play
};

struct TrickFinishCommand {
  TrickScoreResult scoreResult;
  PlayActionResult actionResult;
  Play winnerPlay;
  bool lastTrickOfTurn = false;  // of the round
};

struct TrickHintCommand {
  TrickHintResult hint;
};

struct TramCommand {
  std::int32_t seat = 0;
};

struct PlayedCardsCommand {
  std::vector<Card> reaminingCards;  // that nobody has played yet
};

struct RoundFinishedCommand {
  RoundResult result;
  RoundScoreResult scoreResult;
  GameResult gameResult;
};

struct ReplayRoundCommand {
  Players players;
  std::int32_t dealerSeat = 0;
  HandsBySeat hands;
  GameResult gameResult;  // without the round that is played again
};

struct GameFinishedCommand {
  GameResult gameResult;
};

// The player has left before the end.
struct GameLeaveCommand {
  GameResult result;
};

struct StartOnboardingCommand {
  std::shared_ptr<PlayerController> playerController;
};

struct XpReceivedCommand {
  XpChange change;
};

struct XpLevelUpCommand {
  XpChange change;
};

}  // namespace game
