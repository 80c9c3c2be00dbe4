#include "meta/experience/level_up_popup.h"

#include "engine/movement/timeline.h"

namespace meta {

base::Task<> LevelUpPopup::StartOpenAnimation() {
  co_await UIScreen::StartOpenAnimation();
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
