/*
 * Fetches the events the server announces and merges them into the repository, while a tick each
 * second starts and ends the stored ones. Initialize asks until an answer isn't empty, loads the
 * model of each onboarding event from its own link, and passes everything to Store, which adds the
 * events and runs the validator's checks in a fixed order. The service may go away while a
 * coroutine waits, so IsAlive is checked before its state is changed after a wait.
 */
#include "liveops/events/event_service.h"

#include <algorithm>

#include "base/busy.h"
#include "base/context.h"
#include "base/waits.h"
#include "engine/i_web.h"
#include "foundation/data/data_source_overrides.h"
#include "foundation/http/without_tokens.h"
#include "liveops/events/event_scheduler_constants.h"

namespace liveops::events {

namespace {

constexpr double secondsBeforeNextTry = 10;

// Each is a request, or is looked at every second from now on.
template <class T>
std::vector<T> WithoutTooMany(std::optional<std::vector<T>> events) {
  constexpr std::size_t most = 100;
  // A missing list counts as an empty one. Of 150 entries the first 100 stay, and a list of 40 is
  // left as it is.
  if (!events) return {};
  events->resize(std::min(events->size(), most));
  return std::move(*events);
}

// The model of one event, a file that some server has.
class EventHttpDataSource final : public foundation::IAsyncDataSource<EventModel> {
 public:
  using Result = foundation::ActionResult<EventModel>;

  explicit EventHttpDataSource(std::string cdnUrl) : cdnUrl_(std::move(cdnUrl)) {}

  base::Event<const EventModel&>& Updated() override { return updated_; }
  Result Load() override { return result_; }

  base::Task<Result> LoadAsync() override {
    constexpr double longestWait = 30;  // all other events wait for this one
    constexpr std::int64_t mostBytes = 1 << 20;
    auto& web = base::Context::Current().Get<engine::IWeb>();
    const auto response = co_await web.Send({.url = cdnUrl_, .timeout = longestWait, .maxBytes = mostBytes}).response;
    // A failure replaces an earlier good result as well, but only a success is announced through
    // Updated.
    result_ = ResultOf(response);
    if (!result_.IsError()) updated_(result_.result);
    co_return result_;
  }

 private:
  static Result ResultOf(const engine::WebResponse& response) {
    if (response.result != engine::WebResult::Success) return {{}, foundation::ErrorCode::NetworkError};
    try {
      const auto model = foundation::JsonSerializer::FromText<std::optional<EventModel>>(response.Text());
      // Text that parses but holds no model ends in the same error as text that can't be parsed.
      if (model) return {*model};
    } catch (const foundation::JsonError&) {
    }
    return {{}, foundation::ErrorCode::JsonDeserializationError};
  }

