#pragma once
#include "foundation/i_date_time_provider.h"
#include "foundation/i_logger.h"
#include "liveops/i_event_scheduler.h"
#include "liveops/i_onboarding_manager.h"

namespace liveops::events {

class EventScheduler final : public IEventScheduler {
 public:
  EventScheduler(IEventRepository& repository, ICompletedEventRepository& completedEvents,
                 IOnboardingManager& onboardingManager, const foundation::IDateTimeProvider& dateTimeProvider,
                 foundation::ILoggerFactory& loggerFactory);

  base::Event<std::int32_t>& EventStarted() override { return eventStarted_; }
  base::Event<std::int32_t>& EventEnded() override { return eventEnded_; }
  base::Event<std::int32_t>& EventRemoved() override { return eventRemoved_; }
  base::Event<std::int32_t>& EventCompleted() { return eventCompleted_; }

  bool StartEvent(std::int32_t id) override;
  // An onboarding event lasts from now on, and any other ends the introduction of its type.
  bool JoinEvent(std::int32_t id) override;
  bool CompleteEvent(std::int32_t id) override;
  bool EndEvent(std::int32_t id) override;
  bool RemoveEvent(std::int32_t id) override;
  bool KillEvent(std::int32_t id) { return RemoveEvent(id); }
  Events FindAll(const std::function<bool(const Event&)>& isWanted) const { return repository_.FindAll(isWanted); }

 private:
  bool Reach(EventState state, std::int32_t id, const char* whatIsSkipped, const base::Event<std::int32_t>& reached);
  // Null, and a line in the log, if the event has this state already.
  std::shared_ptr<Event> FindWithout(EventState state, std::int32_t id, const char* whatIsSkipped) const;
  void LogSkipping(std::int32_t id, const std::string& reason) const;

  IEventRepository& repository_;
  ICompletedEventRepository& completedEvents_;
  IOnboardingManager& onboardingManager_;
  const foundation::IDateTimeProvider& dateTimeProvider_;
  foundation::ILogger& logger_;
  base::Event<std::int32_t> eventStarted_;
  base::Event<std::int32_t> eventEnded_;
  base::Event<std::int32_t> eventRemoved_;
  base::Event<std::int32_t> eventCompleted_;
};

// The rules by which events start, end and go.
class EventValidator final {
 public:
  EventValidator(IEventRepository& repository, IEventScheduler& scheduler,
                 const foundation::IDateTimeProvider& dateTimeProvider, foundation::ILoggerFactory& loggerFactory);

  // Starts and ends what is due.
  void ValidateTimeBoundaries();
  // Removes events that can't be right, before they start.
  void ValidateEventsData();
  // Removes what a clock that was ahead has started or ended too early, unless the player has joined it: what the
  // server announces then begins anew.
  void ValidateEarlyEvents();
  // Removes what the server doesn't announce any more, unless the player has joined it.
  void ValidateStaleEvents(const std::vector<EventModel>& serverEvents);
  // Removes what the player has missed.
  void ValidateUnjoinedEvents();
  static bool IsEventAlive(const Event& event) { return !event.Is(EventState::Killed); }

 private:
  void Remove(const Events& events);

  IEventRepository& repository_;
  IEventScheduler& scheduler_;
  const foundation::IDateTimeProvider& dateTimeProvider_;
  foundation::ILogger& logger_;
};

}  // namespace liveops::events
