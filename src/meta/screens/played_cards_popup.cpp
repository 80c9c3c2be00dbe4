/*
 * Shows the remaining cards over a darkened game and closes on a tap on the darkener. The intent
 * brings the cards and the darkener, the screen controller does the drawing, and the tap
 * subscription lasts from loading until OnClose.
 */
#include "meta/screens/played_cards_popup.h"

#include "analytics/i_analytics.h"
#include "analytics/i_event_names.h"

namespace meta {

using namespace analytics;

void PlayedCardsPopup::OnScreenLoading() {
  auto& darkener = Intent().darkenerController;
  screenController->Init(darkener);
  screenController->ShowRemainingCards(Intent().remainingCards);
  // The subscription must be kept: it is what ties the listener, which captures this, to the
  // popup's life.
  darkenerPressed_ = darkener.AddDarkenerButtonListener([this] { OnCloseButtonPressed(); });
}

std::optional<ui::UIScreenAnalyticsEvent> PlayedCardsPopup::ScreenShownEvent() const {
  return ui::UIScreenAnalyticsEvent{.name = AnalyticsEvents::ScreenShown,
                                    .screenName = VelmorScreenNames::PlayedCardsPopup,
                                    .payload = {{"source", VelmorScreenNames::Game}}};
}

void PlayedCardsPopup::OnClose() {
  Intent().analytics.SendVelmorScreenInteractionEvent("close", VelmorScreenNames::PlayedCardsPopup);
  // Dropping it ends the listening, so later taps on the darkener don't reach a closed popup.
  darkenerPressed_ = {};
}

base::Task<> PlayedCardsPopup::StartCloseAnimation() { return screenController->HideRemainingCards()->Ended(); }

}  // namespace meta
