#include "sdk/register_components.h"

#include "engine/scene/component_types.h"
#include "sdk/ad_banner.h"
#include "sdk/ad_screen.h"

namespace sdk {

void RegisterComponents(engine::ComponentTypes& types) {
  types.Add<AdScreen>("sdk.AdScreen", {{"Click", &AdScreen::Click}, {"Close", &AdScreen::Close}});
  types.Add<AdBanner>("sdk.AdBanner", {{"Click", &AdBanner::Click}, {"Close", &AdBanner::Close}});
}

}  // namespace sdk