  std::string cdnUrl_;
  // Until the first LoadAsync has finished, Load answers with this error.
  Result result_{{}, foundation::ErrorCode::DataSourceEmpty};
  base::Event<const EventModel&> updated_;
};

}  // namespace

EventService::EventService(Ordell& ordell, foundation::ITickableService& tickableService,
                           const foundation::IDateTimeProvider& dateTimeProvider, IEventRepository& repository,
                           EventValidator& validator, ICompletedEventRepository& completedEvents,
                           foundation::ILoggerFactory& loggerFactory)
    : ordell_(ordell),
      dateTimeProvider_(dateTimeProvider),
      repository_(repository),
      validator_(validator),
      completedEvents_(completedEvents),
      logger_(GetEventSchedulerLogger<EventService>(loggerFactory)),
      secondElapsed_(tickableService.SecondElapsed().Subscribe([this] {
        if (IsAlive()) OnSecondElapsed();
      })) {}

void EventService::OnSecondElapsed() {
  validator_.ValidateTimeBoundaries();
  // False until the first request was made, so the tick never asks before Initialize has. Any
  // other date counts as new, also an earlier one after the clock was set back.
  const bool isNewDay = lastAskedOn_ && *lastAskedOn_ != dateTimeProvider_.UtcNow().Date();
  // Reinitialize waits for the init answer before AskForEvents notes the new date. Without
  // isAsking_, each second of that wait would start another round.
  if (isNewDay && !isAsking_) Detach(Reinitialize());
}

base::Task<> EventService::Initialize() {
  const base::Busy busy(isAsking_);
  auto answer = co_await AskForEvents();
  // There is no limit to the tries; the loop ends with an answer that isn't empty or with the
  // service.
  while (answer.IsEmpty()) {
    co_await base::DelayRealtime(secondsBeforeNextTry);
    if (!IsAlive()) co_return;
    answer = co_await AskForEvents();
  }
  auto serverEvents = WithoutTooMany(std::move(answer.events));
  for (auto& event : co_await LoadOnboardingEvents(WithoutTooMany(std::move(answer.onboardingEvents))))
    serverEvents.push_back(std::move(event));
  if (IsAlive()) Store(serverEvents);
}

base::Task<> EventService::Reinitialize() {
  const base::Busy busy(isAsking_);
  // AskForEvents looks at this source first, so it has to be loaded anew, or the old answer would
  // be used again.
  co_await ordell_.InitDataSource().LoadAsync();
  if (IsAlive()) co_await Initialize();
}

// The answer that came at the start is good enough, if it has come and says anything.
base::Task<LoadEventsResponse> EventService::AskForEvents() {
  // Noted when asking, not when the answer comes: if the request goes out at 23:59:58 and is
  // answered after midnight, the next tick sees a new day and asks again.
  lastAskedOn_ = dateTimeProvider_.UtcNow().Date();
  const auto first = ordell_.InitDataSource().Load();
  if (!first.IsError() && !first.result.IsEmpty()) co_return first.result;
  co_return (co_await ordell_.EventsDataSource().LoadAsync()).result;
}

// All at the same time. What can't be loaded is left out, unless it came before: then it stays as it is.
base::Task<std::vector<EventModel>> EventService::LoadOnboardingEvents(
    std::vector<OnboardingEventModel> onboardingEvents) const {
  std::vector<base::Task<foundation::ActionResult<EventModel>>> requests;
  // The requests are awaited below in the order of the list, so the models keep that order
  // whichever answer comes first.
  for (const auto& event : onboardingEvents) requests.push_back(LoadEventModelFromCdn(event.configurationCdn));
  std::vector<EventModel> models;
  for (std::size_t i = 0; i < requests.size(); ++i) {
    const auto loaded = co_await requests[i];
    if (!IsAlive()) break;
    if (!loaded.IsError()) {
      models.push_back(loaded.result);
      continue;
    }
    // The models that stay must be in the returned list: Store takes it for what the server
    // announces, and ValidateStaleEvents would remove a stored event that is missing from it.
    const auto staysAsItIs = [&](const Event& event) {
      return event.HasOnboarding() && event.Type() == onboardingEvents[i].typeKey;
    };
    // Before all that was loaded, which may be a newer model of one of them.
    for (const auto& event : repository_.FindAll(staysAsItIs)) models.insert(models.begin(), *event->eventModel);
  }
  co_return models;
}

base::Task<foundation::ActionResult<EventModel>> EventService::LoadEventModelFromCdn(std::string cdnLink) const {
  // The link is copied, not moved, because the log line below still needs it.
  foundation::OverridableDataSourceDecorator<EventModel> source(std::make_shared<EventHttpDataSource>(cdnLink));
  const auto loaded = co_await source.LoadAsync();
  if (auto* log = logger_.Error(); log && loaded.IsError())
    log->Log("Failed to load event from CDN: " + foundation::WithoutTokens(cdnLink) +
             ". Error code: " + std::to_string(loaded.errorCode) + ".");
  co_return loaded;
}

void EventService::Store(const std::vector<EventModel>& serverEvents) {
  // Comes before the adding: an event started too early is gone by then, and Add stores it afresh.
  // Otherwise Update would pass the old state on to the new model.
  validator_.ValidateEarlyEvents();
  // A completed event is no longer in the repository, so without this check it would come back as
  // new for as long as the server announces it.
  for (const auto& model : serverEvents)
    if (!completedEvents_.IsCompleted(model.eventId)) repository_.Add(std::make_shared<Event>(model));
  validator_.ValidateEventsData();
  initialized_();
  // Before the time check, so that an event the server has dropped isn't started just to be
  // removed.
  validator_.ValidateStaleEvents(serverEvents);
  validator_.ValidateTimeBoundaries();
  // After the time check, so that an unjoined event which has just ended goes in the same pass.
  validator_.ValidateUnjoinedEvents();
  if (auto* log = logger_.Verbose())
    log->Log("Initialized event scheduler with " + std::to_string(repository_.All().size()) + " events.");
}

}  // namespace liveops::events
