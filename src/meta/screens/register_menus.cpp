/*
 * Enters the component classes of the menu screens into the table it is given, each under a text
 * name that begins with "meta.". Classes with handlers to be reached by name bring a list that
 * pairs a string with a pointer to the method. The pointers are checked by the compiler, the
 * strings are not: renaming a class or a method in C++ leaves its string as it was, so the two
 * have to be kept in step by hand.
 */
#include "meta/screens/register_menus.h"

#include "engine/scene/component_types.h"
#include "meta/screens/consent_popup.h"
#include "meta/screens/played_cards_popup.h"
#include "meta/screens/rate_us_flow_screen.h"
#include "meta/screens/settings_popup.h"
#include "meta/screens/stats_popup.h"
#include "meta/screens/welcome_popup.h"

namespace meta {

void RegisterMenus(engine::ComponentTypes& types) {
  // Card sorting has no handler here because the popup subscribes to that switch itself in
  // OnScreenLoaded. Blind nil and autocomplete have none either: their toggles are read when the
  // popup closes.
  types.Add<SettingsPopup>(
      "meta.SettingsPopup",
      {{"OnSoundToggleChanged", &SettingsPopup::OnSoundToggleChanged},
       {"OnVibrationToggleChanged", &SettingsPopup::OnVibrationToggleChanged},
       {"OnChangeHandPowerUpEnabledToggleChanged", &SettingsPopup::OnChangeHandPowerUpEnabledToggleChanged},
       {"OnWinScoreToggled", &SettingsPopup::OnWinScoreToggled},
       {"OnMercyRuleToggleChanged", &SettingsPopup::OnMercyRuleToggleChanged},
       {"OnSandbagPenaltyToggleChanged", &SettingsPopup::OnSandbagPenaltyToggleChanged},
       {"OnHardModeToggleChanged", &SettingsPopup::OnHardModeToggleChanged},
       {"OnStatsPressed", &SettingsPopup::OnStatsPressed},
       {"OnHelpCenterPressed", &SettingsPopup::OnHelpCenterPressed},
       {"OnTermsAndConditionsPressed", &SettingsPopup::OnTermsAndConditionsPressed},
       {"OnPrivacyPolicyPressed", &SettingsPopup::OnPrivacyPolicyPressed},
       {"OnScreenClosePressed", &SettingsPopup::OnScreenClosePressed}});
  // Has no handlers, since StatsPopup calls Show on its rings directly.
  types.Add<PercentRing>("meta.PercentRing");
  types.Add<StatsPopup>("meta.StatsPopup", {{"ChangeScoreTab", &StatsPopup::ChangeScoreTab},
                                            {"ChangeModeTab", &StatsPopup::ChangeModeTab},
                                            {"ResetStatistics", &StatsPopup::ResetStatistics},
                                            {"OnCloseClick", &StatsPopup::OnCloseClick}});
  types.Add<VelmorGdprPopup>("meta.VelmorGdprPopup", {{"OnContinue", &VelmorGdprPopup::OnContinue}});
  types.Add<WelcomeToVelmorPopup>("meta.WelcomeToVelmorPopup",
                                  {{"OnWatchTutorialClick", &WelcomeToVelmorPopup::OnWatchTutorialClick},
                                   {"OnSkipTutorialClick", &WelcomeToVelmorPopup::OnSkipTutorialClick}});
  types.Add<RateUsToggle>("meta.RateUsToggle");
  // CheckTextOverflow alone goes by name. ToggleInputField is public too, but isn't in the list.
  types.Add<RateUsPopupAnimationController>(
      "meta.RateUsPopupAnimationController",
      {{"CheckTextOverflow", &RateUsPopupAnimationController::CheckTextOverflow}});
  // One screen serves two steps, so the list mixes them: submit and later belong to the rating,
  // send and back to the feedback form.
  types.Add<RateUsFlowScreen>("meta.RateUsFlowScreen", {{"OnSubmitPressed", &RateUsFlowScreen::OnSubmitPressed},
                                                        {"OnLaterPressed", &RateUsFlowScreen::OnLaterPressed},
                                                        {"OnSendPressed", &RateUsFlowScreen::OnSendPressed},
                                                        {"OnBackPressed", &RateUsFlowScreen::OnBackPressed},
                                                        {"OnClosePressed", &RateUsFlowScreen::OnClosePressed}});
  // SuitRow adds its SmallCards in code, and the panel is driven by calls that return timelines,
  // so these three need no handlers by name.
  types.Add<SmallCard>("meta.SmallCard");
  types.Add<SuitRow>("meta.SuitRow");
  types.Add<RemainingCardsScreenController>("meta.RemainingCardsScreenController");
  types.Add<PlayedCardsPopup>("meta.PlayedCardsPopup",
                              {{"OnCloseButtonPressed", &PlayedCardsPopup::OnCloseButtonPressed}});
}

}  // namespace meta
