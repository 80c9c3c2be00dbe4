/*
 * Holds the leaderboards with the config, saved state and names they are built from, and starts
 * them in Initialize.
 */
#pragma once
#include "foundation/logger_factory.h"
#include "game/app/save_data_source.h"
#include "host/composers/composer.h"
#include "leaderboards/leaderboards.h"
#include "liveops/events/composers.h"

namespace host {

struct LeaderboardsComposer {
  LeaderboardsComposer(liveops::events::EventSchedulerComposer& events, const foundation::IDateTimeProvider& dates,
                       foundation::ILoggerFactory& loggerFactory, analytics::IAnalytics& analytics,
                       meta::IInventory& inventory, const meta::XpConfigManager& experience, game::ISave& save,
                       liveops::IRemoteConfigProvider& remoteConfig, const meta::IAvatars& avatars);
  void Initialize() { Start(leaderboards); }

  ConfigSource<leaderboards::LeaderboardConfig> config;
  game::SaveDataSource<leaderboards::LeaderboardsState> state;
  leaderboards::DefaultNamesProvider names;
  // Last, since it is built from the three members above. It may share its name with the
  // namespace, because before :: only namespaces, types and templates are looked up.
  leaderboards::Leaderboards leaderboards;
};

}  // namespace host
