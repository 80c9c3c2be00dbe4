#include "campaigns/requests/trigger_request_handler.h"

#include <algorithm>

#include "base/waits.h"
#include "campaigns/triggers/triggers.h"

namespace campaigns {

base::Task<> TriggerRequestHandler::InvokeAsync() {
  if (!token_.Free()) co_return;  // what has been added since goes along
  const RequestToken::Busy busy(token_);
  co_await init_.Task();
  do {
    const bool isWelcome = co_await SendTriggersAsync();
    if (!isWelcome) co_await base::DelayRealtime(1);
    if (!IsAlive()) co_return;
  } while (!services_.user.TriggerQueue().empty());
}

base::Task<bool> TriggerRequestHandler::SendTriggersAsync() {
  auto& user = services_.user;
  auto request = services_.requests.Build();
  request.triggers.emplace(user.TriggerQueue().begin(), user.TriggerQueue().end());
  auto response = co_await Post<LiveOpsCampaignsResponse>("/api/v1/campaigns", request);
  if (!response.IsSuccessful()) co_return false;
  user.ClearSentAttributes(request.attributes);
  user.ReleaseSentTriggers(request.triggers->size());
  co_await base::NextFrame();  // their senders go on before anything comes of the answer
  if (!IsAlive()) co_return false;

  // What is received is told, and a service that sends more for it would be asked without end.
  const bool isOnlyThanks = !request.triggers->empty() && std::ranges::all_of(*request.triggers, IsCreativesReceived);
  const bool goesOn = isOnlyThanks && !response.data->creatives.empty();
  receiver_(std::move(*response.data));
  co_return !goesOn;
}

}  // namespace campaigns
