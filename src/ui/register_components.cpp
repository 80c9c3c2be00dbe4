/*
 * Enters the interface's classes in the engine's table of component types under string names, some
 * with operations that pair a string with a member function. RegisterWidgets adds its share first;
 * then come screens and popups, padding and scaling, animator events and sound, and last the two
 * callbacks that hear answers from the platform. The strings are literals, so renaming a class or
 * method in C++ leaves them as they are.
 */
#include "ui/register_components.h"

#include "engine/scene/component_types.h"
#include "ui/adaptation/adapters.h"
#include "ui/adaptation/safe_area_container.h"
#include "ui/animator_events.h"
#include "ui/native_popup.h"
#include "ui/popups/are_you_sure_popup.h"
#include "ui/popups/onboarding_complete_popup.h"
#include "ui/popups/popup_animation_controller.h"
#include "ui/popups/rate_us_popup.h"
#include "ui/register_widgets.h"
#include "ui/screens/resources_navigation_screen.h"
#include "ui/screens/screen_factory.h"
#include "ui/screens/simple_popup.h"
#include "ui/sounds.h"

namespace ui {

void RegisterComponents(engine::ComponentTypes& types) {
  RegisterWidgets(types);
  // No type name goes with this one: the member pointer alone tells which class the operation
  // belongs to.
  types.AddOperations({{"Close", &UIScreenWithoutIntent::Close}});
  types.Add<NavigationScreen>("ui.NavigationScreen");
  types.Add<UIScreenFactory>("ui.UIScreenFactory");
  types.Add<SimplePopup>("ui.SimplePopup", {{"YesButtonClicked", &SimplePopup::YesButtonClicked},
                                            {"NoButtonClicked", &SimplePopup::NoButtonClicked}});
  types.Add<PopupAnimationController>("ui.PopupAnimationController");
  types.Add<PopupWithDarkenerAnimationController>("ui.PopupWithDarkenerAnimationController");
  // AreYouSurePopup gets no name of its own here, only its two operations; the game and stats
  // popups are entered by name below.
  types.AddOperations({{"OnYesButtonPressed", &AreYouSurePopup::OnYesButtonPressed},
                       {"OnNoButtonPressed", &AreYouSurePopup::OnNoButtonPressed}});
  types.Add<AreYouSurePopupGamePopup>("ui.AreYouSurePopupGamePopup");
  types.Add<AreYouSurePopupStatsPopup>("ui.AreYouSurePopupStatsPopup");
  types.Add<WinningScore250Popup>("ui.WinningScore250Popup");
  types.Add<WinningScore500Popup>("ui.WinningScore500Popup");
  types.Add<MercyRulePopup>("ui.MercyRulePopup");
  types.Add<HardModePopup>("ui.HardModePopup");
  types.Add<SandbagPenaltyPopup>("ui.SandbagPenaltyPopup");
  types.Add<OnboardingCompletePopup>("ui.OnboardingCompletePopup");
  types.Add<ResourcesNavigationScreen>("ui.ResourcesNavigationScreen");
  types.Add<SplashPanel>("ui.SplashPanel");
  types.Add<ScreenManager>("ui.ScreenManager");
  types.Add<UIPaddingInPixels>("ui.UIPaddingInPixels");
  types.Add<BannerUiPaddingInPixels>("ui.BannerUiPaddingInPixels");
  types.Add<CanvasScaler>("ui.CanvasScaler");
  types.Add<FlipCanvasScaler>("ui.FlipCanvasScaler");
  types.Add<CentersOnWideScreens>("ui.CentersOnWideScreens");
  types.Add<SafeAreaContainer>("ui.SafeAreaContainer");
  types.Add<IPhoneXCheck>("ui.IPhoneXCheck");
  // The longer prefix keeps this class apart from ui::UIPaddingInPixels, which has the short name
  // above.
  types.Add<techart::UIPaddingInPixels>("ui.techart.UIPaddingInPixels");
  types.Add<AnimatorStateBehaviour>("ui.AnimatorStateBehaviour");
  types.Add<AnimatorEventEmitter>("ui.AnimatorEventEmitter");
  types.Add<TouchSound>("ui.TouchSound");
  types.Add<NativePopupAndroidCallback>("ui.NativePopupAndroidCallback",
                                        {{"OnOkAction", &NativePopupAndroidCallback::OnOkAction},
                                         {"OnCancelAction", &NativePopupAndroidCallback::OnCancelAction}});
  // "OnComplete" is also the string AndroidNativeReviewPlugin hands over with the object's name
  // when it asks for a review, so the two must change together.
  types.Add<NativeReviewCallback>("ui.NativeReviewCallback", {{"OnComplete", &NativeReviewCallback::OnComplete}});
}

}  // namespace ui
