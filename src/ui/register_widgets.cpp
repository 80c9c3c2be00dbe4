/*
 * Gives the widgets their string names in the engine's table of component types, as the first step
 * of RegisterComponents. The entries run from the stagework classes through widgets and tooltips,
 * effects and paths, adapters, and animations and labels to the element views. A few also list
 * operations, each a string paired with a pointer to a member function. The strings are written
 * out by hand and don't always follow the C++ names, so neither can be derived from the other.
 */
#include "ui/register_widgets.h"

#include "engine/scene/component_types.h"
#include "ui/effects/horizontal_progress_bar_shader_controller.h"
#include "ui/effects/material_float_animator.h"
#include "ui/effects/particle_emitter_rotation_controller.h"
#include "ui/effects/particle_ui_renderer.h"
#include "ui/effects/text_warp.h"
#include "ui/elements/debug_dropdown.h"
#include "ui/elements/debug_list_view_with_tabs.h"
#include "ui/paths/follow_path.h"
#include "ui/stagework/container.h"
#include "ui/stagework/label.h"
#include "ui/stagework/tooltip.h"
#include "ui/stagework/visual_object_updater.h"
#include "ui/widgets/ad_button.h"
#include "ui/widgets/adapters.h"
#include "ui/widgets/circle_progressbar.h"
#include "ui/widgets/control_animation.h"
#include "ui/widgets/darkener_controller.h"
#include "ui/widgets/event_view.h"
#include "ui/widgets/surface.h"
#include "ui/widgets/toggle_switch.h"
#include "ui/widgets/tooltip.h"
#include "ui/widgets/tooltip_controller.h"
#include "ui/widgets/ui_state.h"
#include "ui/widgets/value_label.h"

namespace ui {

void RegisterWidgets(engine::ComponentTypes& types) {
  // PressableComponent is not entered under a name here. Its operations are tied to it by the
  // member pointers alone, apart from the named classes that follow.
  types.AddOperations({{"Click", &stagework::PressableComponent::Click},
                       {"Down", &stagework::PressableComponent::Down},
                       {"Up", &stagework::PressableComponent::Up}});
  types.Add<stagework::VisualObject>("ui.VisualObject");
  types.Add<stagework::VisualObjectUpdater>("ui.VisualObjectUpdater");
  types.Add<stagework::Button>("ui.Button");
  types.Add<stagework::Toggle>("ui.Toggle");
  types.Add<stagework::ToggleGroup>("ui.ToggleGroup");
  types.Add<stagework::Container>("ui.Container");
  types.Add<stagework::Label>("ui.Label");
  // Not the name of the class: "ui.Tooltip" belongs to ui::Tooltip further down, and the two
  // classes differ only by namespace.
  types.Add<stagework::Tooltip>("ui.ButtonTooltip");

  types.Add<Surface>("ui.Surface");
  types.Add<RadioButton>("ui.RadioButton");
  types.Add<BidRadioButton>("ui.BidRadioButton");
  types.Add<AdButton>("ui.AdButton");
  types.Add<ButtonWithTutorial>("ui.ButtonWithTutorial");
  // The operation's string repeats the method's name, but nothing ties them together: after a
  // rename in C++ the old string still compiles and still leads to the renamed method.
  types.Add<ToggleController>("ui.ToggleController", {{"ToggleTab", &ToggleController::ToggleTab}});
  types.Add<Highlightable>("ui.Highlightable");
  types.Add<BadgesLayout>("ui.BadgesLayout");
  types.Add<BaseEventView>("ui.BaseEventView");
  types.Add<DarkenerController>("ui.DarkenerController");
  types.Add<Tooltip>("ui.Tooltip");
  types.Add<BustedNilTooltip>("ui.BustedNilTooltip");
  types.Add<SandbagPenaltyTooltip>("ui.SandbagPenaltyTooltip");
  types.Add<TooltipController>("ui.TooltipController", {{"ToggleTooltip", &TooltipController::ToggleTooltip},
                                                        {"CloseTooltip", &TooltipController::CloseTooltip}});
  types.Add<PowerupTooltipController>("ui.PowerupTooltipController");

  types.Add<HorizontalProgressBarShaderController>("ui.HorizontalProgressBarShaderController");
  types.Add<MaterialFloatAnimator>("ui.MaterialFloatAnimator");
  types.Add<ParticleEmitterRotationController>("ui.ParticleEmitterRotationController");
  types.Add<ParticleUiRenderer>("ui.ParticleUiRenderer");
  types.Add<CurveTextWarp>("ui.CurveTextWarp");
  // Here the techart namespace is left out of the string, while RegisterComponents keeps it for
  // techart::UIPaddingInPixels, whose short name is in use.
  types.Add<techart::UIFollowPath>("ui.UIFollowPath");
  types.Add<techart::UIFollowPathControlPoint>("ui.UIFollowPathControlPoint");

  types.Add<StageworkButtonAdapter>("ui.StageworkButtonAdapter");
  types.Add<StageworkToggleAdapter>("ui.StageworkToggleAdapter");
  types.Add<StageworkRadioButtonAdapter>("ui.StageworkRadioButtonAdapter");
  // The operation is listed for the trigger only; the three haptic adapters below are entered
  // without any.
  types.Add<HapticFeedbackTrigger>("ui.HapticFeedbackTrigger",
                                   {{"PlayHapticFeedback", &HapticFeedbackTrigger::PlayHapticFeedback}});
  types.Add<HapticFeedbackButtonAdapter>("ui.HapticFeedbackButtonAdapter");
  types.Add<HapticFeedbackRadioButtonAdapter>("ui.HapticFeedbackRadioButtonAdapter");
  types.Add<HapticFeedbackToggleAdapter>("ui.HapticFeedbackToggleAdapter");
  types.Add<GraphicColorShift>("ui.GraphicColorShift", {{"ShiftColor", &GraphicColorShift::ShiftColor},
                                                        {"ResetColor", &GraphicColorShift::ResetColor}});

  types.Add<HalvesterButton>("ui.HalvesterButton");
  types.Add<HalvesterToggle>("ui.HalvesterToggle");
  types.Add<ButtonAnimation>("ui.ButtonAnimation");
  types.Add<ToggleAnimation>("ui.ToggleAnimation");
  // SetState is the one operation offered here; other public methods of a class can't be found in
  // this table unless they are listed like this.
  types.Add<UIStateSwitcher>("ui.UIStateSwitcher", {{"SetState", &UIStateSwitcher::SetState}});
  types.Add<CircleProgressbar>("ui.CircleProgressbar");
  types.Add<HalvesterValueLabel>("ui.HalvesterValueLabel");
  types.Add<HalvesterValueNotificationLabel>("ui.HalvesterValueNotificationLabel");

  // The elements namespace is dropped from all the strings in this group, so a class of the same
  // name directly in ui would need a different string, as with the two tooltips.
  types.Add<elements::LabelElementView>("ui.LabelElementView");
  types.Add<elements::ButtonElementView>("ui.ButtonElementView");
  types.Add<elements::ToggleElementView>("ui.ToggleElementView");
  types.Add<elements::InputFieldElementView>("ui.InputFieldElementView");
  types.Add<elements::SliderElementView>("ui.SliderElementView");
  types.Add<elements::DropdownElementView>("ui.DropdownElementView");
  types.Add<elements::ElementView>("ui.ElementView");
  types.Add<elements::DebugListViewWithTabs>("ui.DebugListViewWithTabs");
  types.Add<elements::DebugDropdown>("ui.DebugDropdown");
}

}  // namespace ui
