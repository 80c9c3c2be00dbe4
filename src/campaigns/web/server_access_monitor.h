#pragma once
#include <utility>

#include "base/event.h"
#include "base/kept.h"
#include "base/task.h"
#include "campaigns/web/http_client.h"

namespace campaigns {

// Knows whether the service answers as it should.
class ServerAccessMonitor {
 public:
  ServerAccessMonitor(base::Kept& owner, IHttpClient& client) : first_(owner) {
    subscription_ = client.serverAccessed.Subscribe([this](bool isAccessed) {
      first_.Set(isAccessed);
      std::exchange(next_, {}).Set(isAccessed);
    });
  }

  // To the next request that ends.
  base::Task<bool> CheckServerAccessAsync() const { return next_.Get(); }
  // To the first one since the start.
  base::Task<bool> CheckPreviousServerAccessAsync() const { return first_.Get(); }

 private:
  base::Completion<bool> first_;
  base::Completion<bool> next_;
  base::Subscription subscription_;
};

}  // namespace campaigns
