#pragma once
#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <variant>
#include <vector>

#include "base/event.h"
#include "base/task.h"
#include "engine/movement/ease.h"
#include "engine/movement/tween.h"

namespace engine {

class Movement;
class Timeline;
using TimelinePtr = std::shared_ptr<Timeline>;

// Waits for Play().
TimelinePtr MakeTimeline();
// Starts by itself on the next frame, unless it has become part of another timeline by then.
TimelinePtr MakeSequence();
// A single tween, started now.
TimelinePtr PlayTween(Tween tween);

enum class Loop { Restart, BackAndForth };
inline constexpr int endless = 2147483647;

// Tweens, callbacks and other timelines, each at its time. It runs by itself while it plays; otherwise it lives as long
// as somebody holds it. What belongs to another timeline is driven by that one alone.
//
// However it ends, whoever awaits it goes on. When an object that it moves is gone, it ends quietly.
class Timeline : public std::enable_shared_from_this<Timeline> {
 public:
  // A tween, a timeline or a callback.
  class Item {
   public:
    Item(Tween tween) : what_(std::move(tween)) {}
    Item(TimelinePtr timeline) : what_(std::move(timeline)) {}
    Item(Timeline& timeline) : what_(timeline.shared_from_this()) {}
    template <std::invocable Callback>
    Item(Callback callback) : what_(std::function<void()>(std::move(callback))) {}

   private:
    friend class Timeline;
    std::variant<Tween, TimelinePtr, std::function<void()>> what_;
  };

  ~Timeline();

  // ---- Building it, before it plays
  // After everything there is.
  Timeline& Append(Item item);
  // Together with the item added last, counted from where that really starts.
  Timeline& Join(Item item);
  Timeline& Insert(double seconds, Item item);
  Timeline& AppendInterval(double seconds);
  // Of the whole: its time runs faster and slower.
  Timeline& SetEasing(Easing easing);
  Timeline& SetLoops(int count, Loop loop = Loop::Restart);
  // Goes on as usual while the time scale is 0.
  Timeline& SetUnscaled();

  // With all loops.
  double Length() const { return cycle_ * loops_; }

  // ---- Running it
  void Play();
  void Pause();
  // Ends it where it stands.
  void Kill();
  // Jumps to the end. None of the callbacks on the way are called, only `completed` and `killed`.
  void Complete();
  // Jumps to the end and calls all callbacks on the way, in the order of their times.
  void CompleteWithCallbacks();

  bool IsPlaying() const { return isPlaying_; }
  // Ended for good.
  bool IsKilled() const { return isKilled_; }
  // Ends when this is completed or killed, always normally; looked at once a frame.
  base::Task<> Ended() const;

  base::Event<> started;
  base::Event<> looped;  // at the end of each loop
  base::Event<> completed;
  base::Event<> killed;  // once, last of all

 private:
  friend class Movement;
  friend TimelinePtr MakeTimeline();
  friend TimelinePtr MakeSequence();

  struct Step {
    double start;
    double length;
    std::variant<Tween, TimelinePtr, std::function<void()>> what;
    double shown = -1;  // how far into it things stand; negative before it has begun
  };
  // What happens to callbacks that are passed: called, left out, or kept for the next time.
  enum class Callbacks { Call, Skip, Keep };
  // One way through the steps. A callback may end, restart or complete the timeline under way: then it is over.
  struct Run {
    Run(Timeline& timeline, bool needsTargets) : top(timeline), number(++top.run_), endsWithTargets(needsTargets) {
      ++top.depth_;
    }
    ~Run() { --top.depth_; }
    Run(const Run&) = delete;
    bool IsOver() const { return (endsWithTargets && hasLostTarget) || top.run_ != number; }

    Timeline& top;
    const unsigned number;
    const bool endsWithTargets;
    bool hasLostTarget = false;
    bool hasMoved = false;
  };

  Timeline() = default;
  void Add(double seconds, Item item);
  void Join(Movement& movement);
  // Whether it moved anything.
  bool Advance(double seconds);
  void JumpToEnd(Callbacks callbacks);
  void Finish(Callbacks callbacks);
  void End();
  void Release();
  void Rewind();
  void RewindSteps();

  // Times count from the start through all loops, places within one loop.
  void Show(double time, Callbacks callbacks, Run& run);
  int LoopAt(double time) const;
  double PlaceAt(double time, int loop) const;
  bool RunsBack(int loop) const { return loop_ == Loop::BackAndForth && loop % 2 == 1; }
  void PassLoop(bool isForward, Callbacks callbacks, Run& run);
  void MoveTo(double place, Callbacks callbacks, Run& run);
  void MoveOn(double place, Callbacks callbacks, Run& run);
  void MoveBack(double place, Callbacks callbacks, Run& run);
  void ShowSteps(double place, Callbacks callbacks, Run& run);
  void ShowStep(Step& step, double place, Callbacks callbacks, Run& run);
  bool IsEven() const { return loops_ == endless || easing_.IsLinear(); }
  double NextCallback() const;
  double NextStop() const;

  // ---- What it does
  std::vector<Step> steps_;  // by their starts
  double cycle_ = 0;
  double lastStart_ = 0;
  int loops_ = 1;
  Loop loop_ = Loop::Restart;
  Easing easing_ = Ease::Linear;
  bool isUnscaled_ = false;
  bool isNested_ = false;
  bool hasCallbacks_ = false;

  // ---- Where it stands
  double clock_ = 0;
  double time_ = 0;
  double shown_ = 0;  // the time, eased
  double place_ = 0;
  int passedLoops_ = 0;
  bool hasStarted_ = false;
  bool isCompleted_ = false;
  bool isKilled_ = false;
  std::shared_ptr<bool> hasEnded_ = std::make_shared<bool>(false);

  // ---- How it runs
  bool startsByItself_ = false;
  bool isPlaying_ = false;
  bool isListed_ = false;
  std::uint64_t frame_ = 0;  // in which it began to play
  unsigned run_ = 0;
  int depth_ = 0;
};

}  // namespace engine
