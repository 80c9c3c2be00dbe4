/*
 * Changes the states of events and decides when they are due to change. EventScheduler adds flags
 * to an event's state, writes the event back or removes it, and answers false if the event is
 * unknown or already has the flag. EventValidator picks events from the repository by clock, data
 * or the server's list, and mostly acts through the scheduler, so that subscribers hear of it.
 * Both walk lists returned by FindAll, which are separate from the stored one, so events can be
 * removed on the way.
 */
#include "liveops/events/event_scheduler.h"

#include <boost/algorithm/string/join.hpp>
#include <set>

#include "liveops/events/event_scheduler_constants.h"

namespace liveops::events {

EventScheduler::EventScheduler(IEventRepository& repository, ICompletedEventRepository& completedEvents,
                               IOnboardingManager& onboardingManager,
                               const foundation::IDateTimeProvider& dateTimeProvider,
                               foundation::ILoggerFactory& loggerFactory)
    : repository_(repository),
      completedEvents_(completedEvents),
      onboardingManager_(onboardingManager),
      dateTimeProvider_(dateTimeProvider),
      logger_(GetEventSchedulerLogger<EventScheduler>(loggerFactory)) {
  // The program may have been killed after it stored that an event is completed, and before it removed it.
  const auto isCompleted = [&](const Event& event) { return completedEvents.IsCompleted(event.Id()); };
  // Goes straight to the repository, so EventRemoved isn't fired for these.
  for (const auto& event : repository.FindAll(isCompleted)) repository.Remove(*event);
}

bool EventScheduler::StartEvent(std::int32_t id) {
  return Reach(EventState::Started, id, "started. Skipping starting.", eventStarted_);
}

bool EventScheduler::EndEvent(std::int32_t id) {
  return Reach(EventState::Ended, id, "ended. Skipping ending.", eventEnded_);
}

bool EventScheduler::Reach(EventState state, std::int32_t id, const char* whatIsSkipped,
                           const base::Event<std::int32_t>& reached) {
  const auto event = FindWithout(state, id, whatIsSkipped);
  if (!event) return false;
  // Flags add up: a started event that ends is both Started and Ended. The event is written back
  // before subscribers are called, so they already find the new state in the repository.
  event->SetState(event->state | state);
  repository_.Update(event);
  reached(id);
  return true;
}

bool EventScheduler::JoinEvent(std::int32_t id) {
  const auto event = FindWithout(EventState::Joined, id, "joined. Skipping joining.");
  if (!event) return false;
  event->SetState(event->state | EventState::Joined);
  // With a duration of 24 hours, an onboarding event joined at 15:00 ends at 15:00 the next day,
  // whatever end its model had before.
  if (event->HasOnboarding())
    event->eventModel->endAt = dateTimeProvider_.UtcNow() + event->eventModel->duration;
  else
    onboardingManager_.SetState(event->Type(), OnboardingState::OnboardingCompleted);
  repository_.Update(event);
  return true;
}

bool EventScheduler::CompleteEvent(std::int32_t id) {
  const auto event = FindWithout(EventState::Completed, id, "completed. Skipping completion.");
  if (!event) return false;
  if (!event->Is(EventState::Started) || !event->Is(EventState::Joined)) {
    LogSkipping(id, "not started. Skipping completion.");
    return false;
  }
  event->SetState(event->state | EventState::Completed);
  // The id is stored before the event is removed. If the program stops between the two, the
  // constructor finds the event by this id and removes it; the other way round, the completion
  // would be lost.
  completedEvents_.Add(id);
  RemoveEvent(id);
  eventCompleted_(id);
  // The local pointer keeps the event alive, though the repository has let go of it.
  if (event->HasOnboarding()) onboardingManager_.SetState(event->Type(), OnboardingState::OnboardingCompleted);
  return true;
}

bool EventScheduler::RemoveEvent(std::int32_t id) {
  const auto event = repository_.Get(id);
  if (!event) return false;
  // The event leaves the repository next, so this flag is for those who still hold a pointer to
  // it: IsEventAlive then tells them false.
  event->SetState(event->state | EventState::Killed);
  repository_.Remove(*event);
  eventRemoved_(id);
  return true;
}

std::shared_ptr<Event> EventScheduler::FindWithout(EventState state, std::int32_t id, const char* whatIsSkipped) const {
  const auto event = repository_.Get(id);
  // An unknown id also gives null, but without a line in the log.
  if (!event || !event->Is(state)) return event;
  LogSkipping(id, std::string("already ") + whatIsSkipped);
  return nullptr;
}

void EventScheduler::LogSkipping(std::int32_t id, const std::string& reason) const {
  if (auto* log = logger_.Verbose()) log->Log("Event with id " + std::to_string(id) + " has " + reason);
}

EventValidator::EventValidator(IEventRepository& repository, IEventScheduler& scheduler,
                               const foundation::IDateTimeProvider& dateTimeProvider,
                               foundation::ILoggerFactory& loggerFactory)
    : repository_(repository),
      scheduler_(scheduler),
      dateTimeProvider_(dateTimeProvider),
      logger_(GetEventSchedulerLogger<EventValidator>(loggerFactory)) {}

void EventValidator::ValidateTimeBoundaries() {
  // Without a model there is no time to look at; the check of the data removes such an event.
  const auto isRunning = [](const Event& event) {
    return event.eventModel && !event.Is(EventState::Ended) && !event.Is(EventState::Completed);
  };
  for (const auto& event : repository_.FindAll(isRunning)) {
    const auto now = dateTimeProvider_.UtcNow();
    // The end is checked first, so an event first seen after its end is never started. With a
    // start at 10:00 and an end at 12:00, an Unknown event is started at 10:30 but ended at 12:30.
    // At exactly 12:00 it isn't ended yet, and an event without an end is never ended here.
    if (const auto end = event->EndAt(); end && now > *end)
      scheduler_.EndEvent(event->Id());
    else if (event->state == EventState::Unknown && now > event->StartAt())
      scheduler_.StartEvent(event->Id());
  }
}

void EventValidator::ValidateEventsData() {
  // Only events that nothing has happened to yet are checked; one that has started or been joined
  // stays, even if its data is bad.
  for (const auto& event : repository_.FindAll([](const Event& each) { return each.state == EventState::Unknown; })) {
    std::string problem;
    if (!event->eventModel) {
      problem = "Found event without model. Removing event.";
    } else {
      auto result = foundation::Validate(*event);
      result.AddErrors(event->ValidateSchemas().Errors());
      result.AddErrors(event->ValidateOnboardingSchema().Errors());
      if (!result.IsError()) continue;
      problem = "Found invalid event. Removing event. Error: " + boost::join(result.Errors(), "\n  ");
    }
    if (auto* log = logger_.Error()) log->Log(problem);
    // Removed without the scheduler: no Killed flag and no EventRemoved.
    repository_.Remove(*event);
  }
}

void EventValidator::ValidateEarlyEvents() {
  const auto now = dateTimeProvider_.UtcNow();
  Remove(repository_.FindAll([now](const Event& event) {
    const bool startedEarly = event.Is(EventState::Started) && now < event.StartAt();
    // EndAt may be empty, and a time is never less than an empty optional, so an event without an
    // end can't have ended early.
    const bool endedEarly = event.Is(EventState::Ended) && now < event.EndAt();
    return !event.Is(EventState::Joined) && (startedEarly || endedEarly);
  }));
}

void EventValidator::ValidateStaleEvents(const std::vector<EventModel>& serverEvents) {
  std::set<std::int32_t> announced;
  for (const auto& event : serverEvents) announced.insert(event.eventId);
  Remove(repository_.FindAll([&](const Event& event) {
    // These compare the whole state, not single flags: an event that is Started and Joined, or
    // Started and Ended, matches neither and stays. An empty server list removes every event that
    // does match.
    return (event.state == EventState::Unknown || event.state == EventState::Started) &&
           !announced.contains(event.Id());
  }));
}

void EventValidator::ValidateUnjoinedEvents() {
  Remove(repository_.FindAll([](const Event& event) {
    return event.Is(EventState::Started) && event.Is(EventState::Ended) && !event.Is(EventState::Joined);
  }));
}

void EventValidator::Remove(const Events& events) {
  for (const auto& event : events) scheduler_.RemoveEvent(event->Id());
}

}  // namespace liveops::events
