/*
 * Shows the splash image, fades it out on a timeline, and moves its canvas behind the popups and
 * back.
 */
#include "ui/splash_panel.h"

#include <utility>

#include "analytics/i_analytics.h"
#include "analytics/i_event_names.h"

namespace ui {

void SplashPanel::Show() {
  // A fade still running would go on to deactivate the panel that is being shown.
  StopFading();
  Object().SetActive(true);
  image->alpha = 1;
  if (analytics_) analytics_->SendVelmorScreenShownEvent(analytics::VelmorScreenNames::Splash);
}

void SplashPanel::Hide() {
  StopFading();
  Object().SetActive(true);
  fading_ = engine::MakeTimeline();
  fading_->Append(FadeTo(*image, 0, fadeDuration).From(1).With(engine::Ease::OutQuad));
  fading_->Append([panel = engine::Ref<engine::SceneObject>(Object())] { panel->SetActive(false); });
  fading_->Play();
}

void SplashPanel::MoveBehindPopups() {
  auto& sorting = Object().Get<engine::Canvas>().sorting;
  // Saved only on the first call; a second one would store the Ui layer as the sorting to go back
  // to.
  if (!aboveAll_) aboveAll_ = std::exchange(sorting, {engine::SortingLayer::Ui, 0});
}

void SplashPanel::MoveAboveAll() {
  if (aboveAll_) Object().Get<engine::Canvas>().sorting = *aboveAll_;
  aboveAll_.reset();
}

void SplashPanel::StopFading() {
  if (fading_) fading_->Kill();
}

}  // namespace ui
