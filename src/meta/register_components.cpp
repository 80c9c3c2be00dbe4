/*
 * Enters the meta components into the engine's registry under text names, so that they can be
 * looked up by string instead of by C++ type. Where a component has methods to be called by name,
 * these are listed beside it as pairs of name and member function. The menus add theirs to the
 * same registry through RegisterMenus.
 */
#include "meta/register_components.h"

#include "engine/scene/component_types.h"
#include "meta/avatars/avatar_carousel_animation.h"
#include "meta/avatars/avatar_selection_popup.h"
#include "meta/experience/level_up_popup.h"
#include "meta/experience/xp_button_controller.h"
#include "meta/experience/xp_collection_animation_controller.h"
#include "meta/screens/register_menus.h"

namespace meta {

void RegisterComponents(engine::ComponentTypes& types) {
  types.Add<AvatarCarouselAnimation>("meta.AvatarCarouselAnimation");
  types.Add<AvatarSelectionItem>("meta.AvatarSelectionItem");
  // The strings are independent of the C++ names: renaming a method here changes the pointer but
  // must leave the string as it is, or whatever refers to it by the old text no longer finds it.
  types.Add<AvatarSelectionPopup>("meta.AvatarSelectionPopup",
                                  {{"OnSaveClick", &AvatarSelectionPopup::OnSaveClick},
                                   {"OnXClick", &AvatarSelectionPopup::OnXClick},
                                   {"OnBackgroundClick", &AvatarSelectionPopup::OnBackgroundClick}});

  types.Add<XpTooltipController>("meta.XpTooltipController",
                                 {{"CloseXpTooltip", &XpTooltipController::CloseXpTooltip}});
  types.Add<XpButtonController>("meta.XpButtonController", {{"OnClick", &XpButtonController::OnClick}});
  types.Add<XpCollectionAnimationController>(
      "meta.XpCollectionAnimationController",
      {{"SendParticlesReachTargetAction", &XpCollectionAnimationController::SendParticlesReachTargetAction}});
  // Besides the click, these are steps for sound, haptics and the number swap, each callable by
  // its own name.
  types.Add<LevelUpPopup>("meta.LevelUpPopup",
                          {{"SkipButtonClick", &LevelUpPopup::SkipButtonClick},
                           {"PlaySound", &LevelUpPopup::PlaySound},
                           {"StopSound", &LevelUpPopup::StopSound},
                           {"SwapLevelNumber", &LevelUpPopup::SwapLevelNumber},
                           {"StartPlayingRepeatedHaptic", &LevelUpPopup::StartPlayingRepeatedHaptic},
                           {"StopPlayingRepeatedHaptic", &LevelUpPopup::StopPlayingRepeatedHaptic},
                           {"PlayHapticSuccess", &LevelUpPopup::PlayHapticSuccess}});

  RegisterMenus(types);
}

}  // namespace meta
