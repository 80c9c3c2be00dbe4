#pragma once
#include "game/app/settings.h"
#include "game/i_save.h"
#include "game/kernel/game.h"

namespace game {

class HighBidSeedManager;

// Equips a new game with what it is played by. The order in which the rules are registered is part of them.
struct GameRules {
  static void ApplyNormalTo(Game& game, ISave& save, const HighBidSeedManager& seedManager, const ISettings& settings);
  static void ApplyOnboardingTo(Game& game, const ISettings& settings);
};

}  // namespace game
