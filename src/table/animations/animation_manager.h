#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <vector>

#include "base/event.h"
#include "ui/animation.h"

namespace table {

class CardView;
using AnimationPtr = std::shared_ptr<ui::IAnimation>;

// Keeps everything that moves on the table, so that it can be paused and ended together.
class AnimationManager {
 public:
  // In the order in which they were started.
  const std::vector<AnimationPtr>& AllAnimations() const { return allAnimations_; }
  // A card without any has no entry.
  const std::map<const CardView*, std::vector<AnimationPtr>>& CardAnimations() const { return cardAnimations_; }

  void PlayAnimation(const AnimationPtr& animation);
  void PlayCardAnimation(const CardView& card, const AnimationPtr& animation);
  // What is started in the meantime plays.
  void Pause();
  void Resume();
  void KillAllAnimations();

  template <class T>
  void KillAnimations(bool complete) {
    for (const auto& animation : std::vector(allAnimations_))
      if (dynamic_cast<T*>(animation.get())) animation->Kill(complete);
  }

 private:
  void Forget(const ui::IAnimation* animation);
  void Forget(const CardView* card, const ui::IAnimation* animation);

  std::vector<AnimationPtr> allAnimations_;
  std::map<const CardView*, std::vector<AnimationPtr>> cardAnimations_;
  std::multimap<const ui::IAnimation*, base::Subscription> kills_;
  bool isPaused_ = false;
};

}  // namespace table
