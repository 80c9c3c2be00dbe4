/*
 * Lets the player open the avatar popup by a tap on the icon of the south seat, and shows once
 * that this is possible. The subscription and the icon's touch flag are switched together. The
 * open popup is remembered, which keeps a second from opening and lets the introduction wait for
 * it.
 */
#include "table/logic/players_face.h"

#include "table/popups/bidding_popup.h"

namespace table {

using game::Players;

void PlayersFace::TryEnableAvatarsInput() {
  // Without avatars in the config the icon stays as it was, with no subscription and no touches.
  if (!game_->config.AvatarsEnabled()) return;
  auto& button = *seats_.PlayerIcon(Players::SouthSeat).avatarsButton;
  tap_ = button.clicked.Subscribe([this] { Detach(ShowAvatarSelectionPopup()); });
  button.Object().Get<engine::Graphic>().takesTouches = true;
}

// Then it is no button: a tap on it ends a tip, as anywhere on the table.
void PlayersFace::TryDisableAvatarsInput() {
  tap_ = {};
  seats_.PlayerIcon(Players::SouthSeat).avatarsButton->Object().Get<engine::Graphic>().takesTouches = false;
}

base::Task<> PlayersFace::ShowAvatarSelectionPopup() {
  game_->tooltips->HideAutoTooltips();
  game_->tooltips->HideManualTooltips();
  // Tips are hidden by the tap even if no popup follows. None opens over another of its kind or
  // over the bidding.
  if (popup_ || game_->FindOpen<BiddingPopup>()) co_return;
  services_.soundManager.PlaySoundEffect("button_click");
  services_.hapticManager.Trigger("screen_button_click");
  popup_ = game_->navigation.Push<meta::AvatarSelectionPopup>(
      {&services_.avatarsCustomisationManager, &seats_.PlayerIcon(Players::SouthSeat), &services_.analytics});
  elements_.avatarsOnboardingAnimation->KillAnimationIfPlaying();
  co_await popup_->CloseTask();
  // Cleared even when the screen has gone, as a set reference would block the next tap.
  popup_ = nullptr;
  // Somebody may have got the player's former face.
  if (IsAlive()) seats_.ShowAvatars(services_.avatarsCustomisationManager);
}

base::Task<> PlayersFace::ShowAvatarsFtueFlow() {
  const auto hint = elements_.avatarsOnboardingAnimation->ShowTooltipAnimation();
  TryEnableAvatarsInput();
  services_.analytics.SendScreenShownEvent(Screens::Game, Screens::AvatarSelectionFtue);
  co_await hint->WaitForCompletion();
  // The player may have tapped during the hint. Input is taken away only when that popup has
  // closed too.
  if (popup_) co_await popup_->CloseTask();
  if (IsAlive()) TryDisableAvatarsInput();
}

}  // namespace table
