#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/event.h"
#include "engine/movement/clip_mixer.h"
#include "engine/movement/movement.h"

namespace engine {

// A look or a movement with a name. Without a clip everything is as it was before the machine began.
struct MachineState {
  std::string name;
  ClipPtr clip;
};
BOOST_DESCRIBE_STRUCT(MachineState, (), (name, clip))

// Taken when its trigger has been set and the state is as far as exitTime.
struct MachineTransition {
  std::string from;  // empty: from every other state
  std::string to;
  std::string trigger;  // empty: needs none
  float exitTime = 0;   // share of the clip's length
  float seconds = 0;    // of the cross fade
};
BOOST_DESCRIBE_STRUCT(MachineTransition, (), (from, to, trigger, exitTime, seconds))

// Moves from state to state, as its triggers say. It begins in the first one, and keeps its state while it is switched
// off.
class StateMachine : public MovingComponent {
 public:
  struct Current {
    std::string_view name;
    float normalizedTime;  // goes on beyond 1 where the clip loops
    float length;          // in seconds
    bool loops;
  };

  std::vector<MachineState> states;
  std::vector<MachineTransition> transitions;
  base::Event<std::string> entered;
  base::Event<std::string> exited;

  StateMachine() : MovingComponent(Kind::StateMachine) {}

  // Waits until a transition uses it.
  void SetTrigger(std::string name);
  void ResetTrigger(std::string_view name);

  // From the beginning of a cross fade on, the state that it leads to. Without states, an empty one.
  Current CurrentState() const;
  bool Is(std::string_view name) const { return CurrentState().name == name; }
  // Moves on by so much at once, also while it is switched off.
  void Advance(float seconds);

 protected:
  void Enabled() override;
  bool Move(float seconds) override;

 private:
  // The transition that can be taken now.
  const MachineTransition* Next() const;
  // The time until a transition that waits for nothing else.
  double UntilNext() const;
  bool IsOpen(const MachineTransition& transition) const;
  void Begin();
  void Enter(std::string_view name, float fadeSeconds);
  void MoveClips(double seconds);
  bool IsMoving() const;
  const MachineState& State() const { return states[std::size_t(current_)]; }

  int current_ = 0;
  double time_ = 0;
  float fadeSeconds_ = 0;
  float fadeTime_ = 0;
  float fadeStart_ = 0;  // the weight from which it fades in
  std::set<std::string, std::less<>> triggers_;
  std::unique_ptr<ClipMixer> mixer_;  // one input for each state
};
BOOST_DESCRIBE_STRUCT(StateMachine, (MovingComponent), (states, transitions, entered, exited))

}  // namespace engine
