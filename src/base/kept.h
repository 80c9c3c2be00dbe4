#pragma once
#include <memory>
#include <utility>
#include <vector>

namespace base {

// Whatever is let go when its owner is destroyed.
class IDroppable {
 public:
  virtual ~IDroppable() = default;
  virtual void Drop() = 0;
};

// An object that may be destroyed while its own coroutines still run: they keep its memory until they end and ask
// IsAlive() after each wait. Scene objects, a game, a scheduler. Always held by a shared_ptr.
class Kept : public std::enable_shared_from_this<Kept> {
 public:
  Kept() = default;
  Kept(const Kept&) = delete;
  Kept& operator=(const Kept&) = delete;
  virtual ~Kept() = default;

  bool IsAlive() const { return alive_; }
  virtual std::shared_ptr<const Kept> KeepAlive() const { return weak_from_this().lock(); }

  // Ends the object's life: whoever waits for one of its completions is dropped.
  void Destroy() {
    auto self = weak_from_this().lock();
    alive_ = false;
    for (auto& owned : std::exchange(owned_, {})) owned->Drop();
  }

  void Own(std::shared_ptr<IDroppable> droppable) { owned_.push_back(std::move(droppable)); }

 private:
  bool alive_ = true;
  std::vector<std::shared_ptr<IDroppable>> owned_;
};

}  // namespace base
