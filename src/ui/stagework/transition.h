#pragma once
#include <deque>
#include <functional>
#include <memory>

#include "engine/movement/ease.h"

namespace ui::stagework {

class Group;
class State;

using EaseType = engine::Ease;

struct TickInfo {
  float deltaTime = 0;
  bool isSkipping = false;
};

// One step in the queue of a group of looks. It is used once.
class Transition {
 public:
  enum class Progress { NotStarted, InProgress, Complete };

  virtual ~Transition() = default;
  Progress CurrentProgress() const { return progress_; }
  // Starts it if need be and moves it on; true once it is complete.
  bool Run(TickInfo info);

 protected:
  virtual void Start() = 0;
  virtual void Tick(TickInfo) {}
  void Complete() { progress_ = Progress::Complete; }

 private:
  Progress progress_ = Progress::NotStarted;
};

// Leads to a look while the others of its group fade.
class TransitionCrossFade final : public Transition {
 public:
  TransitionCrossFade(Group& group, State& target, float duration, engine::Easing easing, bool restartAnimation = false)
      : group_(group), target_(target), duration_(duration), easing_(std::move(easing)), restarts_(restartAnimation) {}

 private:
  void Start() override;
  void Tick(TickInfo info) override;

  Group& group_;
  State& target_;
  float duration_;
  engine::Easing easing_;
  bool restarts_;
  float elapsed_ = 0;
  float weightOnStart_ = 0;
};

// Shows a look at once, and ends when its clip has come as far as the exit time, a share of its length.
class TransitionOneShot final : public Transition {
 public:
  TransitionOneShot(Group& group, State& target, float exitTime);

 private:
  void Start() override;
  void Tick(TickInfo info) override;

  Group& group_;
  State& target_;
  float exitTime_;
  float elapsed_ = 0;
};

class TransitionWait final : public Transition {
 public:
  explicit TransitionWait(float duration) : duration_(duration) {}

 private:
  void Start() override {}
  void Tick(TickInfo info) override;

  float duration_;
  float elapsed_ = 0;
};

class TransitionCallback final : public Transition {
 public:
  explicit TransitionCallback(std::function<void()> callback) : callback_(std::move(callback)) {}

 private:
  void Start() override;
  void Tick(TickInfo info) override;

  std::function<void()> callback_;
};

// The transitions of one group, strictly one after the other.
class Sequencer {
 public:
  int Count() const { return int(queue_.size()); }
  void Add(std::shared_ptr<Transition> transition) { queue_.push_back(std::move(transition)); }
  // Drops them where they stand.
  void Clear();
  // All that end at once end in the same tick. A callback may clear the queue, fill it and tick it again meanwhile.
  void Tick(TickInfo info);

 private:
  std::deque<std::shared_ptr<Transition>> queue_;
};

}  // namespace ui::stagework
