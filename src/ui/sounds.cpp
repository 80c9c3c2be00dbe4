/*
 * Passes requests for sounds by name to the sound manager of the current context, if there is one,
 * and lets a pressed object play its own sound.
 */
#include "ui/sounds.h"

#include "base/context.h"
#include "device/i_sound.h"
#include "engine/ui/selectable.h"
#include "ui/stagework/i_components.h"

namespace ui {

namespace {
device::ISoundManager* Sounds() { return base::Context::Current().Find<device::ISoundManager>(); }
}  // namespace

void PlaySound(std::string_view name) {
  if (auto* sounds = Sounds()) sounds->PlaySoundEffect(name, {.fadeOutDuration = 0.3f});
}

void StopSound(std::string_view name) {
  if (auto* sounds = Sounds()) sounds->StopSoundEffect(name);
}

void TouchSound::PointerPressed(const engine::PointerEvent&) {
  const auto* control = Object().Find<engine::Selectable>();
  const auto* widget = Object().Find<stagework::IInteractive>();
  // What is absent doesn't object: an object with neither control nor widget sounds on each press,
  // but one that is present must be interactive.
  if ((!control || control->IsInteractable()) && (!widget || widget->IsInteractive())) PlaySound(sound);
}

}  // namespace ui
