#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/ui/localized_text.h"
#include "engine/ui/text.h"
#include "game/app/settings.h"
#include "game/kernel/game.h"
#include "ui/screens/ui_screen.h"
#include "ui/stagework/toggle.h"
#include "ui/widgets/toggle_switch.h"

namespace analytics {
class IAnalytics;
}
namespace device {
class ISoundManager;
}
namespace support {
class IVelmorZendeskManager;
}

namespace meta {

class IStatistics;

struct SettingsPopupIntent {
  game::ISettings& settings;
  IStatistics& statistics;
  std::function<void(std::string source)> newGame;
  device::ISoundManager& soundManager;
  game::ISave& save;
  analytics::IAnalytics& analytics;
  // Of the running game: a copy of its configuration, and its actions. Both may be missing.
  std::shared_ptr<const game::Config> gameConfig{};
  std::shared_ptr<game::ActionRegistry> actionRegistry{};
  support::IVelmorZendeskManager* zendeskManager = nullptr;  // nobody helps without one
  bool isHapticEnabled = false;                              // the device can
  bool isTramSettingEnabled = false;                         // the player may switch the autocomplete off
  std::string buildNumber{};
};

// How the game sounds and feels, and the rules of the next one. A changed rule offers a new game at once; what the
// player leaves with is stored in any case.
class SettingsPopup : public ui::UIScreen<SettingsPopupIntent> {
 public:
  using Toggle = engine::Ref<ui::stagework::Toggle>;
  using Switch = engine::Ref<ui::ToggleController>;
  using Row = engine::Ref<engine::SceneObject>;

  Toggle soundEnabled, mercyRule, sandbagPenalty, blindNil, hapticFeedbackToggle, hardModeToggle, tramToggle,
      changeHandPowerUpEnabledToggle;
  Row hapticToggleContainer, tramToggleContainer, changeHandPowerupContainer;
  Row helpCenter;      // the button, where somebody helps
  Switch winScore;     // left 250, right 500
  Switch cardSorting;  // left low first, right high first
  engine::Ref<engine::Text> versionLabel, cardSortingLabel;
  std::string highToLowTerm, lowToHighTerm;
  engine::Ref<engine::LocalizedText> sandbagPenaltyBodyText;

  void OnScreenLoading() override;
  void OnScreenLoaded() override;
  void OnClose() override;

  // ---- At once
  void OnSoundToggleChanged(bool isOn);
  void OnVibrationToggleChanged(bool isOn);
  void OnChangeHandPowerUpEnabledToggleChanged(bool isOn);

  // ---- Rules, which ask for a new game
  void OnWinScoreToggled(bool isRight);
  void OnMercyRuleToggleChanged(bool isOn);
  void OnSandbagPenaltyToggleChanged(bool isOn);
  void OnHardModeToggleChanged(bool isOn);

  // ---- Other places
  void OnStatsPressed();
  void OnHelpCenterPressed();
  void OnTermsAndConditionsPressed() { OpenPage("t&c", "web.terms"); }
  void OnPrivacyPolicyPressed() { OpenPage("privacy_policy", "web.privacy"); }
  void OnScreenClosePressed() { Close(); }

 protected:
  // Whoever closes the window leaves the settings with it.
  void Quitting() override {
    if (!IsClosing()) OnClose();
  }

 private:
  // A switch of the player's, by its name in the analytics.
  struct Setting {
    const char* name;
    bool (game::ISettings::*get)() const;
    void (game::ISettings::*set)(bool);
  };

  void ShowPenaltyOf(game::ScoreTarget target);
  void ShowCardSorting(game::CardSortingRule rule);
  void OnCardSortingToggleChanged(bool isHighFirst);
  void OpenPage(const char* interaction, std::string term);

  // What the running game is played by.
  bool IsOnInGame(const char* key, bool otherwise) const;
  game::ScoreTarget TargetInGame() const;
  template <class TPopup, class TIntent>
  void OfferNewGame(TIntent intent);
  base::Task<> StartNewGameIf(base::Task<bool> isWanted);

  void StoreScoreTarget();
  void StoreBlindNil();
  void StoreHardMode();
  void Store(const Setting& setting, bool isOn);
  template <class TAction, class TInput>
  void Execute(const TInput& input);

  game::CardSortingRule originalValue_{};
  base::Subscription cardSortingToggled_;
};
BOOST_DESCRIBE_STRUCT(SettingsPopup, (ui::UIScreen<SettingsPopupIntent>),
                      (soundEnabled, mercyRule, sandbagPenalty, blindNil, hapticFeedbackToggle, hardModeToggle,
                       tramToggle, changeHandPowerUpEnabledToggle, hapticToggleContainer, tramToggleContainer,
                       changeHandPowerupContainer, winScore, cardSorting, versionLabel, cardSortingLabel, highToLowTerm,
                       lowToHighTerm, sandbagPenaltyBodyText, helpCenter))

}  // namespace meta
