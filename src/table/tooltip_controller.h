#pragma once
#include "game/kernel/card.h"

namespace table {

// Who explains why a card can't be played.
class ITooltipController {
 public:
  virtual ~ITooltipController() = default;
  virtual void ShowWrongCardTooltip(game::Suit allowedSuit) = 0;
  virtual void ShowSpadeCardTooltip() = 0;
  virtual void HideManualTooltips() = 0;
};

}  // namespace table
