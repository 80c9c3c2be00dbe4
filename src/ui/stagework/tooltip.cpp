/*
 * Plays `opened` on the clicks that displayOptions admits, then counts openDuration down in Tick
 * and plays `closed`.
 */
#include "ui/stagework/tooltip.h"

namespace ui::stagework {

void Tooltip::Initialize() {
  VisualComponent::Initialize();
  if (!button) return;
  clicked_ = button->clicked.Subscribe([this](IClickable&) { Open(Interactive); });
  clickedNonInteractive_ = button->clickedNonInteractive.Subscribe([this](IClickable&) { Open(NonInteractive); });
}

void Tooltip::Open(DisplayOptions clicked) {
  // The options are bits: 2 | 4 = 6 admits both kinds of click.
  if (!(displayOptions & clicked)) return;
  Play(opened);
  // Another click while it is open starts the time afresh.
  remainingDuration_ = openDuration;
}

void Tooltip::Tick(float deltaTime) {
  VisualComponent::Tick(deltaTime);
  if (remainingDuration_ <= 0) return;
  remainingDuration_ -= deltaTime;
  if (remainingDuration_ > 0) return;
  remainingDuration_ = 0;
  Play(closed);
}

}  // namespace ui::stagework
