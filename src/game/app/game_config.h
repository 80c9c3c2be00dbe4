/*
 * Names the entries of a game's configuration and puts typed reads over them. The factory writes
 * entries under these keys, and readers wrap the same shared Config, so what SetTramEnabled
 * changes through one wrapper shows through the others. An entry's type matters as much as its
 * key: the switches read through IsOn are bools, while the seed is a number and the table for the
 * computer players an object.
 */
#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <utility>

#include "game/hint_config.h"
#include "game/kernel/containers.h"
#include "game/vocabulary.h"

namespace game {

// A game's configuration, read by name and type. Made on the spot wherever it is needed: it copies nothing. A missing
// key means off, zero or absent.
class GameConfig {
 public:
  static constexpr auto SourceKey = "source";
  // GameFactory::DrawSeed fills this in for a normal game but leaves a number that is already
  // there, so a caller can fix the seed beforehand.
  static constexpr auto SeedKey = "seed";
  static constexpr auto MercyRuleKey = "mercy_rule_enabled";
  static constexpr auto ScoreKey = "target_score";
  static constexpr auto SanbagPenaltyKey = "sandbag_penalty_enabled";
  static constexpr auto BlindNilKey = "blind_nil_enabled";
  static constexpr auto TenFor200Key = "ten_for_two_hundred_enabled";
  static constexpr auto HardModeKey = "hard_mode_enabled";
  static constexpr auto PlayersHintConfigKey = "bot_config";
  static constexpr auto TrickHintKey = "trick_hint";
  static constexpr auto BidHintKey = "bid_hint";
  static constexpr auto BidTutorialKey = "bid_tutorial";
  static constexpr auto XpKey = "xp";
  static constexpr auto OnboardingSeedKey = "onboading_seed_provider";
  static constexpr auto HighBidGameKey = "high_bid_game";
  static constexpr auto DebugPlayerIsBotKey = "debug_player_is_bot";
  static constexpr auto PlayerIconsAnimationsKey = "player_icons_animations";
  static constexpr auto ChangeHandKey = "change_hand";
  // Holds a DdaAdjustment, not a bool, so IsOn is not the way to ask for it; the factory tests
  // whether the entry exists.
  static constexpr auto DdaAdjustmentKey = "dda_adjustment";
  static constexpr auto DdaCooldownEnabledKey = "dda_cooldown_enabled";
  static constexpr auto AvatarsEnabledKey = "avatars_enabled";
  static constexpr auto PlayedCardsPowerupEnabledKey = "played_cards_powerup_enabled";
  static constexpr auto TramEnabledKey = "tram_enabled";
  static constexpr auto ReplayRoundEnabledKey = "replay_round_enabled";

  // Shares ownership of the configuration. The pointer must not be null, as the functions below
  // use it unchecked.
  explicit GameConfig(std::shared_ptr<Config> config) : config_(std::move(config)) {}

  std::int32_t Seed() const { return config_->Get<std::int32_t>(SeedKey); }
  // Neither target in a configuration that names none.
  game::ScoreTarget ScoreTarget() const { return config_->Get<game::ScoreTarget>(ScoreKey); }
  // How well the computer players play; nothing about the hints that the player may buy.
  std::shared_ptr<IBotHintConfig> PlayersHintConfig() const {
    return config_->Get<IBotHintConfig>(PlayersHintConfigKey);
  }

  // The factory's two tutorial configurations leave these five out, so there they read as off.
  bool MercyRuleEnabled() const { return IsOn(MercyRuleKey); }
  bool SandbagPenaltyEnabled() const { return IsOn(SanbagPenaltyKey); }
  bool BlindNilEnabled() const { return IsOn(BlindNilKey); }
  bool TenFor200Enabled() const { return IsOn(TenFor200Key); }
  bool HardModeEnabled() const { return IsOn(HardModeKey); }

  bool TrickHintEnabled() const { return IsOn(TrickHintKey); }
  bool XpEnabled() const { return IsOn(XpKey); }
  bool PlayerIsBot() const { return IsOn(DebugPlayerIsBotKey); }
  bool PlayerIconsAnimationsEnabled() const { return IsOn(PlayerIconsAnimationsKey); }
  bool AvatarsEnabled() const { return IsOn(AvatarsEnabledKey); }
  bool ReplayRoundEnabled() const { return IsOn(ReplayRoundEnabledKey); }
  bool PlayedCardsPowerupEnabled() const { return IsOn(PlayedCardsPowerupEnabledKey); }

  bool TramEnabled() const { return IsOn(TramEnabledKey); }
  // The factory looks at this key while it puts a normal game together, so a later change neither
  // adds nor removes the feature itself.
  void SetTramEnabled(bool enabled) { config_->Set(TramEnabledKey, enabled); }

  // For keys without a function of their own.
  bool IsOn(std::string_view key) const { return config_->Get<bool>(key); }

 private:
  std::shared_ptr<Config> config_;
};

}  // namespace game
