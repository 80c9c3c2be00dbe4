#pragma once
#include "engine/engine.h"
#include "table/card_view.h"

namespace table::testing {

// Where a card of the player's hand can be touched: near its upper left corner, which the next one leaves free.
inline engine::Vector2 GripOf(const CardView& card) {
  const engine::Vector2 upperLeft{-85, 110};
  return engine::Engine::Current().Camera().ToScreen(card.Object().WorldPosition()).XY() + upperLeft;
}

}  // namespace table::testing
