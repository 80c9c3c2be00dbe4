/*
 * Prepares the texts of the level-up popup, closes it after its opening or on a skip, and runs the
 * repeated haptic, which must be stopped on every way out because it loops endlessly.
 */
#include "meta/experience/level_up_popup.h"

#include "engine/movement/timeline.h"
#include "engine/texts/texts.h"

namespace meta {

void LevelUpPopup::OnScreenLoading() {
  const auto& change = Intent().change;
  // Starts with the old number; SwapLevelNumber brings the new one.
  ShowLevel(change.previousLevel);
  // For level 5 this is the term plus ".5"; without a translation the general message stays.
  const auto ofLevel = message->term + "." + std::to_string(change.level);
  if (base::Context::Current().Get<engine::Texts>().Translate(ofLevel)) message->SetTerm(ofLevel);
}

base::Task<> LevelUpPopup::StartOpenAnimation() {
  co_await UIScreen::StartOpenAnimation();
  // The screen may have been destroyed during the wait.
  if (IsAlive()) co_await CloseOnceOnTop();
}

void LevelUpPopup::SkipButtonClick() {
  if (IsClosing()) return;
  Object().Get<engine::StateMachine>().SetTrigger("Skip");
  Close();
}

void LevelUpPopup::Close() {
  UIScreen::Close();
  StopPlayingRepeatedHaptic();
}

void LevelUpPopup::StartPlayingRepeatedHaptic() {
  // Otherwise an earlier endless sequence would run on with nothing left to stop it.
  StopPlayingRepeatedHaptic();
  hapticSequence_ = engine::MakeSequence();
  hapticSequence_->AppendInterval(HapticInterval);
  hapticSequence_->Append([this] { Intent().hapticManager.Trigger("level_up_rotating_animation"); });
  hapticSequence_->SetLoops(engine::endless);
}

void LevelUpPopup::StopPlayingRepeatedHaptic() {
  if (hapticSequence_) hapticSequence_->Kill();
}

}  // namespace meta
