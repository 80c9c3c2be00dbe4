/*
 * Declares the two stores behind the event scheduler: one for whole events, looked up by id or by
 * a condition, and one for the bare ids of completed events, which outlast the events themselves.
 */
#pragma once
#include <set>

#include "foundation/i_data_source.h"
#include "foundation/i_logger.h"
#include "liveops/i_event_scheduler.h"

namespace liveops::events {

// Both keep what they know in memory only if their source can't be written.

class EventRepository final : public IEventRepository {
 public:
  using Source = foundation::IDataSource<Events>;

  EventRepository(Source& source, foundation::ILoggerFactory& loggerFactory);

  // This is the live list, so adding or removing an event while walking it breaks the iteration;
  // FindAll gives a separate one.
  const Events& All() const override { return events_; }
  std::shared_ptr<Event> Get(std::int32_t id) const override;
  Events FindAll(const std::function<bool(const Event&)>& isWanted) const override;

  void Add(std::shared_ptr<Event> event) override;
  // Declaring this hides the base's other overloads of Update, so the using line brings them back.
  void Update(std::int32_t id, std::shared_ptr<Event> event) override;
  using IEventRepository::Update;
  void Remove(const Event& event) override;

 private:
  foundation::ILogger& logger_;
  Source& source_;
  // Must stay below logger_, which the constructor already uses while it loads this list.
  Events events_;
};

class CompletedEventRepository final : public ICompletedEventRepository {
 public:
  using Ids = std::set<std::int32_t>;
  using Source = foundation::IDataSource<Ids>;

  CompletedEventRepository(Source& source, foundation::ILoggerFactory& loggerFactory);

  void Add(std::int32_t id) override;
  bool IsCompleted(std::int32_t id) const override { return ids_.contains(id); }
  void Remove(std::int32_t id);

 private:
  Source& source_;
  Ids ids_;
};

}  // namespace liveops::events
