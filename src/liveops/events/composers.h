// The modules that the app is composed of, where timed events are concerned.
#pragma once
#include <memory>

#include "foundation/data/file_data_source.h"
#include "liveops/events/event_repository.h"
#include "liveops/events/event_scheduler_constants.h"
#include "liveops/events/event_service.h"
#include "liveops/events/onboarding_manager.h"

namespace liveops::events {

// The event composer below is handed this ordell, so this one has to be built first.
struct OrdellComposer {
  OrdellComposer(const foundation::IAppInfoProvider& appInfo, foundation::ILoggerFactory& loggerFactory)
      : ordell(appInfo, loggerFactory) {}
  void Initialize() { ordell.Initialize(); }

  Ordell ordell;
};

// Owns the parts of the timed events and hands them to each other. Members are built in the order
// of their declaration, whatever the initializer list says: data sources, then the repositories
// and the manager that use them, then scheduler, validator and service. Moving a member above one
// it receives would pass on an object that isn't built yet.
struct EventSchedulerComposer {
  EventSchedulerComposer(foundation::ILoggerFactory& loggerFactory, Ordell& ordell,
                         const foundation::IDateTimeProvider& dateTimeProvider,
                         foundation::ITickableService& tickableService)
      : eventRepository(eventsData, loggerFactory),
        onboardingManager(onboardingData, dateTimeProvider),
        completedEventRepository(completedEventsData, loggerFactory),
        eventScheduler(eventRepository, completedEventRepository, onboardingManager, dateTimeProvider, loggerFactory),
        eventValidator(eventRepository, eventScheduler, dateTimeProvider, loggerFactory),
        eventService(std::make_shared<EventService>(ordell, tickableService, dateTimeProvider, eventRepository,
                                                    eventValidator, completedEventRepository, loggerFactory)) {}
  // Runs before any member is destroyed, so the service can still use the repositories while it
  // ends. Releasing the pointer wouldn't be enough, as others may share the service.
  ~EventSchedulerComposer() { eventService->Destroy(); }
  // Nobody waits for the service here: the call may return before its initialization has finished.
  void Initialize() { Detach(eventService->Initialize()); }

  foundation::BackgroundDataSource<Events> eventsData{
      EventSchedulerDataConstants::EventRepositoryDataPath, {}, engine::SafeFrom::PowerFailure};
  // Written at once, once a week: who is killed then must not get the same event again.
  foundation::PersistentDataSource<CompletedEventRepository::Ids> completedEventsData{
      EventSchedulerDataConstants::CompletedEventRepositoryDataPath};
  foundation::BackgroundDataSource<OnboardingData> onboardingData{OnboardingData::Path};
  EventRepository eventRepository;
  OnboardingManager onboardingManager;
  CompletedEventRepository completedEventRepository;
  EventScheduler eventScheduler;
  EventValidator eventValidator;
  std::shared_ptr<EventService> eventService;
};

}  // namespace liveops::events
