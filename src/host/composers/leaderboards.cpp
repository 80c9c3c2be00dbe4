/*
 * Builds the leaderboards from the event system, the player's save and the remote settings. The
 * constructor first makes its own config, saved state and name provider, then passes these with
 * the outside services to the one Leaderboards object.
 */
#include "host/composers/leaderboards.h"

namespace host {
namespace {

// T can't be deduced from the argument, so the caller names it. The result is built straight into
// its place, so T need be neither copied nor moved.
template <class T>
T Calculator(foundation::ILoggerFactory& loggerFactory) {
  return T(loggerFactory.GetLogger({foundation::LoggingConstants::SdkTag, "Ordell", "Leaderboards"}));
}

}  // namespace

// events.eventService is dereferenced here, so it must be set before this constructor runs. The
// inner braces group the first eight services as one argument, matched by position.
LeaderboardsComposer::LeaderboardsComposer(liveops::events::EventSchedulerComposer& events,
                                           const foundation::IDateTimeProvider& dates,
                                           foundation::ILoggerFactory& loggerFactory, analytics::IAnalytics& analytics,
                                           meta::IInventory& inventory, const meta::XpConfigManager& experience,
                                           game::ISave& save, liveops::IRemoteConfigProvider& remoteConfig,
                                           const meta::IAvatars& avatars)
    : config(remoteConfig, leaderboards::LeaderboardConfig{.unlockLevel = 10}),
      state(leaderboards::LeaderboardsState::Key, save),
      leaderboards({{events.eventRepository, events.eventScheduler, dates, analytics, avatars, names,
                     Calculator<leaderboards::PlaytimeCalculator>(loggerFactory),
                     Calculator<leaderboards::ScoreCalculator>(loggerFactory)},
                    *events.eventService,
                    events.onboardingManager,
                    inventory,
                    experience,
                    config,
                    state,
                    base::Context::Current().Get<engine::IPreferences>()}) {}

}  // namespace host
