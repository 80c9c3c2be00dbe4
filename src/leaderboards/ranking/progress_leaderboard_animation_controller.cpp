/*
 * Runs the panel from its hidden state to the player's leaving it. ShowAnim chains the fade, the
 * trophies, the widget's climb and the continue button into one sequence, which Skip completes
 * early. OnContinueClicked fades the panel and then completes the task. The widget must be
 * initialised before ShowAnim, because its climb is built from its current place right there.
 */
#include "leaderboards/ranking/progress_leaderboard_animation_controller.h"

#include "engine/ui/fading.h"
#include "ui/widgets/if_alive.h"

namespace leaderboards {

using engine::FadeTo;

void ProgressLeaderboardAnimationController::Created() {
  // Read before HideImmediate shifts the panel; each later hiding starts from this position, so
  // the offsets don't add up.
  contentPosition_ = content->Object().AnchoredPosition();
  HideImmediate();
}

void ProgressLeaderboardAnimationController::HideImmediate() {
  content->Object().SetAnchoredPosition(contentPosition_ + engine::Vector2{0, contentStartY});
  content->alpha = continueButton->alpha = skipText->color.a = 0;
  continueButton->Object().SetActive(false);
  skipTouch->SetActive(false);
}

void ProgressLeaderboardAnimationController::ShowAnim(std::int32_t scoreToAdd, std::int32_t newRank,
                                                      std::int32_t newScore, device::IHapticFeedbackManager& haptics) {
  HideImmediate();
  // Each showing gets its own completion, so CloseTask is to be taken after this call.
  closed_ = base::Completion<bool>(*this);
  wasSkipped_ = false;
  skipTouch->SetActive(true);
  sequence_ = engine::MakeSequence();
  sequence_->Append(FadeTo(*content, 1, fadeInDuration));
  sequence_->Join(FadeTo(*skipText, 1, fadeInDuration));
  sequence_->Join(MoveAnchoredTo(content->Object(), contentPosition_, fadeInDuration).With(engine::Ease::OutCubic));
  sequence_->Append(trophyAnimation->AwardTrophies(scoreToAdd, haptics));
  sequence_->Append(widget->AnimatePlayerChange(newRank, newScore));
  sequence_->Append(ui::IfAlive(*this, [this, &haptics] {
    if (!wasSkipped_) haptics.Trigger("leaderboard_place_change_animation");
    ShowContinueButton();
  }));
}

void ProgressLeaderboardAnimationController::Skip() {
  // Set before the sequence is completed, because its last callback reads it to leave out the
  // haptics.
  wasSkipped_ = true;
  if (!sequence_ || sequence_->IsKilled()) return;
  sequence_->CompleteWithCallbacks();
  // Completing runs the remaining swaps, which start rivals moving; this puts them at rest.
  widget->SettleRivals();
  Skipped();
}

void ProgressLeaderboardAnimationController::ShowContinueButton() {
  skipTouch->SetActive(false);
  continueButton->Object().SetActive(true);
  auto button = engine::MakeSequence();
  button->Append(FadeTo(*skipText, 0, buttonFadeDuration / 5));
  // Both fades start at 0; by default the text is gone after 0.06 seconds, the button takes 0.3.
  button->Insert(0, FadeTo(*continueButton, 1, buttonFadeDuration));
}

// Quickly: what else was earned waits for it.
void ProgressLeaderboardAnimationController::OnContinueClicked() {
  auto leaving = engine::MakeSequence();
  for (const auto& part : {content, continueButton}) leaving->Insert(0, FadeTo(*part, 0, engine::fadeSeconds));
  leaving->Append(ui::IfAlive(*this, [this] { closed_.Set(!wasSkipped_); }));
}

}  // namespace leaderboards
