#pragma once
#include <string>
#include <utility>

#include "base/kept.h"
#include "campaigns/logger.h"
#include "campaigns/requests/request_builder.h"
#include "campaigns/requests/request_token.h"
#include "campaigns/user/live_ops_user.h"
#include "campaigns/web/http_client.h"

namespace campaigns {

// One kind of request: when it is sent, who waits for it, and what becomes of the answer.
class RequestHandler {
 public:
  struct Services {
    const base::Kept& client;  // whose requests these are
    IHttpClient& http;
    const LiveOpsRequestBuilder& requests;
    LiveOpsUser& user;
    ILiveOpsLogger& logger;
  };

  explicit RequestHandler(const Services& services) : services_(services) {}
  RequestHandler(const RequestHandler&) = delete;
  RequestHandler& operator=(const RequestHandler&) = delete;

  const RequestToken& Token() const { return token_; }
  // A request under way keeps the memory of the whole client, which may have ended meanwhile.
  std::shared_ptr<const base::Kept> KeepAlive() const { return services_.client.KeepAlive(); }
  bool IsAlive() const { return services_.client.IsAlive(); }

 protected:
  ~RequestHandler() = default;

  // An answer that comes after the client's end is none.
  template <class TAnswer, class TRequest>
  base::Task<ResponseMessage<TAnswer>> Post(std::string path, TRequest request) const {
    auto response = co_await services_.http.SendAsync<TAnswer>(std::move(path), IHttpClient::HttpMethod::Post,
                                                               std::move(request));
    if (!IsAlive()) response.data.reset();
    co_return response;
  }

  Services services_;
  RequestToken token_;
};

}  // namespace campaigns
