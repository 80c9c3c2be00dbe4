/*
 * Sets up the button's tooltip and timer and plays its highlight in two halves. AnimateRays trades
 * the button's face for turning rays, and its last step calls BringFaceBack, which does the
 * reverse. Each half puts its own sequence into highlight_, so IsPlayingHighlight and HideRays
 * deal with whichever is running.
 */
#include "leaderboards/screens/leaderboard_button.h"

#include <numbers>

#include "leaderboards/i_leaderboards.h"
#include "ui/widgets/if_alive.h"

namespace leaderboards {

using engine::Ease;
using engine::FadeTo;
using engine::ScaleTo;

void LeaderboardButtonController::Init(ILeaderboards& leaderboards) {
  tooltipController->Init(leaderboards.UnlockLevel());
  timerLabel->Init(leaderboards);
}

void LeaderboardButtonController::AnimateRays() {
  const float time = raysAppearTime;
  // The field is in radians, the spin in degrees: -5 becomes about -286.
  const float degrees = raysTargetRotation * 180 / std::numbers::pi_v<float>;
  const engine::Vector3 small{raysAppearScale, raysAppearScale, raysAppearScale};
  rays->alpha = 0;
  rays->Object().SetActive(true);
  highlight_ = engine::MakeSequence();
  // With the default times this spin of 10 s far outlasts the fades, which end at 0.6 s, so it
  // decides when the face comes back.
  highlight_->Insert(0, Spin(*raysImage, {0, 0, degrees}, raysRotationTime).With(Ease::Linear));
  highlight_->Insert(0, ScaleTo(buttonBackground->Object(), small, time).With(Ease::InBack));
  highlight_->Insert(0, FadeTo(*buttonBackground, 0, time));
  highlight_->Insert(time / 2, ScaleTo(rays->Object(), 1, time).From(small).With(Ease::OutBack));
  highlight_->Insert(time, FadeTo(*rays, 1, time));
  highlight_->Append(ui::IfAlive(*this, [this] { BringFaceBack(); }));
}

// The highlight itself ends with it.
void LeaderboardButtonController::HideRays() {
  // highlight_ is emptied before completing, because the callbacks of the first half store the
  // second half in it; clearing it afterwards would drop that.
  if (IsPlayingHighlight()) std::exchange(highlight_, nullptr)->CompleteWithCallbacks();
}

void LeaderboardButtonController::BringFaceBack() {
  const float time = raysAppearTime;
  const engine::Vector3 small{raysAppearScale, raysAppearScale, raysAppearScale};
  highlight_ = engine::MakeSequence();
  highlight_->Insert(0, ScaleTo(rays->Object(), small, time).With(Ease::InBack));
  highlight_->Insert(0, FadeTo(*rays, 0, time));
  highlight_->Insert(time / 2, ScaleTo(buttonBackground->Object(), 1, time).From(small).With(Ease::OutBack));
  highlight_->Insert(time, FadeTo(*buttonBackground, 1, time));
  highlight_->Append(ui::IfAlive(*this, [this] {
    rays->Object().SetActive(false);
    raysImage->SetRotation({});
  }));
}

}  // namespace leaderboards
