#pragma once
#include "table/game_view.h"
#include "table/logic/game_screen_elements.h"

namespace table {

// Which parts of the screen lie in front of a popup's dark ground, and can be touched there.
class ScreenLayers {
 public:
  explicit ScreenLayers(const DefaultGameScreenElements& elements);

  // While the player bids: seats and buttons, the top bar, the player's cards.
  void EnableBiddingGameScreenState(GameView* table);
  void DisableBiddingGameScreenState(GameView* table);
  // While the player looks at the cards that are still out: the player's seat and cards, the top bar.
  void EnablePlayedCardsGameScreenState(GameView* table);
  void DisablePlayedCardsGameScreenState(GameView* table);
  void EnableSettingsButtonLayerOverride();
  void DisableSettingsButtonLayerOverride();

  // Another screen opens. It may lift again what it wants to show.
  void OnSuspend(GameView* table);
  // One more opens over it.
  void Lower(GameView* table) { Apply({}, table); }
  void ReturnPreviousOverrides(GameView* table);

 private:
  // How the parts were put last, but for those times.
  struct Lift {
    engine::SortingLayer playableArea = engine::SortingLayer::BackgroundUi;
    bool topBarOverrides = false;
    engine::SortingLayer topBar = engine::SortingLayer::Ui;
    engine::SortingLayer southPlayerCards = engine::SortingLayer::Scene;
  };
  void Apply(const Lift& lift, GameView* table);

  engine::Ref<engine::Canvas> playableArea_, topBar_, settingsButton_, bottomPlayer_;
  Lift last_;
  bool cachedSettingsButtonOverrideSorting_ = false;
};

}  // namespace table
