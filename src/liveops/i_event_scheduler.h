#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "base/task.h"
#include "liveops/i_event.h"

namespace liveops::events {

using Events = std::vector<std::shared_ptr<Event>>;

// The events that were announced, in the order in which they first came. Every change is stored.
class IEventRepository {
 public:
  virtual ~IEventRepository() = default;

  virtual const Events& All() const = 0;
  // Null if there is none.
  virtual std::shared_ptr<Event> Get(std::int32_t id) const = 0;
  // A list of its own: events may come and go while it is walked.
  virtual Events FindAll(const std::function<bool(const Event&)>& isWanted) const = 0;

  // Takes the place of an event with the same id, and its state, unless the player has joined that one.
  virtual void Add(std::shared_ptr<Event> event) = 0;
  // For an event that was changed, or another one in its place. The state stays the stored one's.
  virtual void Update(std::int32_t id, std::shared_ptr<Event> event) = 0;
  void Update(const std::shared_ptr<Event>& event) { Update(event->Id(), event); }
  virtual void Remove(const Event& event) = 0;
};

// The events that the player is through with, for good.
class ICompletedEventRepository {
 public:
  virtual ~ICompletedEventRepository() = default;
  virtual void Add(std::int32_t id) = 0;
  virtual bool IsCompleted(std::int32_t id) const = 0;
};

// Moves events through their lives. Each step is taken once, and false if it was taken before or the event is gone.
class IEventScheduler {
 public:
  virtual ~IEventScheduler() = default;

  // With the event's id, when the new state is stored.
  virtual base::Event<std::int32_t>& EventStarted() = 0;
  virtual base::Event<std::int32_t>& EventEnded() = 0;
  virtual base::Event<std::int32_t>& EventRemoved() = 0;

  virtual bool StartEvent(std::int32_t id) = 0;
  virtual bool JoinEvent(std::int32_t id) = 0;
  // Only what was started and joined can be completed. It is removed, and never comes back.
  virtual bool CompleteEvent(std::int32_t id) = 0;
  virtual bool EndEvent(std::int32_t id) = 0;
  virtual bool RemoveEvent(std::int32_t id) = 0;
};

// Keeps the events up to date with the server and the time.
class IEventService {
 public:
  virtual ~IEventService() = default;
  // Events have come from the server and are stored.
  virtual base::Event<>& Initialized() = 0;
  // Ends when the server has told which events there are, however long that takes.
  virtual base::Task<> Initialize() = 0;
};

}  // namespace liveops::events
