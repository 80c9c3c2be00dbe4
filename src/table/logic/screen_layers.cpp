/*
 * Sets which parts of the screen are drawn in front of a popup's dark ground. The methods for the
 * single states only change what is wanted in lifted_, and Show() writes it to the canvases and
 * the hand's cards. While a screen covers the table, Show() may hold the lifted parts back until
 * ReturnPreviousOverrides() forgets the cover.
 */
#include "table/logic/screen_layers.h"

namespace table {

using engine::SortingLayer;

// table_ refers to the caller's own Ref, so that Show() reaches the view of a later round too.
// That Ref has to outlive this.
ScreenLayers::ScreenLayers(const DefaultGameScreenElements& elements, const engine::Ref<GameView>& table)
    : table_(table),
      playableArea_(elements.playableAreaCanvas),
      topBar_(elements.topBarCanvas),
      settingsButton_(elements.settingsButtonCanvas),
      bottomPlayer_(elements.bottomPlayerCanvas) {}

void ScreenLayers::EnableBiddingGameScreenState() {
  Lift({.playableArea = SortingLayer::Overlay, .southPlayerCards = SortingLayer::Overlay, .topBar = true});
}

void ScreenLayers::EnablePlayedCardsGameScreenState() {
  Lift({.southPlayerCards = SortingLayer::Overlay, .topBar = true, .bottomPlayer = true});
}

void ScreenLayers::LiftSettingsButton(bool isLifted) {
  lifted_.settingsButton = isLifted;
  Show();
}

void ScreenLayers::Lift(const Parts& parts) {
  lifted_ = parts;
  Show();
}

void ScreenLayers::PutBehind(engine::SceneObject& screen) {
  // The first screen that opens chooses for all that open after it: Ui if nothing is lifted,
  // otherwise Overlay. Changes to lifted_ don't alter the choice until the cover is reset.
  if (!cover_) cover_ = lifted_ == Parts() ? SortingLayer::Ui : SortingLayer::Overlay;
  if (cover_ == SortingLayer::Overlay) screen.GetOrAdd<engine::Canvas>().sorting.layer = SortingLayer::Overlay;
}

void ScreenLayers::ReturnPreviousOverrides() {
  cover_.reset();
  Show();
}

void ScreenLayers::Show() {
  // Under a Ui cover the defaults are shown, while lifted_ keeps what is asked for in the
  // meantime.
  const auto shown = cover_ == SortingLayer::Ui ? Parts() : lifted_;
  const auto lift = [](engine::Canvas& canvas, bool isLifted) {
    canvas.overridesSorting = isLifted;
    canvas.sorting.layer = isLifted ? SortingLayer::Overlay : SortingLayer::Ui;
  };
  playableArea_->sorting.layer = shown.playableArea;
  lift(*topBar_, shown.topBar);
  lift(*settingsButton_, shown.settingsButton);
  bottomPlayer_->overridesSorting = shown.bottomPlayer;  // over the dark ground only
  if (table_) table_->MoveHandCardsToLayer(game::Players::SouthSeat, shown.southPlayerCards);
}

}  // namespace table
