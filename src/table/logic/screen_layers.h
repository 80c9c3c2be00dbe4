#pragma once
#include <optional>

#include "table/game_view.h"
#include "table/logic/game_screen_elements.h"

namespace table {

// Which parts of the screen lie in front of a popup's dark ground, and can be touched there.
class ScreenLayers {
 public:
  // `table` is that of the present round, whichever this is.
  ScreenLayers(const DefaultGameScreenElements& elements, const engine::Ref<GameView>& table);

  // While the player bids: seats and buttons, the top bar, the player's cards.
  void EnableBiddingGameScreenState();
  void DisableBiddingGameScreenState() { Lift({}); }
  // While the player looks at the cards that are still out: the player's seat and cards, the top bar.
  void EnablePlayedCardsGameScreenState();
  void DisablePlayedCardsGameScreenState() { Lift({}); }
  void EnableSettingsButtonLayerOverride() { LiftSettingsButton(true); }
  void DisableSettingsButtonLayerOverride() { LiftSettingsButton(false); }

  // A screen opens over all of them. What is lifted stays so below it, or it would go dark before that screen is there
  // and light up after it; what would be lifted later waits until it closes.
  void PutBehind(engine::SceneObject& screen);
  void ReturnPreviousOverrides();
  // New cards lie where the ones before them did.
  void Show();

 private:
  struct Parts {
    engine::SortingLayer playableArea = engine::SortingLayer::BackgroundUi;
    engine::SortingLayer southPlayerCards = engine::SortingLayer::Scene;
    bool topBar = false;
    bool settingsButton = false;
    bool bottomPlayer = false;

    friend bool operator==(const Parts&, const Parts&) = default;
  };
  void Lift(const Parts& parts);
  void LiftSettingsButton(bool isLifted);

  const engine::Ref<GameView>& table_;
  engine::Ref<engine::Canvas> playableArea_, topBar_, settingsButton_, bottomPlayer_;
  Parts lifted_;
  std::optional<engine::SortingLayer> cover_;  // that of all screens that are open over them
};

}  // namespace table
