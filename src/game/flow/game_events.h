#pragma once
#include "game/flow/xp_change.h"
#include "game/kernel/game.h"
#include "game/model/results.h"

// The milestones of a game, raised for its features.
namespace game {

struct GameStartedEvent {
  Game& game;
};

// Before anything is changed or shown.
struct GameResumeStartEvent {
  Game& game;
};

struct GameResumedEvent {
  Game& game;
};

struct TrickStateEnteredEvent {
  Game& game;
};

struct RoundFinishEvent {
  Game& game;
  const GameResult& gameResult;
};

struct GameFinishEvent {
  Game& game;
  const GameResult& gameResult;
};

struct LevelUpEvent {
  XpChange change;
};

}  // namespace game
