/*
 * Reports that the tutorial offer was shown and notes it in the save, then turns the player's
 * answer into a saved flag, a funnel step and the result of the close task.
 */
#include "meta/screens/welcome_popup.h"

#include "analytics/i_analytics.h"
#include "analytics/i_event_names.h"
#include "game/app/session_length_provider.h"

namespace meta {

void WelcomeToVelmorPopup::OnScreenLoading() {
  SendStep("popup_tutorial");
  Intent().analytics.SendVelmorScreenShownEvent(analytics::VelmorScreenNames::Tutorial);
  if (!Intent().save.Get<bool>(ShownKey)) Intent().save.Set(ShownKey, true);
}

void WelcomeToVelmorPopup::Answer(bool watchesTutorial) {
  // A second tap while the popup is closing would otherwise overwrite the first answer and report
  // another step.
  if (IsClosing()) return;
  closeTaskResult = watchesTutorial;
  Intent().save.Set(ResultKey, watchesTutorial);
  SendStep(watchesTutorial ? "start_tutorial" : "skip_tutorial_on_popup");
  Close();
}

void WelcomeToVelmorPopup::SendStep(const char* step) const {
  Intent().analytics.SendFunnelAnalyticsEvent(step, Intent().sessionLengthProvider.GetSessionLengthString());
}

}  // namespace meta
