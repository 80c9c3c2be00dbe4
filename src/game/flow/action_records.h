#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "game/kernel/containers.h"
#include "game/model/round.h"
#include "game/vocabulary.h"

// What actions are given and what they come to.
namespace game {

struct PlayInput {
  Card card;
};
struct BidInput {
  Bid bid;
};
struct SelectBidInput {
  std::int32_t value = 0;
};
struct BidHintInput {};
struct TrickHintInput {};
struct ChangeHandInput {};
struct TramInput {};
struct ConfigChangeActionInput {
  std::shared_ptr<Config> config;  // the whole new configuration
};
struct CardSortingChangedActionInput {
  CardSortingRule cardSortingRule{};
};
struct ScoreTargetChangedActionInput {
  ScoreTarget scoreTarget{};
};
struct HardModeEnabledChangedActionInput {
  bool hardModeEnabled = false;
};

struct SetTurnActionResult {
  std::int32_t seat = 0;
};
struct StartRoundActionResult {
  std::shared_ptr<Round> round;
};
struct StartAuctionActionResult {
  Auction auction;
};
struct StartTrickActionResult {
  Trick trick;
};
struct BidActionResult {
  Contract contract;
};
struct SelectBidResult {
  std::int32_t value = 0;
};
struct PlayActionResult {
  Play play;
};
struct BidHintResult {
  std::int32_t seat = 0;
  Bid bid;
};
struct TrickHintResult {
  std::int32_t seat = 0;
  Card card;
};
struct NewRoundActionResult {};
struct FinishActionResult {};
struct PauseGameResult {};
struct UnpauseGameResult {};
struct OnboardingPlayerChoiceActionResult {};

// A new round has taken the place of the current one.
struct ReplacedRound {
  std::int32_t number = 0;  // from 1
  std::shared_ptr<Round> old;
  std::shared_ptr<Round> round;
};
struct ChangeHandResult : ReplacedRound {};
struct ReplayRoundActionResult : ReplacedRound {};

struct PlayedCardsActionResult {
  std::vector<Card> remainingCards;
};
struct TramActionResult {
  std::int32_t seat = 0;
  std::int32_t handSize = 0;  // none: the seat can't be sure of all tricks, and nothing has changed
};

struct ConfigChangeActionResult {
  std::shared_ptr<Config> config;
  std::vector<std::string> addedKeys;
  std::vector<std::string> removedKeys;
  std::vector<std::string> changedKeys;  // the added ones among them
};
struct CardSortingChangeResult {
  CardSortingRule cardSortingRule{};
};
struct ScoreTargetChangeResult {
  ScoreTarget scoreTarget{};
};
struct HardModeEnabledChangeResult {
  bool hardModeEnabled = false;
};

}  // namespace game
