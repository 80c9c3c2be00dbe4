#include "table/logic/screen_layers.h"

namespace table {

using engine::SortingLayer;

ScreenLayers::ScreenLayers(const DefaultGameScreenElements& elements)
    : playableArea_(elements.playableAreaCanvas),
      topBar_(elements.topBarCanvas),
      settingsButton_(elements.settingsButtonCanvas),
      bottomPlayer_(elements.bottomPlayerCanvas) {}

void ScreenLayers::Apply(const Lift& lift, GameView* table) {
  playableArea_->sorting.layer = lift.playableArea;
  topBar_->overridesSorting = lift.topBarOverrides;
  topBar_->sorting.layer = lift.topBar;
  if (table) table->MoveHandCardsToLayer(game::Players::SouthSeat, lift.southPlayerCards);
}

void ScreenLayers::EnableBiddingGameScreenState(GameView* table) {
  last_ = {SortingLayer::Overlay, true, SortingLayer::Overlay, SortingLayer::Overlay};
  Apply(last_, table);
}

void ScreenLayers::DisableBiddingGameScreenState(GameView* table) {
  last_ = {};
  Apply(last_, table);
}

void ScreenLayers::EnablePlayedCardsGameScreenState(GameView* table) {
  bottomPlayer_->overridesSorting = true;
  last_ = {SortingLayer::BackgroundUi, true, SortingLayer::Overlay, SortingLayer::Overlay};
  Apply(last_, table);
}

void ScreenLayers::DisablePlayedCardsGameScreenState(GameView* table) {
  bottomPlayer_->overridesSorting = false;
  last_ = {};
  Apply(last_, table);
}

void ScreenLayers::EnableSettingsButtonLayerOverride() {
  settingsButton_->overridesSorting = true;
  settingsButton_->sorting.layer = SortingLayer::Overlay;
}

void ScreenLayers::DisableSettingsButtonLayerOverride() {
  settingsButton_->sorting.layer = SortingLayer::Ui;
  settingsButton_->overridesSorting = false;
}

void ScreenLayers::OnSuspend(GameView* table) {
  Apply({}, table);
  cachedSettingsButtonOverrideSorting_ = settingsButton_->overridesSorting;
  DisableSettingsButtonLayerOverride();
}

void ScreenLayers::ReturnPreviousOverrides(GameView* table) {
  Apply(last_, table);
  if (cachedSettingsButtonOverrideSorting_) EnableSettingsButtonLayerOverride();
}

}  // namespace table
