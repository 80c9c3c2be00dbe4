#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/movement/clip_mixer.h"
#include "engine/scene/component.h"
#include "ui/stagework/transition.h"

namespace ui::stagework {

struct TransitionDataCrossFade;
struct TransitionDataOneShot;
struct TransitionDataWait;

enum class PlaybackMode { Hold, Loop, PingPong };
BOOST_DESCRIBE_ENUM(PlaybackMode, Hold, Loop, PingPong)

// One look with a name: a clip. Without one everything is as it was in the beginning.
class State {
 public:
  std::string id;
  engine::ClipPtr animationClip;
  PlaybackMode playbackMode = PlaybackMode::Hold;
  bool reversePlayback = false;

  // How much of it shows now, from 0 to 1.
  float Weight() const { return weight_; }
  float Time() const { return time_; }
  float ClipLength() const { return animationClip ? animationClip->length : 0; }
  // The clip's length at its speed, which only this counts.
  float Length() const;
  void SetLength(float seconds);
  float Speed() const { return speed_; }
  void SetSpeed(float speed) { speed_ = speed; }

 private:
  friend class Group;
  // Past its ends as its mode says.
  void Advance(float seconds);

  float weight_ = 0;
  float time_ = 0;
  float speed_ = 1;
};
BOOST_DESCRIBE_STRUCT(State, (), (id, animationClip, playbackMode, reversePlayback))

// Looks of which one fades into the next; it begins with the first.
class Group {
 public:
  // Else the weights always add up to 1.
  bool isUnlinked = false;
  std::vector<State> states;

  void Initialize(engine::SceneObject& root);
  // True while anything moves.
  bool Tick(TickInfo info);
  void Show();

  bool HasPendingTransitions() const { return sequencer_.Count() > 0; }
  void SetTransition(std::shared_ptr<Transition> transition, bool interrupt);
  void Clear() { sequencer_.Clear(); }

  // The others of the group share what is left.
  void SetWeight(State& target, float value);
  // As a share of the clip's length.
  void SetAnimationTime(State& target, float share);
  float GetAnimationLength(const State& target) const { return target.ClipLength(); }
  float GetAnimationTime(const State& target) const;
  float GetAnimationTimeRelative(const State& target) const;

 private:
  Sequencer sequencer_;
  std::shared_ptr<engine::ClipMixer> mixer_;
};
BOOST_DESCRIBE_STRUCT(Group, (), (isUnlinked, states))

// The look of a widget: groups of named states, each group blended on its own. Code never plays clips but queues
// transitions; whoever owns the object ticks it (see VisualObjectUpdater). Groups shouldn't move the same property.
class VisualObject : public engine::Component {
 public:
  std::vector<Group> groups;

  // Puts every group into its first state. Throws if an id occurs twice or a group is empty.
  void Initialize();
  bool IsInitialized() const { return isInitialized_; }
  void Tick(float deltaTime);
  // Everything that is queued, to its end at once.
  void Skip();
  // Else ticking it would change nothing.
  bool NeedsTicks() const;

  // The next tick shows everything anew, even if nothing moves.
  bool ForceAnimatorUpdate() const { return forceAnimatorUpdate_; }
  void SetForceAnimatorUpdate(bool force);

  // An interrupting one drops all that the group has queued. They throw if there is no such state.
  void AddTransitionCrossFade(const TransitionDataCrossFade& data, bool instant, bool interrupt);
  void AddTransitionOneShot(const TransitionDataOneShot& data, bool instant, bool interrupt);
  void AddWait(const TransitionDataWait& data, bool instant, bool interrupt);
  void AddCallback(std::string_view id, std::function<void()> callback, bool interrupt);

  bool TryGetState(std::string_view id, State*& state, Group*& group);
  void GetAnimationClips(std::vector<engine::ClipPtr>& results) const;

 protected:
  void Enabled() override { WakeUpdaters(); }
  void Destroyed() override;

 private:
  struct StateInfo {
    Group* group;
    State* state;
  };
  StateInfo InfoOf(std::string_view id) const;
  void Queue(Group& group, std::shared_ptr<Transition> transition, bool interrupt);
  // Whoever ticks it may have stopped.
  void WakeUpdaters() const;

  std::unordered_map<std::string, StateInfo> states_;
  bool isInitialized_ = false;
  bool isMoving_ = false;
  bool forceAnimatorUpdate_ = false;
};
BOOST_DESCRIBE_STRUCT(VisualObject, (engine::Component), (groups))

}  // namespace ui::stagework
