/*
 * Fetches the events feed in one of two ways. While init's token is busy, the feed comes from the
 * cache, at once if the server is known to be out of reach, otherwise after init has finished.
 * With a free token the service is asked directly, and if it can't be reached, a detached loop
 * goes on asking.
 */
#include "campaigns/loaders/events_x_data_loader.h"

#include "base/busy.h"
#include "base/waits.h"

namespace campaigns {

// The answer to init brings the events, too.
base::Task<EventsXDataLoader::Feed> EventsXDataLoader::LoadDuringInit() const {
  logger_.Log("[QLXLiveOps][Events] Token is busy.");
  const bool isAccessed = co_await serverAccess_.CheckPreviousServerAccessAsync();
  if (!isAccessed) {
    logger_.Log("[QLXLiveOps][Events] Server is not accessed.");
    // Without a cached feed there is nothing to give yet, so the call falls through and waits for
    // init as well.
    if (auto cached = cache_.LoadData()) {
      logger_.Log("[QLXLiveOps][Events] Return cached data.");
      co_return cached;
    }
  }
  logger_.Log("[QLXLiveOps][Events] Waiting for init request token.");
  co_await init_.Task();
  logger_.Log("[QLXLiveOps][Events] Return cached data.");
  co_return cache_.LoadData();
}

base::Task<EventsXDataLoader::Feed> EventsXDataLoader::LoadFromService() {
  const auto access = serverAccess_.CheckServerAccessAsync();
  auto feed = co_await eventsRequestHandler_.InvokeAsync();
  // The client may have ended during the wait; the feed is a local and can still be returned
  // without touching members.
  if (!IsAlive()) co_return feed;
  const bool isAccessed = co_await access;
  if (!isAccessed) {
    logger_.Log("[QLXLiveOps][Events] Server is not accessed.");
    // Detached, so the caller gets its feed now and doesn't wait for the server to return.
    Detach(StartEventsXCacheUpdatingAsync());
  }
  co_return feed;
}

base::Task<> EventsXDataLoader::StartEventsXCacheUpdatingAsync() {
  // Several loads can fail in a row; the flag keeps them from running a loop each.
  if (isUpdatingCache_) {
    base::Context::Current().Log().Log("[QLXLiveOps][Events] eventsXCacheUpdating is already started.");
    co_return;
  }
  logger_.Log("[QLXLiveOps][Events] Start eventsXCacheUpdating.");
  const base::Busy busy(isUpdatingCache_);
  for (bool isAccessed = false; !isAccessed;) {
    co_await base::DelayRealtime(1);
    if (!IsAlive()) co_return;
    const auto access = serverAccess_.CheckServerAccessAsync();
    // The feed is dropped here; only the access check decides when to stop. Answers of false,
    // false, true make three requests, each after a second's delay.
    co_await eventsRequestHandler_.InvokeAsync();
    if (!IsAlive()) co_return;
    isAccessed = co_await access;
  }
  logger_.Log("[QLXLiveOps][Events] Stop eventsXCacheUpdating.");
}

}  // namespace campaigns
