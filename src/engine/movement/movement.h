#pragma once
#include <array>
#include <utility>
#include <vector>

#include "engine/movement/clip.h"
#include "engine/movement/timeline.h"
#include "engine/scene/component.h"

namespace engine {

// A component that moves things by itself for a while.
class MovingComponent : public Component {
 protected:
  // Those of one kind move after all of the kind before.
  enum class Kind { StateMachine, Clips, Particles };
  explicit MovingComponent(Kind kind) : kind_(kind) {}

  // From now on it moves once a frame, in the movement stage, as long as it runs and Move returns true.
  void WakeUp();
  virtual bool Move(float seconds) = 0;

 private:
  friend class Movement;
  Kind kind_;
  bool isAwake_ = false;
};
BOOST_DESCRIBE_STRUCT(MovingComponent, (Component), ())

// The movement stage of a frame: first all timelines in the order in which they were started, then what moves by
// itself. What stands still costs nothing.
class Movement {
 public:
  explicit Movement(std::filesystem::path clips) : clips_(std::move(clips)) {}

  engine::Clips& Clips() { return clips_; }
  void Step();
  // Whether anything moved, or was about to, since the last question.
  bool HasMoved() { return std::exchange(hasMoved_, false); }

 private:
  friend class Timeline;
  friend class MovingComponent;
  void Add(TimelinePtr timeline);
  void RunTimelines();
  static void Run(std::vector<Ref<MovingComponent>>& awake, float seconds);

  engine::Clips clips_;
  std::vector<TimelinePtr> timelines_;
  std::array<std::vector<Ref<MovingComponent>>, 3> awake_;
  bool hasMoved_ = false;
};

}  // namespace engine
