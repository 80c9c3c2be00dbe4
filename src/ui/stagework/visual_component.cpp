/*
 * Finds the visual object beside a component, passes ticks to it and plays sequences on it;
 * without one, playing does nothing and fires no events. Pressable components add press and
 * interactive states, each change playing its own sequence.
 */
#include "ui/stagework/visual_component.h"

namespace ui::stagework {

void VisualComponent::Initialize() {
  visualObject_ = Object().Find<stagework::VisualObject>();
  if (visualObject_) visualObject_->Initialize();
}

void VisualComponent::Tick(float deltaTime) {
  if (visualObject_) visualObject_->Tick(deltaTime);
}

void VisualComponent::Play(Sequence& sequence, bool instant, bool interrupt, bool fireEvents) {
  if (visualObject_) sequence.Play(*visualObject_, instant, interrupt, fireEvents);
}

void PressableComponent::Initialize() {
  VisualComponent::Initialize();
  SubscribeToSequences();
  // These subscriptions are never taken back, so a second Initialize would report each change
  // twice.
  interactive.start.SubscribeForever([this] { setInteractiveStart(*this, true); });
  interactive.complete.SubscribeForever([this] { setInteractiveComplete(*this, true); });
  noninteractive.start.SubscribeForever([this] { setInteractiveStart(*this, false); });
  noninteractive.complete.SubscribeForever([this] { setInteractiveComplete(*this, false); });
  SetInteractive(true, true);
}

void PressableComponent::SetInteractive(bool isInteractive, bool instant) {
  isInteractive_ = isInteractive;
  Play(isInteractive ? interactive : noninteractive, instant);
}

void PressableComponent::Down() {
  if (!isInteractive_) return;
  isDown_ = true;
  Play(down);
}

// Doesn't ask isDown_, so a release and an exit each play `up`, even when not interactive.
void PressableComponent::Up() {
  isDown_ = false;
  Play(up);
}

}  // namespace ui::stagework
