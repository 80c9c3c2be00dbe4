#pragma once
#include "engine/scene/prepare_templates.h"

namespace table {

// Everything that pops up during a game.
inline base::Task<> PreparePopups() {
  return engine::PrepareTemplates({"BiddingPopup", "BlindNilPopup", "RoundCompletePopup", "RoundResultPopup",
                                   "RoundDetailsPopup", "GameResultPopup", "GameLostPopup", "AvatarSelectionPopup"});
}

}  // namespace table
