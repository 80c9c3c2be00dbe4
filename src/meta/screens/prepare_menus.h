/*
 * Names the templates of the menus and popups to be prepared ahead of their use, and returns the
 * engine's task for callers to await.
 */
#pragma once
#include "engine/scene/prepare_templates.h"

namespace meta {

inline base::Task<> PrepareMenus() {
  return engine::PrepareTemplates({"SettingsPopup", "StatsPopup", "VelmorGdprPopup", "WelcomeToVelmorPopup",
                                   "RateUsFlowScreen", "PlayedCardsPopup", "AreYouSurePopupStatsPopup", "HardModePopup",
                                   "MercyRulePopup", "SandbagPenaltyPopup", "WinningScore250Popup",
                                   "WinningScore500Popup"});
}

}  // namespace meta
