#include "table/screen/game_screen.h"

#include "engine/ui/canvas.h"
#include "table/popups/prepare_popups.h"

namespace table {

// ---- What both screens do

void GameScreen::MakeCardInputHandler(unsigned mask) {
  auto* interface = &Object();
  while (auto* above = interface->Parent() ? interface->Parent()->FindAbove<engine::Canvas>() : nullptr)
    interface = &above->Object();
  cardInputHandler_ = std::make_shared<table::CardInputHandler>(interface, mask);
}

void GameScreen::OnNewGamePressed() {
  auto& logic = *DefaultLogic();
  Detach(logic.TryStartNewGame(logic.ShowAreYouSureGame()));
}

void GameScreen::Update(float) {
  if (DefaultLogic() && !IsSuspended()) DefaultLogic()->Update();
}

void GameScreen::Destroyed() {
  if (DefaultLogic()) DefaultLogic()->End();
}

// ---- The normal one

void DefaultGameScreen::OnScreenLoading() {
  const auto& intent = Intent();
  intent->analytics.SendVelmorScreenShownEvent("Game_Screen");
  MakeCardInputHandler(elements.mask);
  logic_ = std::make_shared<DefaultViewLogic>(AnimationManager(), elements, Navigation(), CardInputHandler(), intent);
  CardInputHandler()->onClick.SubscribeForever([this] { logic_->OnClick(); });
  CardInputHandler()->onDismiss.SubscribeForever([this] { logic_->OnDismiss(); });
  CardInputHandler()->cardClickDown.SubscribeForever([this](CardView&) { logic_->OnCardPressed(); });
  intent->adManager.ShowBanner();
  PreparePopups();
}

void DefaultGameScreen::OnTrickHintPressed() {
  Detach(logic_->TryUseTrickHint(logic_->Scheduler().CancellationToken()));
}

// A player who looks for a new face sees the table stand still.
void DefaultGameScreen::OnSuspend() {
  CardInputHandler()->DisableInput();
  if (logic_->AvatarSelectionPopup()) AnimationManager()->Pause();
  logic_->OnSuspend();
  Intent()->adManager.HideBanner();
  GameScreen::OnSuspend();
}

void DefaultGameScreen::OnResume() {
  CardInputHandler()->EnableInput();
  AnimationManager()->Resume();
  logic_->OnResume();
  Intent()->adManager.ShowBanner();
  GameScreen::OnResume();
}

void DefaultGameScreen::OnClose() { Intent()->adManager.HideBanner(); }

}  // namespace table
