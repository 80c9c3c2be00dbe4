#pragma once
#include <string>
#include <vector>

#include "engine/movement/state_machine.h"

namespace ui {

// Tells when the state machine on its object enters and leaves these states.
class AnimatorStateBehaviour : public engine::Component {
 public:
  std::vector<std::string> states;
  base::Event<std::string> onStateEntered;
  base::Event<std::string> onStateExited;

 protected:
  void Created() override;

 private:
  bool Carries(const std::string& state) const;

  base::Subscription entered_, exited_;
};
BOOST_DESCRIBE_STRUCT(AnimatorStateBehaviour, (engine::Component), (states, onStateEntered, onStateExited))

// Passes on what all behaviours of a state machine tell, while it is switched on.
class AnimatorEventEmitter : public engine::Component {
 public:
  engine::Ref<engine::StateMachine> animator;  // by default the one on its object
  base::Event<std::string> onStateEntered;
  base::Event<std::string> onStateExited;

 protected:
  void Enabled() override;
  void Disabled() override { subscriptions_.clear(); }

 private:
  std::vector<base::Subscription> subscriptions_;
};
BOOST_DESCRIBE_STRUCT(AnimatorEventEmitter, (engine::Component), (animator, onStateEntered, onStateExited))

}  // namespace ui
