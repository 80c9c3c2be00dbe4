/*
 * Charges for each replay handled and reports the first one just once, by a flag in the save. The
 * action's validator and its handler share one add-on, which is built anew when the feature is
 * registered with a game.
 */
#include "meta/power_ups/replay_round.h"

namespace meta {
namespace {

constexpr auto replayRoundKey = "replay_round_manager_state";

}  // namespace

ReplayRoundPowerupManager::ReplayRoundPowerupManager(Source& configSource, PowerUpServices services, game::ISave& save)
    : PowerUpConfigManager(configSource, {ItemTypes::ReplayRound, services}),
      save_(save),
      analytics_(services.analytics),
      state_(save.Get<ReplayRoundPowerupManagerState>(replayRoundKey)) {}

void ReplayRoundPowerupManager::TryTrackFirstUsage() {
  if (Mark(state_.firstUsageTracked)) analytics_.SendFirstReplayRoundUse();
}

bool ReplayRoundPowerupManager::Mark(bool& flag) {
  if (flag) return false;
  flag = true;
  // The flag is a field of the state written here, so it has to be set first or the old value
  // would be stored.
  save_.Set(replayRoundKey, state_);
  return true;
}

void ReplayRoundPowerupFeature::Register(const game::Config&, game::Game& game) {
  // The core add-on is dereferenced at once, so it must be among the rules before this feature
  // registers.
  addOn_ = std::make_shared<ReplayRoundAddOn>(manager_, *game.rules.GetAddOn<game::ISpadesCoreAddOn>());
  game.Register(std::make_shared<game::ReplayRoundAction>(game));
  game.rules.Register(addOn_);
  game.actions.RegisterHandler<game::ReplayRoundAction>(*this);
  game.actions.RegisterValidator<game::ReplayRoundAction>([&addOn = *addOn_] { return addOn.ValidateCanUse(); });
}

void ReplayRoundPowerupFeature::Handle(const game::ReplayRoundActionResult&) {
  manager_.Items().Spend(addOn_->Unlimited());
  manager_.TryTrackFirstUsage();
}

}  // namespace meta
