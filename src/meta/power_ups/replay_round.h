/*
 * Offers the replay of a round and remembers, across games, which marks have been set. The manager
 * holds settings and saved state; the add-on answers a single game's questions with settings fixed
 * at its start, but passes the tooltip's mark on to the manager. The feature connects both to the
 * game's actions and spends the item when a replay is handled.
 */
#pragma once
#include <boost/describe/class.hpp>
#include <memory>

#include "game/flow/game_actions.h"
#include "game/i_save.h"
#include "game/rules/core_add_on.h"
#include "meta/power_ups/power_up.h"

// A second try for a round that is over: the same cards, and only the new result counts.
namespace meta {

struct ReplayRoundConfig : IPowerUpConfig {};
BOOST_DESCRIBE_STRUCT(ReplayRoundConfig, (IPowerUpConfig), ())

struct ReplayRoundPowerupManagerState {
  bool ftueTooltipShown = false;
  // Goes from false to true and is not set back here, which keeps the first-use event to one per
  // save.
  bool firstUsageTracked = false;

  static constexpr base::Named names[] = {{"ftueTooltipShown", "FtueTooltipShown"},
                                          {"firstUsageTracked", "FirstUsageTracked"}};
};
BOOST_DESCRIBE_STRUCT(ReplayRoundPowerupManagerState, (), (ftueTooltipShown, firstUsageTracked))

class ReplayRoundPowerupManager : public PowerUpConfigManager<ReplayRoundConfig> {
 public:
  ReplayRoundPowerupManager(Source& configSource, PowerUpServices services, game::ISave& save);

  bool FtueTooltipShown() const { return state_.ftueTooltipShown; }
  void MarkFtueTooltipAsShown() { Mark(state_.ftueTooltipShown); }
  void TryTrackFirstUsage();

 private:
  // The argument must be a field of the state below, as that is what gets saved; a flag that is
  // already set causes no write.
  bool Mark(bool& flag);  // whether it is new

  game::ISave& save_;
  analytics::IAnalytics& analytics_;
  ReplayRoundPowerupManagerState state_;
};

class ReplayRoundAddOn : public PowerUpAddOn<IReplayRound> {
 public:
  ReplayRoundAddOn(ReplayRoundPowerupManager& manager, const game::ISpadesCoreAddOn& core)
      : PowerUpAddOn(manager.Items()), manager_(manager), core_(core), config_(manager.Config()) {}

  // A round that is itself a replay cannot be replayed again. The current round is looked at only
  // when the power-up is enabled, and must exist then.
  bool IsAvailable() const override { return Enabled() && !core_.GetCurrentRound()->IsReplay(); }
  bool FtueTooltipShown() const override { return manager_.FtueTooltipShown(); }
  void MarkFtueTooltipAsShown() override { manager_.MarkFtueTooltipAsShown(); }

 private:
  const IPowerUpConfig& Config() const override { return config_; }

  ReplayRoundPowerupManager& manager_;
  const game::ISpadesCoreAddOn& core_;
  // A copy, so settings that arrive during a game do not change its offer; the next add-on picks
  // them up.
  const ReplayRoundConfig config_;
};

class ReplayRoundPowerupFeature : public game::IFeature, public game::IActionHandler<game::ReplayRoundActionResult> {
 public:
  explicit ReplayRoundPowerupFeature(ReplayRoundPowerupManager& manager) : manager_(manager) {}

  void Register(const game::Config& config, game::Game& game) override;
  void Handle(const game::ReplayRoundActionResult& result) override;

 private:
  ReplayRoundPowerupManager& manager_;
  std::shared_ptr<ReplayRoundAddOn> addOn_;
};

}  // namespace meta
