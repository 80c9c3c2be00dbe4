#pragma once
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
  void DisableBiddingGameScreenState();
  // While the player looks at the cards that are still out: the player's seat and cards, the top bar.
  void EnablePlayedCardsGameScreenState();
  void DisablePlayedCardsGameScreenState();
  void EnableSettingsButtonLayerOverride();
  void DisableSettingsButtonLayerOverride();

  // Another screen opens. It may lift again what it wants to show.
  void OnSuspend();
  // One more opens over it.
  void Lower() { Apply({}); }
  void ReturnPreviousOverrides();

 private:
  // How the parts were put last, but for those times.
  struct Lift {
    engine::SortingLayer playableArea = engine::SortingLayer::BackgroundUi;
    bool topBarOverrides = false;
    engine::SortingLayer topBar = engine::SortingLayer::Ui;
    engine::SortingLayer southPlayerCards = engine::SortingLayer::Scene;
  };
  void Apply(const Lift& lift);

  const engine::Ref<GameView>& table_;
  engine::Ref<engine::Canvas> playableArea_, topBar_, settingsButton_, bottomPlayer_;
  Lift last_;
  bool cachedSettingsButtonOverrideSorting_ = false;
};

}  // namespace table
