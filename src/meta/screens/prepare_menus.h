#pragma once
#include "engine/scene/templates.h"

namespace meta {

// Reads the templates of the menus, so that no frame has to when one opens.
inline void PrepareMenus() {
  for (const char* name : {"SettingsPopup", "StatsPopup", "VelmorGdprPopup", "WelcomeToVelmorPopup", "RateUsFlowScreen",
                           "PlayedCardsPopup", "AreYouSurePopupStatsPopup", "HardModePopup", "MercyRulePopup",
                           "SandbagPenaltyPopup", "WinningScore250Popup", "WinningScore500Popup"})
    engine::Prototype(name);
}

}  // namespace meta
