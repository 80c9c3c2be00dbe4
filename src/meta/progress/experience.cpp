/*
 * Turns a total of points into levels by a curve, converts that total when the curve changes, and
 * adds to it after a won game. The curve in use is saved, because the total means nothing without
 * the one it was counted by. New settings pass through Completed and Use before the total is
 * converted. A game holds on to the settings it began with, and its add-on takes conversions out
 * of the total, so its levels do not jump midway.
 */
#include "meta/progress/experience.h"

#include <algorithm>
#include <span>
#include <utility>

#include "base/attempt.h"
#include "game/app/game_config.h"
#include "game/flow/view_commands.h"

namespace meta {
namespace {

using Curve = std::vector<XpLevelConfig>;

// The result points into the settings passed in, which must stay alive while it is used; a missing
// curve reads as an empty one.
std::span<const XpLevelConfig> CurveOf(const XpConfig& config) {
  if (!config.levelConfigs) return {};
  return *config.levelConfigs;
}

bool HasLevels(const XpConfig& config) { return config.enabled && !CurveOf(config).empty(); }

XpConfig Completed(XpConfig config) {
  // The lookup by binary search and the sums over neighbouring entries both need ascending levels.
  if (config.levelConfigs) std::ranges::sort(*config.levelConfigs, {}, &XpLevelConfig::level);
  auto fall = [](auto& hard, auto& classic) {
    if (!hard) hard = classic;
  };
  fall(config.hardClassicGameRewardTwoHundredFifty, config.classicGameRewardTwoHundredFifty);
  fall(config.hardClassicGameRewardFiveHundred, config.classicGameRewardFiveHundred);
  return config;
}

}  // namespace

// With entries 1:100, 3:200 and 5:0, level 2 falls under the entry for 1 and costs 100. Level 5
// has no later entry, so it is the top and gives 0, as does a level below the first entry or an
// empty curve.
std::int64_t XpUtility::TotalXpForNextLevel(std::int64_t currentLevel, const XpConfig& config) {
  auto curve = CurveOf(config);
  auto next = std::ranges::upper_bound(curve, currentLevel, {}, &XpLevelConfig::level);
  return next == curve.begin() || next == curve.end() ? 0 : std::prev(next)->xpToNextLevel;
}

// On the curve 1:100, 3:200, 5:0, reaching level 4 takes two steps of 100 and one of 200, so 400.
// Levels past the top add nothing: level 9 gives 600, the same as level 5.
std::int64_t XpUtility::TotalXpForLevel(std::int64_t level, const XpConfig& config) {
  const auto curve = CurveOf(config);
  std::int64_t total = 0;
  for (std::size_t next = 1; next < curve.size(); ++next) {
    const auto& step = curve[next - 1];
    const auto first = std::max<std::int64_t>(step.level, 1), end = std::min<std::int64_t>(curve[next].level, level);
    // Entries that begin at or beyond the wanted level would give a negative count of steps, hence
    // the floor of 0.
    total += std::max<std::int64_t>(end - first, 0) * step.xpToNextLevel;
  }
  return total;
}

XpState XpUtility::GetState(std::int64_t totalXp, const XpConfig& config) {
  XpState state{.xp = totalXp, .currentLevelXp = totalXp, .totalXpToNextLevel = TotalXpForNextLevel(1, config)};
  // A cost of 0 marks the top and has to end the loop, which would otherwise never stop. On the
  // curve 1:100, 3:200, 5:0, a total of 350 pays 100 twice and stops with 150 of 200.
  while (state.totalXpToNextLevel > 0 && state.currentLevelXp >= state.totalXpToNextLevel) {
    state.currentLevelXp -= state.totalXpToNextLevel;
    state.totalXpToNextLevel = TotalXpForNextLevel(++state.level, config);
  }
  return state;
}

std::int64_t XpUtility::CalculateTotalXpAfterOverride(std::int64_t totalXp, const XpConfig& old,
                                                      const XpConfig& current) {
  auto state = GetState(totalXp, old);
  // If 50 points were missing to level 4 and the new curve puts that level at 300, the total
  // becomes 250.
  if (state.totalXpToNextLevel > 0) return TotalXpForLevel(state.level + 1, current) - state.XpToNextLevel();
  // At the old top there is no distance to keep: the total stays if it still reaches that level,
  // and is otherwise raised to what the level costs now.
  return GetState(totalXp, current).level >= state.level ? totalXp : TotalXpForLevel(state.level, current);
}

XpConfigManager::XpConfigManager(Source& configSource, IInventory& inventory, game::ISave& save)
    : configSource_(configSource), inventory_(inventory), save_(save) {
  updated_ = configSource_.Updated().Subscribe([this](auto& remote) { UpdateConfig(remote); });
}

// What the source has may be older than the total: the app's own settings, when the fetched ones are lost.
void XpConfigManager::Init() {
  auto config = configSource_.Load().result;
  // The saved curve wins over the source's, so the total needs no conversion here; the rewards and
  // the switch still come from the source.
  if (auto curve = save_.TryGet<Curve>(CurveKey); curve && HasLevels(config)) config.levelConfigs = std::move(curve);
  Use(Completed(std::move(config)));
}

// Settings without levels say nothing about the player's: what was earned waits for the next curve.
void XpConfigManager::UpdateConfig(XpConfig remote) {
  XpConfig old;
  // Has to be read before Use, which overwrites the saved curve with the new one.
  old.levelConfigs = save_.TryGet<Curve>(CurveKey);
  Use(Completed(std::move(remote)));
  if (HasLevels(*config_) && !CurveOf(old).empty()) ConvertTotal(old);
}

void XpConfigManager::Use(XpConfig config) {
  if (HasLevels(config)) save_.Set(CurveKey, *config.levelConfigs);
  // A new object each time, so games that hold the former settings are not touched.
  config_ = std::make_shared<XpConfig>(std::move(config));
}

// Whoever hears that there is nothing left for a moment must not make it stay so.
void XpConfigManager::ConvertTotal(const XpConfig& old) {
  const auto total = inventory_.QuantityOf(ItemTypes::Xp);
  const auto converted = std::max<std::int64_t>(XpUtility::CalculateTotalXpAfterOverride(total, old, *config_), 0);
  // Counted before the inventory changes, so that a game asked in between can already allow for
  // it. Going from 350 to 250 adds -100 here, and a running game still reads 350.
  converted_ += converted - total;
  base::Attempt("who heard of the old total", [&] { inventory_.Withdraw(ItemTypes::Xp, total); });
  inventory_.Receive(ItemTypes::Xp, converted);
}

void XpFeature::Register(const game::Config&, game::Game& game) {
  game.Subscribe(*this);
  game.rules.Register(addOn_ = std::make_shared<XpAddOn>(manager_, inventory_));
}

void XpFeature::OnEventHandler(const game::GameFinishEvent& event) {
  if (event.gameResult.Winner() != game::Players::ThisTeam) return;
  auto earned = RewardFor(event.game);
  // Must come before the state is read, or the change would leave out this game's points.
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
  // A reward that is missing or negative counts as 0.
  return reward ? std::max<std::int64_t>(reward->quantity, 0) : 0;
}

void LevelUpFeature::Register(const game::Config&, game::Game& game) {
  game.Subscribe(*this);
  // The level is told at the start too, as events come only when it rises. The experience add-on
  // is found only if it was registered earlier.
  if (auto* experience = game.rules.GetAddOn<IGameExperience>()) Tell(experience->State().level);
}

}  // namespace meta
