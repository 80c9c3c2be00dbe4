/*
 * Holds each animation from its start until its onKill, which makes Forget take it off the lists.
 * An animation of a card stands in two lists, by card and among all, and has two subscriptions
 * under the same key in kills_. Pausing, resuming and killing go by the list of all.
 */
#include "table/animations/animation_manager.h"

#include <utility>

namespace table {
namespace {

void Remove(std::vector<AnimationPtr>& from, const ui::IAnimation* animation) {
  std::erase_if(from, [&](const AnimationPtr& each) { return each.get() == animation; });
}

}  // namespace

void AnimationManager::PlayAnimation(const AnimationPtr& animation) {
  allAnimations_.push_back(animation);
  // Subscribed before Play, so that an animation which ends within that call is forgotten too.
  kills_.emplace(animation.get(), animation->onKill.Subscribe([this, ended = animation.get()] { Forget(ended); }));
  animation->Play();
}

void AnimationManager::PlayCardAnimation(const CardView& card, const AnimationPtr& animation) {
  cardAnimations_[&card].push_back(animation);
  const auto forget = [this, key = &card, ended = animation.get()] { Forget(key, ended); };
  kills_.emplace(animation.get(), animation->onKill.Subscribe(forget));
  PlayAnimation(animation);
}

void AnimationManager::Forget(const CardView* card, const ui::IAnimation* animation) {
  const auto found = cardAnimations_.find(card);
  if (found == cardAnimations_.end()) return;
  Remove(found->second, animation);
  if (found->second.empty()) cardAnimations_.erase(found);
}

void AnimationManager::Forget(const ui::IAnimation* animation) {
  Remove(allAnimations_, animation);
  kills_.erase(animation);
}

void AnimationManager::Pause() {
  if (std::exchange(isPaused_, true)) return;
  // A copy is walked, because a handler may end an animation and so change the list.
  for (const auto& animation : std::vector(allAnimations_)) animation->Pause();
}

void AnimationManager::Resume() {
  if (!isPaused_) return;
  for (const auto& animation : std::vector(allAnimations_)) animation->Resume();
  isPaused_ = false;
}

void AnimationManager::KillAllAnimations() {
  // The list is emptied first, so the kills do not change what is being walked; what their
  // handlers start is spared.
  for (const auto& animation : std::exchange(allAnimations_, {})) animation->Kill(true);
}

}  // namespace table
