#include "ui/register_components.h"

#include "engine/scene/component_types.h"
#include "ui/native_popup.h"
#include "ui/screens/navigation_screen.h"
#include "ui/screens/screen_factory.h"
#include "ui/screens/simple_popup.h"

namespace ui {

void RegisterComponents(engine::ComponentTypes& types) {
  types.AddOperations({{"Close", &UIScreenWithoutIntent::Close}});
  types.Add<NavigationScreen>("ui.NavigationScreen");
  types.Add<UIScreenFactory>("ui.UIScreenFactory");
  types.Add<SimplePopup>("ui.SimplePopup", {{"YesButtonClicked", &SimplePopup::YesButtonClicked},
                                            {"NoButtonClicked", &SimplePopup::NoButtonClicked}});
  types.Add<NativePopupAndroidCallback>("ui.NativePopupAndroidCallback",
                                        {{"OnOkAction", &NativePopupAndroidCallback::OnOkAction},
                                         {"OnCancelAction", &NativePopupAndroidCallback::OnCancelAction}});
}

}  // namespace ui
