#pragma once
#include "engine/scene/templates.h"

namespace table {

// Reads the templates of everything that pops up during a game, so that no frame has to when it does.
inline void PreparePopups() {
  for (const char* name : {"BiddingPopup", "BlindNilPopup", "RoundCompletePopup", "RoundResultPopup",
                           "RoundDetailsPopup", "GameResultPopup", "GameLostPopup", "AvatarSelectionPopup"})
    engine::Prototype(name);
}

}  // namespace table
