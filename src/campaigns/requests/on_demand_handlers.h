#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "campaigns/data_cache.h"
#include "campaigns/requests/request_handler.h"

// What the host asks for. Each call sends one request, when those before it have ended.
namespace campaigns {

// Leaves the catalogue with the user.
class LoadShopRequestHandler final : public RequestHandler {
 public:
  LoadShopRequestHandler(const Services& services, const RequestToken& init, const RequestToken& triggers)
      : RequestHandler(services), init_(init), triggers_(triggers) {}
  base::Task<> InvokeAsync();

 private:
  const RequestToken& init_;
  const RequestToken& triggers_;
};

// Every call ends with one call of the receiver, which gets nothing if there is no piggy bank.
class PiggyBankRequestHandler final : public RequestHandler {
 public:
  using Receiver = std::function<void(std::optional<PiggyBankModel> piggyBank)>;

  PiggyBankRequestHandler(const Services& services, const RequestToken& init, Receiver receiver)
      : RequestHandler(services), init_(init), receiver_(std::move(receiver)) {}
  base::Task<> InvokeAsync();

 private:
  const RequestToken& init_;
  Receiver receiver_;
};

// Gives the feed of timed events and keeps it; without an answer it gives the last one that was kept.
class EventsCurrentRequestHandler final : public RequestHandler {
 public:
  EventsCurrentRequestHandler(const Services& services, const RequestToken& init,
                              IDataCache<EventsCurrentResponse>& cache)
      : RequestHandler(services), init_(init), cache_(cache) {}
  base::Task<std::optional<EventsCurrentResponse>> InvokeAsync();

 private:
  const RequestToken& init_;
  IDataCache<EventsCurrentResponse>& cache_;
};

// Gives the events with what was in the chests.
class OpenChestsRequestHandler final : public RequestHandler {
 public:
  using RequestHandler::RequestHandler;
  base::Task<std::optional<EventsCurrentResponse>> InvokeAsync(std::vector<ChestRequestModel> chests);
};

}  // namespace campaigns
