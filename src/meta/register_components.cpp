#include "meta/register_components.h"

#include "engine/scene/component_types.h"
#include "meta/avatars/avatar_carousel_animation.h"
#include "meta/avatars/avatar_selection_popup.h"

namespace meta {

void RegisterComponents(engine::ComponentTypes& types) {
  types.Add<AvatarCarouselAnimation>("meta.AvatarCarouselAnimation");
  types.Add<AvatarSelectionItem>("meta.AvatarSelectionItem");
  types.Add<AvatarSelectionPopup>("meta.AvatarSelectionPopup",
                                  {{"OnSaveClick", &AvatarSelectionPopup::OnSaveClick},
                                   {"OnXClick", &AvatarSelectionPopup::OnXClick},
                                   {"OnBackgroundClick", &AvatarSelectionPopup::OnBackgroundClick}});
}

}  // namespace meta
