/*
 * Enters the engine's component classes into the given ComponentTypes, each under a fixed text
 * name. Some entries also carry operations, pairs of a name and the member function behind it.
 * Nothing is created here; the table is all there is to it.
 */
#include "engine/register_components.h"

#include "engine/movement/clip_player.h"
#include "engine/movement/particles.h"
#include "engine/movement/state_machine.h"
#include "engine/scene/component_types.h"
#include "engine/space/box_collider.h"
#include "engine/space/sorting.h"
#include "engine/space/sprite_renderer.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/drop_down.h"
#include "engine/ui/interface.h"
#include "engine/ui/localized_text.h"
#include "engine/ui/picture.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/text_input.h"
#include "engine/ui/toggle.h"
#include "engine/video/video_player.h"

namespace engine {

void RegisterComponents(ComponentTypes& types) {
  // The name is plain text, independent of the class: renaming the class leaves it as it is, while
  // changing the text breaks every template that uses it.
  types.Add<BoxCollider>("engine.BoxCollider");
  types.Add<SortingGroup>("engine.SortingGroup");
  types.Add<SpriteRenderer>("engine.SpriteRenderer");

  // Entries without a second argument bring no operations of their own.
  types.Add<Canvas>("engine.Canvas");
  types.Add<InputReceiver>("engine.InputReceiver");
  types.Add<CanvasGroup>("engine.CanvasGroup");
  types.Add<Mask>("engine.Mask");
  types.Add<SafeArea>("engine.SafeArea");

  types.Add<Picture>("engine.Picture");
  // The quoted name and the method are tied together only here, so the method can be renamed
  // without touching the name.
  types.Add<Text>("engine.Text", {{"SetText", &Text::SetText}});
  types.Add<TextLinks>("engine.TextLinks");
  types.Add<LocalizedText>("engine.LocalizedText", {{"SetTerm", &LocalizedText::SetTerm}});

  types.Add<LayoutElement>("engine.LayoutElement");
  types.Add<ContentFitter>("engine.ContentFitter");
  types.Add<RowLayout>("engine.RowLayout");
  types.Add<ColumnLayout>("engine.ColumnLayout");
  types.Add<GridLayout>("engine.GridLayout");

  // Belongs to no single entry: the method is that of Selectable, which isn't entered as a
  // component itself, so it is added apart from the types.
  types.AddOperations({{"SetInteractable", &Selectable::SetInteractable}});
  types.Add<Button>("engine.Button", {{"Click", &Button::Click}});
  types.Add<Toggle>("engine.Toggle", {{"SetOn", &Toggle::SetOn}});
  types.Add<Slider>("engine.Slider", {{"SetValue", &Slider::SetValue}});
  types.Add<TextInput>("engine.TextInput", {{"SetText", &TextInput::SetText}});
  types.Add<DropDownList>("engine.DropDownList");
  // Operation names repeat between types: SetValue is here and at Slider, SetText at Text and
  // TextInput. Each leads to the method of its own class.
  types.Add<DropDown>("engine.DropDown", {{"SetValue", &DropDown::SetValue}, {"Open", &DropDown::Open}});
  types.Add<Scrollbar>("engine.Scrollbar");
  types.Add<ScrollView>("engine.ScrollView", {{"SetVerticalPosition", &ScrollView::SetVerticalPosition}});

  types.Add<StateMachine>("engine.StateMachine", {{"SetTrigger", &StateMachine::SetTrigger}});
  types.Add<ClipPlayer>("engine.ClipPlayer", {{"PlayClip", &ClipPlayer::PlayClip}});
  types.Add<ParticleEmitter>("engine.ParticleEmitter",
                             {{"Play", &ParticleEmitter::Play}, {"Stop", &ParticleEmitter::Stop}});
  types.Add<ParticleAttractor>("engine.ParticleAttractor");
  types.Add<ParticleGraphic>("engine.ParticleGraphic");
  types.Add<ParticleRenderer>("engine.ParticleRenderer");

  // Play and Stop are the same names as for ParticleEmitter, but lead to the player's own methods.
  types.Add<VideoPlayer>("engine.VideoPlayer", {{"Play", &VideoPlayer::Play}, {"Stop", &VideoPlayer::Stop}});
}

}  // namespace engine
