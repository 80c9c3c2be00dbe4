#include "meta/progress/experience.h"

#include <algorithm>
#include <span>
#include <utility>

#include "game/app/game_config.h"
#include "game/flow/view_commands.h"

namespace meta {
namespace {

std::span<const XpLevelConfig> CurveOf(const XpConfig& config) {
  if (!config.levelConfigs) return {};
  return *config.levelConfigs;
}

bool HasLevels(const XpConfig& config) { return config.enabled && !CurveOf(config).empty(); }

}  // namespace

std::int64_t XpUtility::TotalXpForNextLevel(std::int64_t currentLevel, const XpConfig& config) {
  auto curve = CurveOf(config);
  auto next = std::ranges::upper_bound(curve, currentLevel, {}, &XpLevelConfig::level);
  return next == curve.begin() || next == curve.end() ? 0 : std::prev(next)->xpToNextLevel;
}

std::int64_t XpUtility::TotalXpForLevel(std::int64_t level, const XpConfig& config) {
  std::int64_t total = 0;
  for (std::int64_t below = 1; below < level; ++below) total += TotalXpForNextLevel(below, config);
  return total;
}

XpState XpUtility::GetState(std::int64_t totalXp, const XpConfig& config) {
  XpState state{.xp = totalXp, .currentLevelXp = totalXp, .totalXpToNextLevel = TotalXpForNextLevel(1, config)};
  while (state.totalXpToNextLevel > 0 && state.currentLevelXp >= state.totalXpToNextLevel) {
    state.currentLevelXp -= state.totalXpToNextLevel;
    state.totalXpToNextLevel = TotalXpForNextLevel(++state.level, config);
  }
  return state;
}

std::int64_t XpUtility::CalculateTotalXpAfterOverride(std::int64_t totalXp, const XpConfig& old,
                                                      const XpConfig& current) {
  auto state = GetState(totalXp, old);
  if (state.totalXpToNextLevel > 0) return TotalXpForLevel(state.level + 1, current) - state.XpToNextLevel();
  return GetState(totalXp, current).level >= state.level ? totalXp : TotalXpForLevel(state.level, current);
}

XpConfigManager::XpConfigManager(Source& configSource, IInventory& inventory)
    : configSource_(configSource), inventory_(inventory) {
  updated_ = configSource_.Updated().Subscribe([this](auto& remote) { UpdateConfig(remote); });
}

void XpConfigManager::UpdateConfig(XpConfig remote) {
  if (remote.levelConfigs) std::ranges::sort(*remote.levelConfigs, {}, &XpLevelConfig::level);
  // Settings without levels say nothing about the player's: what was earned waits for the next curve.
  if (HasLevels(*config_) && HasLevels(remote)) {
    auto total = inventory_.QuantityOf(ItemTypes::Xp);
    auto converted = XpUtility::CalculateTotalXpAfterOverride(total, *config_, remote);
    inventory_.Withdraw(ItemTypes::Xp, total);
    inventory_.Receive(ItemTypes::Xp, std::max<std::int64_t>(converted, 0));
  }

  auto fall = [](auto& hard, auto& classic) {
    if (!hard) hard = classic;
  };
  fall(remote.hardClassicGameRewardTwoHundredFifty, remote.classicGameRewardTwoHundredFifty);
  fall(remote.hardClassicGameRewardFiveHundred, remote.classicGameRewardFiveHundred);
  config_ = std::make_shared<XpConfig>(std::move(remote));
}

void XpFeature::Register(const game::Config&, game::Game& game) {
  game.Subscribe(*this);
  game.rules.Register(addOn_ = std::make_shared<XpAddOn>(config_, inventory_));
}

void XpFeature::OnEventHandler(const game::GameFinishEvent& event) {
  if (event.gameResult.Winner() != game::Players::ThisTeam) return;
  auto earned = RewardFor(event.game);
  inventory_.Receive(ItemTypes::Xp, earned);

  auto state = addOn_->State();
  game::XpChange change{.previousLevel = addOn_->StateAtGameStart().level,
                        .level = state.level,
                        .currentLevelXp = state.currentLevelXp,
                        .totalXpToNextLevel = state.totalXpToNextLevel,
                        .earnedXp = earned,
                        .totalXp = state.xp};
  if (change.IsLevelUp()) event.game.events.Invoke(game::LevelUpEvent{change});
  event.game.views.SendCommand(game::XpReceivedCommand{change});
}

std::int64_t XpFeature::RewardFor(const game::Game& game) const {
  game::GameConfig config(game.config);
  bool isShort = config.ScoreTarget() == game::ScoreTarget::Target250;
  auto& hard = isShort ? config_->hardClassicGameRewardTwoHundredFifty : config_->hardClassicGameRewardFiveHundred;
  auto& classic = isShort ? config_->classicGameRewardTwoHundredFifty : config_->classicGameRewardFiveHundred;
  auto& reward = config.HardModeEnabled() ? hard : classic;
  return reward ? reward->quantity : 0;
}

void LevelUpFeature::Register(const game::Config&, game::Game& game) {
  game.Subscribe(*this);
  if (auto* experience = game.rules.GetAddOn<IGameExperience>()) Tell(experience->State().level);
}

}  // namespace meta
