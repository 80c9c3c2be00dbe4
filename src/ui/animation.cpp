/*
 * Passes the timeline's start, completion and kill on to the animation's own events through
 * subscriptions it keeps.
 */
#include "ui/animation.h"

namespace ui {

TweenAnimation::TweenAnimation()
    : started_(sequence_->started.Subscribe([this] { onStart(); })),
      completed_(sequence_->completed.Subscribe([this] { onComplete(); })),
      killed_(sequence_->killed.Subscribe([this] { onKill(); })) {}

}  // namespace ui
