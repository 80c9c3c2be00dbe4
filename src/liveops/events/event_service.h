#pragma once
#include "base/kept.h"
#include "foundation/i_action_result.h"
#include "foundation/i_date_time_provider.h"
#include "foundation/i_lifecycle_events.h"
#include "liveops/events/event_scheduler.h"
#include "liveops/events/ordell.h"

namespace liveops::events {

// From its first moment on it starts and ends events each second, whatever the server says. In an app that stays open
// it asks the server again on each new day (UTC): a race is made for those who join it on that day.
class EventService final : public base::Kept, public IEventService {
 public:
  EventService(Ordell& ordell, foundation::ITickableService& tickableService,
               const foundation::IDateTimeProvider& dateTimeProvider, IEventRepository& repository,
               EventValidator& validator, ICompletedEventRepository& completedEvents,
               foundation::ILoggerFactory& loggerFactory);

  base::Event<>& Initialized() override { return initialized_; }
  base::Task<> Initialize() override;
  // Asks the server anew.
  base::Task<> Reinitialize();
  base::Task<foundation::ActionResult<EventModel>> LoadEventModelFromCdn(std::string cdnLink) const;

 private:
  void OnSecondElapsed();
  base::Task<LoadEventsResponse> AskForEvents();
  base::Task<std::vector<EventModel>> LoadOnboardingEvents(std::vector<OnboardingEventModel> onboardingEvents) const;
  void Store(const std::vector<EventModel>& serverEvents);

  Ordell& ordell_;
  const foundation::IDateTimeProvider& dateTimeProvider_;
  IEventRepository& repository_;
  EventValidator& validator_;
  ICompletedEventRepository& completedEvents_;
  foundation::ILogger& logger_;
  base::Event<> initialized_;
  bool isAsking_ = false;
  std::optional<base::DateTime> lastAskedOn_;
  base::Subscription secondElapsed_;
};

}  // namespace liveops::events
