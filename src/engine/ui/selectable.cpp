/*
 * Turns pointer flags and permission into one of four states and shows that state as tint, sprite
 * and scale. Each pointer event sets its flag and calls Refresh, which compares the state with the
 * one last shown and hands a change to ChangeState. From there FadeTo blends over several frames,
 * or Show sets the look at once.
 */
#include "engine/ui/selectable.h"

#include <algorithm>

#include "engine/engine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/picture.h"

namespace engine {

// ---- Its state

bool Selectable::IsInteractable() const {
  if (!interactable) return false;
  for (const auto* object = &Object(); object; object = object->Parent())
    if (const auto* group = object->Find<CanvasGroup>(); group && group->IsRunning()) {
      if (!group->isInteractable) return false;
      // Asked after the group's own ban, so a group that ignores those above can still forbid.
      if (group->ignoresGroupsAbove) break;
    }
  return true;
}

void Selectable::SetInteractable(bool isInteractable) {
  interactable = isInteractable;
  if (IsRunning()) Refresh();
}

Selectable::State Selectable::CurrentState() const {
  if (!IsInteractable()) return State::Disabled;
  if (isPressed_) return State::Pressed;
  return isOver_ ? State::Highlighted : State::Normal;
}

void Selectable::Refresh() {
  if (const auto state = CurrentState(); std::exchange(shown_, state) != state) ChangeState(state, false);
}

void Selectable::PointerPressed(const PointerEvent&) {
  isPressed_ = true;
  Refresh();
}

void Selectable::PointerReleased(const PointerEvent&) {
  isPressed_ = false;
  Refresh();
}

void Selectable::PointerEntered(const PointerEvent&) {
  isOver_ = true;
  Refresh();
}

void Selectable::PointerExited(const PointerEvent&) {
  isOver_ = false;
  Refresh();
}

void Selectable::Enabled() {
  // Shown without comparing, as Disabled put back the normal look but left shown_ as it was.
  shown_ = CurrentState();
  ChangeState(shown_, true);
}

void Selectable::Disabled() {
  isPressed_ = isOver_ = false;
  ClearStateInstantly();
}

// ---- Its look

void Selectable::ChangeState(State state, bool instantly) {
  const auto& look = LookOf(state);
  if (auto* picture = dynamic_cast<Picture*>(Shown())) picture->swapped = look.sprite;
  // A fade still running would write tint and scale against the new one.
  StopRoutine(fade_);
  if (instantly || fadeSeconds <= 0)
    Show(look.tint, look.scale);
  else
    fade_ = StartRoutine(FadeTo(look));
}

void Selectable::ClearStateInstantly() {
  if (auto* picture = dynamic_cast<Picture*>(Shown())) picture->swapped = nullptr;
  Show(normal.tint, normal.scale);
}

const SelectableLook& Selectable::LookOf(State state) const {
  // The looks must stand in the order of State, whose number picks one.
  const SelectableLook* looks[] = {&normal, &highlighted, &pressed, &disabled};
  return *looks[int(state)];
}

Graphic* Selectable::Shown() const { return graphic ? graphic.Get() : Object().Find<Graphic>(); }

// The object may have a scale of its own, or be moving: only what the state adds is changed.
void Selectable::Show(Color tint, float scale) {
  auto* shown = Shown();
  if (shown) shown->tint = tint;
  if (scale == scale_) return;
  auto& object = shown ? shown->Object() : Object();
  // With an own scale of 2, going from 1 to 0.97 gives 1.94, and going back gives 2 again. A
  // look's scale must not be 0, as the next change divides by it.
  object.SetScale(object.Scale() * (scale / std::exchange(scale_, scale)));
}

base::Routine Selectable::FadeTo(SelectableLook look) {
  const auto* shown = Shown();
  const Color fromTint = shown ? shown->tint : look.tint;
  const float fromScale = scale_;
  for (float share = 0; share < 1;) {
    share = std::min(1.f, share + float(Engine::Current().Time().delta) / fadeSeconds);
    const float eased = 1 - (1 - share) * (1 - share);
    Show(Lerp(fromTint, look.tint, eased), Lerp(fromScale, look.scale, eased));
    if (share < 1) co_await base::Routine::Frame();
  }
}

}  // namespace engine
