#pragma once
#include <cstddef>
#include <functional>

#include "campaigns/requests/request_handler.h"

namespace campaigns {

// Sends the triggers that wait, until none is left. The service answers with campaigns.
class TriggerRequestHandler final : public RequestHandler {
 public:
  using Receiver = std::function<void(LiveOpsCampaignsResponse response)>;

  TriggerRequestHandler(const Services& services, const RequestToken& init, Receiver receiver)
      : RequestHandler(services), init_(init), receiver_(std::move(receiver)) {}
  base::Task<> InvokeAsync();

 private:
  // False if there should be a pause before the next ones.
  base::Task<bool> SendTriggersAsync();

  const RequestToken& init_;
  Receiver receiver_;
};

}  // namespace campaigns
