#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/i_web.h"
#include "foundation/i_http_connection.h"
#include "foundation/i_logger.h"

namespace foundation {

// Sees every request before it goes out and, unless it is cancelled, when it is over.
class IHttpConnectionHandler {
 public:
  virtual ~IHttpConnectionHandler() = default;
  virtual void RequestStarted(const engine::WebRequest& request) = 0;
  virtual void RequestFinished(const engine::WebRequest& request) = 0;
};

// One for the whole program, in the context.
struct HttpConnectionHandlers {
  std::vector<IHttpConnectionHandler*> handlers;

  void RegisterHandler(IHttpConnectionHandler& handler) { handlers.push_back(&handler); }
  void UnregisterHandler(const IHttpConnectionHandler& handler);
};

// Speaks JSON to one server.
class EngineHttpConnection final : public IHttpConnection {
 public:
  using Headers = std::vector<std::pair<std::string, std::string>>;

  // An empty key or token is not sent.
  explicit EngineHttpConnection(const std::string& baseUri, ILoggerFactory* loggerFactory = nullptr,
                                std::string signatureKey = {}, std::string authorizationToken = {},
                                Headers additionalHeaders = {});

  base::Task<HttpResponse<>> Send(std::string path, std::string data, HttpMethod method,
                                  base::CancellationToken cancellationToken = {}) override;

 private:
  void LogRequest(std::string_view path, std::string_view data, HttpMethod method) const;
  void LogResponse(std::string_view path, const HttpResponse<>& response, HttpMethod method, double seconds) const;

  ILogger& logger_;
  std::string baseUri_;
  Headers headers_;
};

}  // namespace foundation
