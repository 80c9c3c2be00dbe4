/*
 * Fills the popup from the stored settings and brings the player's changes back to them, to the
 * analytics and to the running game. Sound, vibration, change hand and card sorting are stored as
 * soon as they are toggled. The other rule toggles with handlers only offer a new game, and their
 * values are stored in OnClose, whatever the player answered. What the running game is played by
 * can therefore differ from both the toggles and the settings, and the offers compare with the
 * game first.
 */
#include "meta/screens/settings_popup.h"

#include <boost/algorithm/string/replace.hpp>

#include "analytics/i_analytics.h"
#include "analytics/i_event_names.h"
#include "base/waits.h"
#include "device/i_sound.h"
#include "engine/device/device.h"
#include "game/app/game_config.h"
#include "game/flow/game_actions.h"
#include "game/rules/hand_sorting_add_on.h"
#include "game/utils.h"
#include "meta/screens/stats_popup.h"
#include "support/i_zendesk_manager.h"
#include "ui/localization_utils.h"
#include "ui/popups/are_you_sure_popup.h"
#include "ui/screens/navigation.h"

namespace meta {
namespace {

using game::CardSortingRule;
using game::GameConfig;
using game::ISettings;
using game::ScoreTarget;

constexpr auto settingsName = analytics::VelmorScreenNames::Settings;
constexpr double pageDelaySeconds = 0.2;

std::string OnOff(bool isOn) { return std::string(game::Utils::ToOnOffString(isOn)); }
std::string NameOf(CardSortingRule rule) { return std::string(game::CardSortingRuleHelper::ToAnalyticsString(rule)); }
std::string NameOf(ScoreTarget target) { return std::to_string(static_cast<int>(target)); }

CardSortingRule RuleOf(bool isHighFirst) {
  return isHighFirst ? CardSortingRule::HighFirst : CardSortingRule::LowFirst;
}
ScoreTarget TargetOf(bool isRight) { return isRight ? ScoreTarget::Target500 : ScoreTarget::Target250; }
// Turns the sign round for display: a value of -50, say, becomes 50.
int PenaltyOf(ScoreTarget target) { return -game::ScoreDefaults::SandBagPenalty(target); }

// The player sees the press before the browser comes.
base::Task<> OpenPageSoon(std::string term) {
  // The term is taken by value, so it outlives the caller during the wait. Nothing here touches
  // the popup, which may be closed by then.
  co_await base::DelayUnscaled(pageDelaySeconds);
  base::Context::Current().Get<engine::Device>().OpenUrl(ui::LocalizationUtils::GetLocalizedText(term, ""));
}

}  // namespace

// ---- Opening

void SettingsPopup::OnScreenLoading() {
  Intent().analytics.SendVelmorScreenShownEvent(settingsName);
  hapticToggleContainer->SetActive(Intent().isHapticEnabled);
  tramToggleContainer->SetActive(Intent().isTramSettingEnabled);
  // Without a running game the row is hidden, as the fallback is false.
  changeHandPowerupContainer->SetActive(IsOnInGame(GameConfig::ChangeHandKey, false));
  helpCenter->SetActive(Intent().zendeskManager != nullptr);
  const auto& version = base::Context::Current().Get<engine::Device>().Facts().appVersion;
  // Gives, for example, "V.1.2.0 (34)".
  versionLabel->SetText("V." + version + " (" + Intent().buildNumber + ")");
}

void SettingsPopup::OnScreenLoaded() {
  const auto& settings = Intent().settings;
  winScore->Init(settings.ScoreTarget() == ScoreTarget::Target500);
  ShowPenaltyOf(settings.ScoreTarget());

  // Kept for the event in OnClose. Card sorting is stored at every toggle, so by then the settings
  // no longer know the first value.
  originalValue_ = settings.CardSortingRule();
  cardSorting->Init(originalValue_ == CardSortingRule::HighFirst);
  // Subscribed after Init, so that setting the first position can't reach the handler.
  cardSortingToggled_ = cardSorting->toggled.Subscribe([this](bool isOn) { OnCardSortingToggleChanged(isOn); });
  ShowCardSorting(originalValue_);

  // Without notifying, because the handlers store settings or offer a new game, and filling the
  // popup must do neither. The values are the stored ones, not those of the running game.
  const auto show = [](const Toggle& toggle, bool isOn) { toggle->SetIsOnWithoutNotify(isOn, true); };
  show(soundEnabled, Intent().soundManager.SoundEnabled());
  show(mercyRule, settings.MercyRuleEnabled());
  show(sandbagPenalty, settings.SandBagPenaltyEnabled());
  show(blindNil, settings.BlindNilEnabled());
  show(hapticFeedbackToggle, settings.HapticEnabled());
  show(hardModeToggle, settings.HardModeEnabled());
  show(changeHandPowerUpEnabledToggle, settings.ChangeHandPowerUpEnabled());
  show(tramToggle, settings.TramEnabled());
}

void SettingsPopup::ShowPenaltyOf(ScoreTarget target) {
  sandbagPenaltyBodyText->SetParameter("PENALTY POINTS", std::to_string(PenaltyOf(target)));
}

// Translations that come from afar write a line break as \n.
void SettingsPopup::ShowCardSorting(CardSortingRule rule) {
  const auto& term = rule == CardSortingRule::HighFirst ? highToLowTerm : lowToHighTerm;
  cardSortingLabel->SetText(boost::replace_all_copy(ui::LocalizationUtils::GetLocalizedText(term, term), "\\n", "\n"));
}

// ---- At once

void SettingsPopup::OnSoundToggleChanged(bool isOn) {
  auto& sounds = Intent().soundManager;
  // Has to be read before the change, or the event would carry the new value twice. Unlike Store,
  // this sends an event even when nothing has changed.
  const bool wasOn = sounds.SoundEnabled();
  sounds.SetSoundEnabled(isOn);
  Intent().analytics.SendSettingsChangeEvent("sounds", OnOff(isOn), OnOff(wasOn));
}

void SettingsPopup::OnVibrationToggleChanged(bool isOn) {
  Store({"haptics", &ISettings::HapticEnabled, &ISettings::SetHapticEnabled}, isOn);
}

void SettingsPopup::OnChangeHandPowerUpEnabledToggleChanged(bool isOn) {
  Store({"change_hand", &ISettings::ChangeHandPowerUpEnabled, &ISettings::SetChangeHandPowerUpEnabled}, isOn);
}

void SettingsPopup::OnCardSortingToggleChanged(bool isHighFirst) {
  const auto rule = RuleOf(isHighFirst);
  // The label, the setting and the running game follow at once. The event waits for OnClose, so
  // switching there and back reports nothing.
  ShowCardSorting(rule);
  Intent().settings.SetCardSortingRule(rule);
  Execute<game::CardSortingChangedAction>(game::CardSortingChangedActionInput{rule});
}

// ---- Rules

bool SettingsPopup::IsOnInGame(const char* key, bool otherwise) const {
  const auto& config = Intent().gameConfig;
  // The running game decides if there is one; otherwise the caller's fallback does.
  return config ? config->Get<bool>(key) : otherwise;
}

ScoreTarget SettingsPopup::TargetInGame() const {
  const auto& config = Intent().gameConfig;
  // A game whose configuration lacks the score counts as one to 250. The stored target matters
  // only without a game.
  return config ? config->Get<ScoreTarget>(GameConfig::ScoreKey, ScoreTarget::Target250)
                : Intent().settings.ScoreTarget();
}

// Puts the question on top and leaves its answer to StartNewGameIf. The task is detached, so the
// toggle's handler returns without waiting.
template <class TPopup, class TIntent>
void SettingsPopup::OfferNewGame(TIntent intent) {
  // A change that arrives while another is being asked about waits for the next game.
  if (Navigation().Top() != this) return;
  Detach(StartNewGameIf(Navigation().Push<TPopup>(std::move(intent))->CloseTask()));
}

base::Task<> SettingsPopup::StartNewGameIf(base::Task<bool> isWanted) {
  // The wait comes first in the condition, so the two checks after it see the popup as it is once
  // the player has answered. It may be gone by then, and IsAlive has to be asked before anything
  // else of it.
  if (!co_await isWanted || !IsAlive() || IsClosing()) co_return;
  // Copied out, so that the call after Close doesn't depend on the intent. Close comes before the
  // new game because the rules are stored in OnClose.
  const auto newGame = Intent().newGame;
  Close();
  newGame(settingsName);
}

void SettingsPopup::OnWinScoreToggled(bool isRight) {
  const auto target = TargetOf(isRight);
  // Has to be read before ToggleTab moves the switch.
  const bool hasChanged = winScore->IsOn() != isRight;
  ShowPenaltyOf(target);
  winScore->ToggleTab(isRight);
  // In a game to 250, a move to 500 asks and a move back to 250 doesn't, as the game already has
  // that target. Pressing the side that is already chosen does nothing either.
  if (!hasChanged || target == TargetInGame()) return;
  const ui::AreYouSureIntent intent(Intent().analytics, settingsName);
  isRight ? OfferNewGame<ui::WinningScore500Popup>(intent) : OfferNewGame<ui::WinningScore250Popup>(intent);
}

void SettingsPopup::OnMercyRuleToggleChanged(bool isOn) {
  // Asks only when the toggle leaves what the game is played by: if the rule is on in the game,
  // switching it off asks, switching it on again doesn't.
  if (isOn != IsOnInGame(GameConfig::MercyRuleKey, Intent().settings.MercyRuleEnabled()))
    OfferNewGame<ui::MercyRulePopup>(ui::AreYouSureIntent(Intent().analytics, settingsName));
}

void SettingsPopup::OnSandbagPenaltyToggleChanged(bool isOn) {
  // Taken from the switch and not from the settings, which learn the new target only on closing.
  const int penalty = PenaltyOf(TargetOf(winScore->IsOn()));
  if (isOn != IsOnInGame(GameConfig::SanbagPenaltyKey, Intent().settings.SandBagPenaltyEnabled()))
    OfferNewGame<ui::SandbagPenaltyPopup>(ui::SandbagPenaltyPopupIntent(Intent().analytics, settingsName, penalty));
}

void SettingsPopup::OnHardModeToggleChanged(bool isOn) {
  if (isOn != IsOnInGame(GameConfig::HardModeKey, Intent().settings.HardModeEnabled()))
    OfferNewGame<ui::HardModePopup>(ui::AreYouSureIntent(Intent().analytics, settingsName));
}

// ---- Closing

void SettingsPopup::OnClose() {
  // Each of these compares with the stored value first, so a setting that was left alone sends no
  // event.
  StoreScoreTarget();
  Store({"mercy_rule", &ISettings::MercyRuleEnabled, &ISettings::SetMercyRuleEnabled}, mercyRule->IsOn());
  Store({"sandbag_penalty", &ISettings::SandBagPenaltyEnabled, &ISettings::SetSandBagPenaltyEnabled},
        sandbagPenalty->IsOn());
  StoreBlindNil();
  StoreHardMode();
  // The rule itself has long been stored; only the event is left to send.
  if (const auto rule = RuleOf(cardSorting->IsOn()); rule != originalValue_)
    Intent().analytics.SendSettingsChangeEvent("card_sorting", NameOf(rule), NameOf(originalValue_));
  Store({"autocomplete", &ISettings::TramEnabled, &ISettings::SetTramEnabled}, tramToggle->IsOn());
}

void SettingsPopup::Store(const Setting& setting, bool isOn) {
  auto& settings = Intent().settings;
  // The setting brings its getter and setter as member pointers, so one body serves them all. The
  // old value is read before the setter runs, and the event takes the new one first.
  const bool wasOn = (settings.*setting.get)();
  if (isOn == wasOn) return;
  (settings.*setting.set)(isOn);
  Intent().analytics.SendSettingsChangeEvent(setting.name, OnOff(isOn), OnOff(wasOn));
}

void SettingsPopup::StoreScoreTarget() {
  auto& settings = Intent().settings;
  // Both are read before the setter runs, since the event needs the old target too.
  const auto before = settings.ScoreTarget(), target = TargetOf(winScore->IsOn());
  if (target == before) return;
  settings.SetScoreTarget(target);
  Intent().analytics.SendSettingsChangeEvent("winning_score", NameOf(target), NameOf(before));
  Execute<game::ScoreTargetChangedAction>(game::ScoreTargetChangedActionInput{target});
}

// The only rule that the running game takes at once.
void SettingsPopup::StoreBlindNil() {
  const bool isOn = blindNil->IsOn();
  Store({"blind_nil", &ISettings::BlindNilEnabled, &ISettings::SetBlindNilEnabled}, isOn);
  // Compares with the game and not with the settings. If blind nil is stored as on but the game
  // runs without it, Store does nothing and the game still gets the change.
  if (!Intent().gameConfig || IsOnInGame(GameConfig::BlindNilKey, isOn) == isOn) return;
  // The intent holds a const configuration, so a copy is changed and handed over with the action.
  const auto config = std::make_shared<game::Config>(*Intent().gameConfig);
  config->Set(GameConfig::BlindNilKey, isOn);
  Execute<game::ConfigChangeAction>(game::ConfigChangeActionInput{config});
}

void SettingsPopup::StoreHardMode() {
  auto& settings = Intent().settings;
  const bool isHard = hardModeToggle->IsOn();
  if (isHard == settings.HardModeEnabled()) return;
  const auto nameOf = [](bool hard) { return std::string(game::Utils::ToDifficultyString(hard)); };
  settings.SetHardModeEnabled(isHard);
  // After the check above the old value can only be the opposite one. This doesn't go through
  // Store because it reports difficulty names instead of on and off, and the game has to be told.
  Intent().analytics.SendSettingsChangeEvent("difficulty", nameOf(isHard), nameOf(!isHard));
  Execute<game::HardModeEnabledChangedAction>(game::HardModeEnabledChangedActionInput{isHard});
}

template <class TAction, class TInput>
void SettingsPopup::Execute(const TInput& input) {
  // Without a running game's actions the input is dropped; the settings have been stored by the
  // callers already.
  if (const auto& actions = Intent().actionRegistry) actions->Execute<TAction>(input);
}

// ---- Other places

void SettingsPopup::OnStatsPressed() {
  Intent().analytics.SendVelmorScreenInteractionEvent("statistics", settingsName);
  // Opens on the target and the mode of the running game. A toggle changed here but not yet stored
  // doesn't count.
  Navigation().Push<StatsPopup>(
      {.statistics = Intent().statistics,
       .scoreTabToShow = TargetInGame(),
       .save = Intent().save,
       .analytics = Intent().analytics,
       .hardModeEnabled = IsOnInGame(GameConfig::HardModeKey, Intent().settings.HardModeEnabled())});
}

void SettingsPopup::OnHelpCenterPressed() {
  auto* zendesk = Intent().zendeskManager;
  // A second press while the help center is open neither opens it again nor sends an event.
  if (!zendesk || zendesk->IsOpened()) return;
  Detach(zendesk->OpenHelpCenter());
  Intent().analytics.SendScreenShownEvent(settingsName, analytics::VelmorScreenNames::Zendesk);
}

void SettingsPopup::OpenPage(const char* interaction, std::string term) {
  // Sent at the press, before the delay, so it doesn't depend on the page being opened.
  Intent().analytics.SendVelmorScreenInteractionEvent(interaction, settingsName);
  Detach(OpenPageSoon(std::move(term)));
}

}  // namespace meta
