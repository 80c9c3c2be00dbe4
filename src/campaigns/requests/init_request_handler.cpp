/*
 * Sends the announcement in a loop until one attempt succeeds or the client ends, holding the
 * token throughout so that other handlers can wait on it.
 */
#include "campaigns/requests/init_request_handler.h"

#include "base/waits.h"

namespace campaigns {

base::Task<> InitRequestHandler::InvokeAsync() {
  constexpr double initialRetryDelay = 5;  // seconds
  if (!token_.Free()) co_return;
  const RequestToken::Busy busy(token_);
  services_.logger.Log("[QLXLiveOps] Init \"" + services_.http.Url() + "\"");
  // The pause grows by five seconds with each failure: 5, 10, 15 and so on.
  for (int retryCount = 1; !co_await Try(); ++retryCount) {
    co_await base::DelayRealtime(retryCount * initialRetryDelay);
    if (!IsAlive()) co_return;
  }
}

// An answer that nobody can take counts as none: it may be another one next time.
base::Task<bool> InitRequestHandler::Try() const {
  try {
    const auto request = services_.requests.Build();
    const auto response = co_await Post<InitResponse>("/api/v2/init", request);
    // The receiver runs inside the try block, so an exception from it also leads to another
    // attempt.
    if (response.IsSuccessful()) receiver_(*response.data, request);
    co_return response.IsSuccessful();
  } catch (...) {
    base::Context::Current().Log().Exception(std::current_exception(), "Announcing the player to the live-ops service");
  }
  co_return false;
}

}  // namespace campaigns
