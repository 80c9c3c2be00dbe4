/*
 * Sends the host's requests for the shop, the piggy bank, the current events and the opening of
 * chests. Each handler queues for its own token, so calls of one kind run one after the other
 * while different kinds may overlap. All but the chests also wait for the announcement.
 */
#include "campaigns/requests/on_demand_handlers.h"

#include <algorithm>

#include "foundation/http/http_connection_extensions.h"

namespace campaigns {

base::Task<> LoadShopRequestHandler::InvokeAsync() {
  co_await token_.Turn();
  const RequestToken::Busy busy(token_);
  co_await init_.Task();
  // Triggers under way go first, so the catalogue is asked for after the service has heard them.
  co_await triggers_.Task();

  services_.logger.Log("[QLXLiveOps] Load shop");
  auto& user = services_.user;
  const auto request = services_.requests.Build();
  auto response = co_await Post<LiveOpsResponse>("/api/v1/catalog", request);
  user.lastShopRequestWasSuccessful = response.IsSuccessful();
  if (!response.IsSuccessful()) co_return;
  user.SetShop(std::move(response.data->catalog));
  // Post received a copy of the request, so its attributes are still here to be matched with the
  // user's.
  user.ClearSentAttributes(request.attributes);
}

base::Task<> PiggyBankRequestHandler::InvokeAsync() {
  co_await token_.Turn();
  const RequestToken::Busy busy(token_);
  co_await init_.Task();

  auto response = co_await Post<PiggyBankResponse>("/api/v1/piggy_banks/current", services_.requests.Build());
  receiver_(response.IsSuccessful() ? std::move(response.data->piggyBank) : std::nullopt);
}

base::Task<std::optional<EventsCurrentResponse>> EventsCurrentRequestHandler::InvokeAsync() {
  co_await token_.Turn();
  const RequestToken::Busy busy(token_);
  co_await init_.Task();

  auto response = co_await Post<EventsCurrentResponse>("/api/v2/events/current", services_.requests.Build());
  if (!response.IsSuccessful()) co_return cache_.LoadData();
  // Kept before the next line moves the data out.
  cache_.CacheData(response.data);
  co_return std::move(response.data);
}

// Doesn't wait for the announcement, unlike the others here.
base::Task<std::optional<EventsCurrentResponse>> OpenChestsRequestHandler::InvokeAsync(
    std::vector<ChestRequestModel> chests) {
  co_await token_.Turn();
  const RequestToken::Busy busy(token_);

  std::ranges::reverse(chests);  // the service wants the last one first
  OpenChestRequest request{services_.requests.Build(), std::move(chests)};
  auto response = co_await Post<EventsCurrentResponse>("/api/v2/events/open_chests", std::move(request));
  if (!response.IsSuccessful())
    services_.logger.LogError("[QLXLiveOps] OpenChestsRequestHandler failed with http status code " +
                              foundation::StatusName(response.httpStatusCode) + ".");
  co_return response.IsSuccessful() ? std::move(response.data) : std::nullopt;
}

}  // namespace campaigns
