#pragma once
#include <algorithm>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

namespace game {

// Whoever hears of what happens in games. Some outlive many games, some go in the middle of one: no game keeps its
// listeners alive, and none has to leave before it goes.
class Listener {
 public:
  Listener() = default;
  Listener(const Listener&) = delete;
  Listener& operator=(const Listener&) = delete;
  virtual ~Listener() { *alive_ = false; }

 private:
  friend class Listeners;
  std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
};

// Listeners in the order they came, asked for by what they can hear.
class Listeners {
 public:
  void Add(Listener& listener) {
    entries_.push_back({listener.alive_, &listener});
    snapshots_.clear();
  }
  void AddOnce(Listener& listener) {
    if (Find(listener) == entries_.end()) Add(listener);
  }
  // Takes out the first entry of this listener.
  void Remove(const Listener& listener) {
    auto found = Find(listener);
    if (found == entries_.end()) return;
    entries_.erase(found);
    snapshots_.clear();
  }

  // Everybody who is a THandler at this moment. It stays as it is while they come and go; who dies is passed over.
  template <class THandler>
  class Snapshot {
   public:
    template <class Call>
    void ForEach(const Call& call) const {
      for (auto& [alive, handler] : *handlers_)
        if (*alive) call(*handler);
    }

   private:
    friend class Listeners;
    struct Entry {
      std::shared_ptr<const bool> alive;
      THandler* handler;
    };
    std::shared_ptr<const std::vector<Entry>> handlers_;
  };

  template <class THandler>
  Snapshot<THandler> Take() {
    std::shared_ptr<const void>& kept = snapshots_[typeid(THandler)];
    if (!kept) kept = Select<THandler>();
    Snapshot<THandler> snapshot;
    snapshot.handlers_ = std::static_pointer_cast<const std::vector<typename Snapshot<THandler>::Entry>>(kept);
    return snapshot;
  }

 private:
  struct Entry {
    std::shared_ptr<const bool> alive;
    Listener* listener;
  };

  // A new listener may live where a dead one did, so they are told apart by their signs of life.
  std::vector<Entry>::const_iterator Find(const Listener& listener) const {
    return std::ranges::find(entries_, listener.alive_, &Entry::alive);
  }

  template <class THandler>
  std::shared_ptr<const void> Select() const {
    auto handlers = std::make_shared<std::vector<typename Snapshot<THandler>::Entry>>();
    for (auto& [alive, listener] : entries_)
      if (auto* handler = *alive ? dynamic_cast<THandler*>(listener) : nullptr) handlers->push_back({alive, handler});
    return handlers;
  }

  std::vector<Entry> entries_;
  std::unordered_map<std::type_index, std::shared_ptr<const void>> snapshots_;
};

}  // namespace game
