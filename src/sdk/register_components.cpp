/*
 * Ties the type names that scene templates use to the C++ classes, and the names of actions to
 * their methods. It has to run before a template with one of these types is instantiated.
 */
#include "sdk/register_components.h"

#include "engine/scene/component_types.h"
#include "sdk/ad_banner.h"
#include "sdk/ad_screen.h"
#include "sdk/consent_form.h"
#include "sdk/permission_dialog.h"

namespace sdk {

void RegisterComponents(engine::ComponentTypes& types) {
  // The texts are what templates refer to, so renaming a class or method here must leave them as
  // they are.
  types.Add<AdScreen>("sdk.AdScreen", {{"Click", &AdScreen::Click}, {"Close", &AdScreen::Close}});
  types.Add<ConsentForm>("sdk.ConsentForm", {{"Agree", &ConsentForm::Agree},
                                             {"Refuse", &ConsentForm::Refuse},
                                             {"ChoosePurposes", &ConsentForm::ChoosePurposes},
                                             {"TogglePurpose", &ConsentForm::TogglePurpose},
                                             {"Confirm", &ConsentForm::Confirm}});
  types.Add<AdBanner>("sdk.AdBanner", {{"Click", &AdBanner::Click}, {"Close", &AdBanner::Close}});
  types.Add<PermissionDialog>("sdk.PermissionDialog",
                              {{"Allow", &PermissionDialog::Allow}, {"Deny", &PermissionDialog::Deny}});
}

}  // namespace sdk
