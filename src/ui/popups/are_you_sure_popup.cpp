/*
 * Reports a confirmation popup to the analytics and turns the pressed button into its result. Both
 * buttons take the same steps: log, store the answer, close.
 */
#include "ui/popups/are_you_sure_popup.h"

#include "analytics/i_analytics.h"
#include "analytics/i_event_names.h"

namespace ui {

void AreYouSurePopup::OnScreenLoading() {
  Intent().analytics.SendScreenShownWithSourceEvent(analytics::VelmorScreenNames::Confirmation, Intent().source);
}

void AreYouSurePopup::OnYesButtonPressed() {
  // A second press during closing neither logs again nor overturns the first answer.
  if (IsClosing()) return;
  LogYesInteraction();
  closeTaskResult = true;
  Close();
}

void AreYouSurePopup::OnNoButtonPressed() {
  if (IsClosing()) return;
  LogNoInteraction();
  closeTaskResult = false;
  Close();
}

void AreYouSurePopup::LogInteraction(const char* interaction) {
  Intent().analytics.SendScreenInteractionWithSourceEvent(interaction, analytics::VelmorScreenNames::Confirmation,
                                                          Intent().source);
}

void SandbagPenaltyPopup::OnScreenLoading() {
  AreYouSurePopup::OnScreenLoading();
  // With a plain intent the cast gives null and the parameter stays untouched.
  if (const auto* intent = PenaltyIntent()) bodyText->SetParameter("PENALTY POINTS", std::to_string(intent->penalty));
}

}  // namespace ui
