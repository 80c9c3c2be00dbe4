/*
 * Relays the states of a state machine in two stages: a behaviour lets through just the states it
 * lists, and the emitter repeats what the behaviours on the machine's object let through.
 */
#include "ui/animator_events.h"

#include <algorithm>

namespace ui {

void AnimatorStateBehaviour::Created() {
  auto& animator = Object().Get<engine::StateMachine>();
  entered_ = animator.entered.Subscribe([this](const std::string& state) {
    if (Carries(state)) onStateEntered(state);
  });
  exited_ = animator.exited.Subscribe([this](const std::string& state) {
    if (Carries(state)) onStateExited(state);
  });
}

bool AnimatorStateBehaviour::Carries(const std::string& state) const {
  return std::ranges::find(states, state) != states.end();
}

// Behaviours are gathered at each switching on, so one added later isn't heard until the emitter
// is switched off and on again.
void AnimatorEventEmitter::Enabled() {
  if (!animator) animator = Object().Find<engine::StateMachine>();
  if (!animator) return;
  for (const auto& component : animator->Object().Components()) {
    auto* behaviour = dynamic_cast<AnimatorStateBehaviour*>(component.get());
    if (!behaviour) continue;
    subscriptions_.push_back(behaviour->onStateEntered.Subscribe([this](std::string state) { onStateEntered(state); }));
    subscriptions_.push_back(behaviour->onStateExited.Subscribe([this](std::string state) { onStateExited(state); }));
  }
}

}  // namespace ui
