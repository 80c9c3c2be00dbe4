/*
 * Holds the player's choices behind an interface, so that readers need not know about the save. In
 * Settings each choice is a Saved field bound to a key and a default: the getters read the field,
 * and the setters assign to it. There is no separate save step to call. The ISave must outlive the
 * Settings, which keep a reference to it.
 */
#pragma once
#include <string_view>

#include "game/persistence/saved.h"
#include "game/vocabulary.h"

namespace game {

// What the player chose on the settings screen. Rules count from the next game on.
class ISettings {
 public:
  virtual ~ISettings() = default;

  // The type is written with game:: because inside the class the bare name ScoreTarget means this
  // method.
  virtual game::ScoreTarget ScoreTarget() const = 0;
  virtual void SetScoreTarget(game::ScoreTarget target) = 0;
  virtual bool MercyRuleEnabled() const = 0;
  virtual void SetMercyRuleEnabled(bool enabled) = 0;
  virtual bool SandBagPenaltyEnabled() const = 0;
  virtual void SetSandBagPenaltyEnabled(bool enabled) = 0;
  virtual bool BlindNilEnabled() const = 0;
  virtual void SetBlindNilEnabled(bool enabled) = 0;
  virtual bool HapticEnabled() const = 0;
  virtual void SetHapticEnabled(bool enabled) = 0;
  virtual game::CardSortingRule CardSortingRule() const = 0;
  virtual void SetCardSortingRule(game::CardSortingRule rule) = 0;
  virtual bool HardModeEnabled() const = 0;
  virtual void SetHardModeEnabled(bool enabled) = 0;
  virtual bool ChangeHandPowerUpEnabled() const = 0;
  virtual void SetChangeHandPowerUpEnabled(bool enabled) = 0;
  virtual bool TramEnabled() const = 0;
  virtual void SetTramEnabled(bool enabled) = 0;
};

// Keeps the settings in the player's save. Each change is stored at once.
class Settings : public ISettings {
 public:
  explicit Settings(ISave& save) : save_(save) {}

  game::ScoreTarget ScoreTarget() const override { return scoreTarget_; }
  // The assignment goes to the Saved wrapper, not to a plain value, and that is what stores the
  // change.
  void SetScoreTarget(game::ScoreTarget target) override { scoreTarget_ = target; }
  bool MercyRuleEnabled() const override { return mercyRule_; }
  void SetMercyRuleEnabled(bool enabled) override { mercyRule_ = enabled; }
  bool SandBagPenaltyEnabled() const override { return sandBagPenalty_; }
  void SetSandBagPenaltyEnabled(bool enabled) override { sandBagPenalty_ = enabled; }
  bool BlindNilEnabled() const override { return blindNil_; }
  void SetBlindNilEnabled(bool enabled) override { blindNil_ = enabled; }
  bool HapticEnabled() const override { return haptic_; }
  void SetHapticEnabled(bool enabled) override { haptic_ = enabled; }
  game::CardSortingRule CardSortingRule() const override { return cardSortingRule_; }
  void SetCardSortingRule(game::CardSortingRule rule) override { cardSortingRule_ = rule; }
  bool HardModeEnabled() const override { return hardMode_; }
  void SetHardModeEnabled(bool enabled) override { hardMode_ = enabled; }
  bool ChangeHandPowerUpEnabled() const override { return changeHandPowerUp_; }
  void SetChangeHandPowerUpEnabled(bool enabled) override { changeHandPowerUp_ = enabled; }
  bool TramEnabled() const override { return tram_; }
  void SetTramEnabled(bool enabled) override { tram_ = enabled; }

 private:
  // Static, as it needs nothing of the object: the initialisers below call it while the object is
  // still being built.
  static std::string Key(std::string_view name) { return SaveKeys::SettingKey(name); }

  // Must stay above the Saved fields. Members are initialised in the order of their declaration,
  // and each of those fields takes save_.
  ISave& save_;
  // The last argument is the value for a save without this entry. The name is part of the key in
  // players' saves: under a new name the old choice would no longer be found.
  Saved<game::ScoreTarget> scoreTarget_{save_, Key("score_target"), game::ScoreTarget::Target250};
  Saved<bool> mercyRule_{save_, Key("mercy_rule"), false};
  Saved<bool> sandBagPenalty_{save_, Key("sandbag_penalty"), false};
  Saved<bool> blindNil_{save_, Key("blind_nil"), false};
  Saved<bool> haptic_{save_, Key("haptic"), false};
  Saved<game::CardSortingRule> cardSortingRule_{save_, Key("cards_sorting_rule"), game::CardSortingRule::LowFirst};
  Saved<bool> hardMode_{save_, Key("hard_mode"), false};
  // On unless the player says otherwise, unlike the switches above.
  Saved<bool> changeHandPowerUp_{save_, Key("change_hand_powerup"), true};
  // The player's choice alone. TramManager::Enabled() looks at the remote config, which is off by
  // default, and not at this field.
  Saved<bool> tram_{save_, Key("tram_enabled"), true};
};

}  // namespace game
