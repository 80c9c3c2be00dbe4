#pragma once
#include <functional>

#include "campaigns/requests/request_handler.h"

namespace campaigns {

// Announces the player, again and again until the service has answered. All others wait for that.
class InitRequestHandler final : public RequestHandler {
 public:
  using Receiver = std::function<void(const InitResponse& response, const LiveOpsRequest& request)>;

  InitRequestHandler(const Services& services, Receiver receiver)
      : RequestHandler(services), receiver_(std::move(receiver)) {}
  base::Task<> InvokeAsync();

 private:
  base::Task<bool> Try() const;

  Receiver receiver_;
};

}  // namespace campaigns
