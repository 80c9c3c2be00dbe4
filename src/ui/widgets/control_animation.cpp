/*
 * Turns what happens to a button or toggle into clips on the clip player of its object. The
 * controls raise events for presses, for a finger that leaves or returns, and for interactability;
 * the animation components subscribe to them and choose the clip. Clips for the state play at
 * once, while those for interactability wait in a routine until the state's clip has had its time.
 */
#include "ui/widgets/control_animation.h"

namespace ui {
namespace {

constexpr double pauseAfterToggle = 0.1;  // seconds

// A missing clip takes no time, so whatever follows it doesn't wait.
double LengthOf(const engine::ClipPtr& clip) { return clip ? clip->length : 0; }

}  // namespace

// ---- The button

void HalvesterButton::PointerPressed(const engine::PointerEvent& event) {
  Button::PointerPressed(event);
  pressed_ = true;
  onPointerDown();
}

void HalvesterButton::PointerReleased(const engine::PointerEvent& event) {
  Button::PointerReleased(event);
  // Told before the flags are cleared: ButtonAnimation asks in its listener whether the finger is
  // outside, where the normal clip has played already.
  onPointerUp();
  pressed_ = fingerMovedOutWhilePressed_ = false;
}

void HalvesterButton::PointerEntered(const engine::PointerEvent& event) {
  Button::PointerEntered(event);
  FingerMoved(false);
}

void HalvesterButton::PointerExited(const engine::PointerEvent& event) {
  Button::PointerExited(event);
  FingerMoved(true);
}

void HalvesterButton::FingerMoved(bool isOut) {
  // The exchange stores the new side and returns the old one, so only a change is told. Without a
  // press nothing is stored.
  if (pressed_ && std::exchange(fingerMovedOutWhilePressed_, isOut) != isOut) onFingerMoveOutWhilePressed(isOut);
}

void HalvesterButton::ClearStateInstantly() {
  Button::ClearStateInstantly();
  pressed_ = fingerMovedOutWhilePressed_ = false;
  onClearState();
}

// ---- What both animations do

void BaseControlAnimation::Created() {
  animationComponent_ = Object().Get<engine::ClipPlayer>();
  for (const auto& clip : {activeStateAnimation, normalStateAnimation, disabledAnimation, enabledAnimation})
    animationComponent_->Add(clip);
}

// Whatever played when it was switched off would go on.
void BaseControlAnimation::SetupInitialState() {
  animationComponent_->Stop();
  // The state comes first and the interactability on top of it.
  animationComponent_->Sample(StateAnimation(), 1);
  animationComponent_->Sample(Control().IsInteractable() ? enabledAnimation : disabledAnimation, 1);
}

void BaseControlAnimation::PlayClip(const engine::ClipPtr& clip) {
  if (clip) animationComponent_->Play(clip->name);
}

// Once the clip that plays now has ended.
void BaseControlAnimation::PlayInteractabilityAfter(double seconds) {
  // Before Start nothing needs to follow, as SetupInitialState will read the interactability
  // itself.
  if (!IsRunning() || !HasStarted()) return;
  // A newer change replaces the one that waits.
  StopRoutine(following_);
  following_ = StartRoutine(FollowInteractability(seconds));
}

base::Routine BaseControlAnimation::FollowInteractability(double seconds) {
  co_await base::Routine::Seconds(seconds);
  // Asked after the wait, so a control disabled and enabled again meanwhile plays the enabled
  // clip.
  PlayClip(Control().IsInteractable() ? enabledAnimation : disabledAnimation);
}

// ---- What each listens to

void ButtonAnimation::Created() {
  BaseControlAnimation::Created();
  button->onSetInteractable.SubscribeForever(
      [this](bool) { PlayInteractabilityAfter(LengthOf(activeStateAnimation)); });
  button->onPointerDown.SubscribeForever([this] { Play(activeStateAnimation); });
  button->onPointerUp.SubscribeForever([this] {
    if (!button->FingerMovedOutWhilePressed()) Play(normalStateAnimation);
  });
  button->onFingerMoveOutWhilePressed.SubscribeForever(
      [this](bool isOut) { Play(isOut ? normalStateAnimation : activeStateAnimation); });
  button->onClearState.SubscribeForever([this] { SetupInitialState(); });
}

void ToggleAnimation::Created() {
  BaseControlAnimation::Created();
  toggle->changed.SubscribeForever([this](bool) { PlayClip(StateAnimation()); });
  // The tap has already changed the state, so this is the length of the new state's clip: 0.2
  // seconds would make a wait of 0.3.
  toggle->onSetInteractable.SubscribeForever(
      [this](bool) { PlayInteractabilityAfter(LengthOf(StateAnimation()) + pauseAfterToggle); });
}

}  // namespace ui
