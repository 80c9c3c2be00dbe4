#include "table/register_components.h"

#include "engine/scene/component_types.h"
#include "table/game_view.h"

namespace table {

void RegisterComponents(engine::ComponentTypes& types) {
  types.Add<UIGameElementsPositions>("table.UIGameElementsPositions");
  types.Add<Background>("table.Background");
  types.Add<ShrinksToFit>("table.ShrinksToFit");
  types.Add<GameSceneSpacer>("table.GameSceneSpacer");
  types.Add<ArcCardsSpacer>("table.ArcCardsSpacer");
  types.Add<LinearCardsSpacer>("table.LinearCardsSpacer");
  types.Add<CardSide>("table.CardSide");
  types.Add<CardView>("table.CardView");
  types.Add<HandView>("table.HandView");
  types.Add<GameView>("table.GameView");
}

}  // namespace table
