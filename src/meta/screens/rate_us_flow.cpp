/*
 * Carries a due request for a rating to the player, first with the game's own screen and, once its
 * cap is reached, with the store's question. The controller decides what is allowed and keeps the
 * counters; the functions here update it before they open anything. VelmorRateUsPopup is the
 * separate, one-time way to the store's question, for when the controller's flow is disabled.
 */
#include "meta/screens/rate_us_flow.h"

#include "analytics/i_event_names.h"
#include "foundation/logger_factory.h"
#include "meta/screens/rate_us_flow_screen.h"
#include "ui/screens/navigation.h"

namespace meta {

base::Task<bool> RateUsFlowExt::ShowPopupsFlow(RateUsFlowController& controller, ui::INavigation& navigation,
                                               support::IVelmorZendeskManager* zendeskManager,
                                               analytics::IAnalytics& analytics) {
  // Offline, the ask stays marked as due and gets its chance after a later game.
  if (!controller.WillShowRateUs()) return base::Task<bool>::FromResult(false);
  // Has to be cleared for the counting to go on, since the controller ignores wins while an ask is
  // due.
  controller.MarkFlowAsShown();
  if (controller.CanShowCustomRateUs()) {
    controller.IncrementCustomPopupCounter();
    return ShowCustomPopup(controller, navigation, zendeskManager, analytics);
  }
  if (controller.CanShowNativeRateUs()) {
    controller.IncrementNativePopupCounter();
    Detach(ShowNativePopup(analytics::VelmorScreenNames::Game));
  }
  return base::Task<bool>::FromResult(false);
}

base::Task<bool> RateUsFlowExt::ShowCustomPopup(RateUsFlowController& controller, ui::INavigation& navigation,
                                                support::IVelmorZendeskManager* zendeskManager,
                                                analytics::IAnalytics& analytics) {
  return navigation.Push<RateUsFlowScreen>({controller, zendeskManager, analytics})->CloseTask();
}

base::Task<> RateUsFlowExt::ShowNativePopup(std::string source) {
  // Lives in the coroutine's frame, and so until the awaited Show has ended, even when the caller
  // has detached the task.
  ui::RateUsPopup popup(nullptr, foundation::LoggerFactory::Default(), ui::NativeReviewPlugin::Create());
  co_await popup.Show(std::move(source));
}

bool VelmorRateUsPopup::ShouldShow(const ui::TriggerCondition& condition) {
  return !save_.Get<bool>(WasPopupShownKey) && RateUsPopup::ShouldShow(condition) && !rateUsFlowController_.Enabled();
}

base::Task<> VelmorRateUsPopup::Show(std::string source) {
  // Saved before showing, so that a game quit during the question still counts it as shown.
  save_.Set(WasPopupShownKey, true);
  return RateUsPopup::Show(std::move(source));
}

}  // namespace meta
