#pragma once
#include <optional>

#include "campaigns/requests/on_demand_handlers.h"
#include "campaigns/web/server_access_monitor.h"

namespace campaigns {

// The feed of timed events: the service's own, or the last one that it gave while it can't be reached.
class EventsXDataLoader final : public ClientPart {
 public:
  using Feed = std::optional<EventsCurrentResponse>;

  EventsXDataLoader(const base::Kept& client, EventsCurrentRequestHandler& eventsRequestHandler,
                    const RequestToken& init, const ServerAccessMonitor& serverAccess,
                    IDataCache<EventsCurrentResponse>& cache, ILiveOpsLogger& logger)
      : ClientPart(client),
        eventsRequestHandler_(eventsRequestHandler),
        init_(init),
        serverAccess_(serverAccess),
        cache_(cache),
        logger_(logger) {}

  base::Task<Feed> LoadDataAsync() { return init_.Free() ? LoadFromService() : LoadDuringInit(); }

 private:
  base::Task<Feed> LoadDuringInit() const;
  base::Task<Feed> LoadFromService();
  // Asks once a second until there is an answer, so that the next call finds a fresh feed.
  base::Task<> StartEventsXCacheUpdatingAsync();

  EventsCurrentRequestHandler& eventsRequestHandler_;
  const RequestToken& init_;
  const ServerAccessMonitor& serverAccess_;
  IDataCache<EventsCurrentResponse>& cache_;
  ILiveOpsLogger& logger_;
  bool isUpdatingCache_ = false;
};

}  // namespace campaigns
