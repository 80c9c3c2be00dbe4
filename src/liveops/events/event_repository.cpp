/*
 * Holds the events, and the ids of the completed ones, in memory. Each repository loads its source
 * once, in its constructor, and answers lookups from memory after that. A change is made in memory
 * first, and then the whole list or set is handed to the source.
 */
#include "liveops/events/event_repository.h"

#include <algorithm>

#include "foundation/data/json_serializer.h"
#include "liveops/events/event_scheduler_constants.h"

namespace liveops::events {

namespace {

template <class T>
T Load(foundation::IDataSource<T>& source, foundation::ILogger& logger, const std::string& name) {
  auto loaded = source.Load();
  // A failed load isn't fatal: the repository starts out empty.
  if (loaded.IsError()) {
    if (auto* log = logger.Error()) log->Log("Failed to load " + name + " data.");
    return {};
  }
  if (auto* log = logger.Verbose())
    log->Log("Loaded " + name + " data.\n" + foundation::JsonSerializer::ToText(loaded.result, false));
  return std::move(loaded.result);
}

template <class T>
void Save(foundation::IDataSource<T>& source, const T& data) {
  // The cast gives null for a source that can only be read, and then the save is skipped without a
  // word in the log.
  if (auto* writable = dynamic_cast<foundation::IMutableDataSource<T>*>(&source)) writable->Save(data);
}

}  // namespace

EventRepository::EventRepository(Source& source, foundation::ILoggerFactory& loggerFactory)
    : logger_(GetEventSchedulerLogger<EventRepository>(loggerFactory)),
      source_(source),
      events_(Load(source, logger_, "event repository")) {
  // The lookups below dereference each entry unchecked, so no null may stay in the list.
  std::erase(events_, nullptr);
}

std::shared_ptr<Event> EventRepository::Get(std::int32_t id) const {
  const auto found = std::ranges::find(events_, id, [](const auto& event) { return event->Id(); });
  return found == events_.end() ? nullptr : *found;
}

Events EventRepository::FindAll(const std::function<bool(const Event&)>& isWanted) const {
  Events found;
  std::ranges::copy_if(events_, std::back_inserter(found), [&](const auto& event) { return isWanted(*event); });
  return found;
}

void EventRepository::Add(std::shared_ptr<Event> event) {
  const auto id = event->Id();
  const auto stored = Get(id);
  // A joined event keeps the model it was joined with. Any other stored event gets the new model
  // through Update, and an unknown id is appended.
  if (stored && stored->Is(EventState::Joined)) {
    if (auto* log = logger_.Verbose())
      log->Log("Event with id " + std::to_string(id) + " has already started. Skipping merge.");
    return;
  }
  if (stored) return Update(id, std::move(event));
  events_.push_back(std::move(event));
  Save(source_, events_);
}

void EventRepository::Update(std::int32_t id, std::shared_ptr<Event> event) {
  // Get gives null for an unknown id, and as the list holds no null, the search then ends at
  // end().
  const auto place = std::ranges::find(events_, Get(id));
  if (place == events_.end()) {
    if (auto* log = logger_.Error())
      log->Log("Failed to update event with id " + std::to_string(id) + ". Event not found.");
    return;
  }
  // Read before the entry is replaced: if the stored event is Started and a fresh one takes its
  // place, the fresh one becomes Started too. If both are the same object, its state simply stays.
  const auto state = (*place)->state;
  *place = event;
  event->SetState(state);
  Save(source_, events_);
}

void EventRepository::Remove(const Event& event) {
  // Compares addresses, not ids: another Event object with the same id removes nothing.
  std::erase_if(events_, [&](const auto& stored) { return stored.get() == &event; });
  Save(source_, events_);
}

CompletedEventRepository::CompletedEventRepository(Source& source, foundation::ILoggerFactory& loggerFactory)
    : source_(source),
      ids_(Load(source, GetEventSchedulerLogger<CompletedEventRepository>(loggerFactory),
                "completed event repository")) {}

void CompletedEventRepository::Add(std::int32_t id) {
  // An id that is already in the set causes no write.
  if (ids_.insert(id).second) Save(source_, ids_);
}

void CompletedEventRepository::Remove(std::int32_t id) {
  if (ids_.erase(id) > 0) Save(source_, ids_);
}

}  // namespace liveops::events
