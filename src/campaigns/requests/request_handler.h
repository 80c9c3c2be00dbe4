#pragma once
#include <string>
#include <utility>

#include "campaigns/client_part.h"
#include "campaigns/logger.h"
#include "campaigns/requests/request_builder.h"
#include "campaigns/requests/request_token.h"
#include "campaigns/user/live_ops_user.h"
#include "campaigns/web/http_client.h"

namespace campaigns {

// One kind of request: when it is sent, who waits for it, and what becomes of the answer.
class RequestHandler : public ClientPart {
 public:
  struct Services {
    const base::Kept& client;  // whose requests these are
    IHttpClient& http;
    const LiveOpsRequestBuilder& requests;
    LiveOpsUser& user;
    ILiveOpsLogger& logger;
  };

  explicit RequestHandler(const Services& services) : ClientPart(services.client), services_(services) {}

  const RequestToken& Token() const { return token_; }

 protected:
  ~RequestHandler() = default;

  // After the client's end nothing is asked, and an answer that still comes is none.
  template <class TAnswer, class TRequest>
  base::Task<ResponseMessage<TAnswer>> Post(std::string path, TRequest request) const {
    if (!IsAlive()) co_return ResponseMessage<TAnswer>();
    auto response =
        co_await services_.http.SendAsync<TAnswer>(std::move(path), IHttpClient::HttpMethod::Post, std::move(request));
    if (!IsAlive()) response.data.reset();
    co_return response;
  }

  Services services_;
  RequestToken token_;
};

}  // namespace campaigns
