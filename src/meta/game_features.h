#pragma once
#include "game/app/game_factory.h"
#include "meta/achievements/achievement_manager.h"
#include "meta/avatars/avatars_customisation_manager.h"
#include "meta/power_ups/change_hand.h"
#include "meta/power_ups/hint_config_manager.h"
#include "meta/power_ups/played_cards.h"
#include "meta/power_ups/replay_round.h"
#include "meta/progress/experience.h"

namespace meta {

class IStatistics;

// All that the player takes along into every game.
struct GameFeatures {
  game::ISave& save;
  analytics::IAnalytics& analytics;
  IUserAttributes& userAttributes;
  IInventory& inventory;
  IStatistics& statistics;
  XpConfigManager& experience;
  AchievementManager& achievements;
  AvatarsCustomisationManager& avatars;
  HintConfigManager& hints;
  ChangeHandPowerUpManager& changeHand;
  ReplayRoundPowerupManager& replayRound;
  PlayedCardsConfigManager& playedCards;

  // Gives each feature its place in the games of this factory. The managers must outlive it.
  void AddTo(game::GameFactory& factory) const;
  // What the remote settings allow new games to have.
  void AddTo(game::FeatureSwitches& switches) const;
};

}  // namespace meta
