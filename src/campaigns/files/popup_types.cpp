/*
 * Builds, on the first call, the table of component types that AssetBundleFile opens bundles with;
 * later calls return the same table, so a type must be added inside the initializer.
 */
#include "campaigns/files/popup_types.h"

#include "campaigns/register_components.h"
#include "engine/register_components.h"
#include "engine/scene/component_types.h"
#include "ui/register_widgets.h"
#include "ui/sounds.h"

namespace campaigns {

const engine::ComponentTypes& PopupTypes() {
  static const engine::ComponentTypes types = [] {
    engine::ComponentTypes known;
    engine::RegisterComponents(known);
    ui::RegisterWidgets(known);
    known.Add<ui::TouchSound>("ui.TouchSound");
    campaigns::RegisterComponents(known);
    return known;
  }();
  return types;
}

}  // namespace campaigns
