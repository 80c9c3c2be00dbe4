#include "table/logic/screen_layers.h"

namespace table {

using engine::SortingLayer;

ScreenLayers::ScreenLayers(const DefaultGameScreenElements& elements, const engine::Ref<GameView>& table)
    : table_(table),
      playableArea_(elements.playableAreaCanvas),
      topBar_(elements.topBarCanvas),
      settingsButton_(elements.settingsButtonCanvas),
      bottomPlayer_(elements.bottomPlayerCanvas) {}

void ScreenLayers::Apply(const Lift& lift) {
  playableArea_->sorting.layer = lift.playableArea;
  topBar_->overridesSorting = lift.topBarOverrides;
  topBar_->sorting.layer = lift.topBar;
  if (table_) table_->MoveHandCardsToLayer(game::Players::SouthSeat, lift.southPlayerCards);
}

void ScreenLayers::EnableBiddingGameScreenState() {
  last_ = {SortingLayer::Overlay, true, SortingLayer::Overlay, SortingLayer::Overlay};
  Apply(last_);
}

void ScreenLayers::DisableBiddingGameScreenState() {
  last_ = {};
  Apply(last_);
}

void ScreenLayers::EnablePlayedCardsGameScreenState() {
  bottomPlayer_->overridesSorting = true;
  last_ = {SortingLayer::BackgroundUi, true, SortingLayer::Overlay, SortingLayer::Overlay};
  Apply(last_);
}

void ScreenLayers::DisablePlayedCardsGameScreenState() {
  bottomPlayer_->overridesSorting = false;
  last_ = {};
  Apply(last_);
}

void ScreenLayers::EnableSettingsButtonLayerOverride() {
  settingsButton_->overridesSorting = true;
  settingsButton_->sorting.layer = SortingLayer::Overlay;
}

void ScreenLayers::DisableSettingsButtonLayerOverride() {
  settingsButton_->sorting.layer = SortingLayer::Ui;
  settingsButton_->overridesSorting = false;
}

void ScreenLayers::OnSuspend() {
  Apply({});
  cachedSettingsButtonOverrideSorting_ = settingsButton_->overridesSorting;
  DisableSettingsButtonLayerOverride();
}

void ScreenLayers::ReturnPreviousOverrides() {
  Apply(last_);
  if (cachedSettingsButtonOverrideSorting_) EnableSettingsButtonLayerOverride();
}

}  // namespace table
