/*
 * Sends requests to one server and logs them with their answers. Send resolves the path against
 * the base address, tells the registered handlers, and leaves redirects and limits to Exchange.
 * Afterwards it tells the handlers again and reduces the answer to a status and a text. Exchange
 * works on its own copy, so handlers see the request as it was built here, before any redirect.
 */
#include "foundation/http/engine_http_connection.h"

#include <algorithm>

#include "base/context.h"
#include "foundation/http/address.h"
#include "foundation/http/exchange.h"
#include "foundation/http/http_connection_extensions.h"
#include "foundation/http/without_tokens.h"
#include "foundation/logger_factory.h"

namespace foundation {

namespace {

// One that is too long, or can't be unpacked, comes with its status and without its content.
bool IsWhole(const engine::WebResponse& answer) { return answer.result != engine::WebResult::DataProcessingError; }

}  // namespace

// Compares addresses and removes one entry: a handler that was registered twice stays once, and an
// unknown one is ignored.
void HttpConnectionHandlers::UnregisterHandler(const IHttpConnectionHandler& handler) {
  const auto found = std::ranges::find(handlers, &handler);
  if (found != handlers.end()) handlers.erase(found);
}

EngineHttpConnection::EngineHttpConnection(const std::string& baseUri, ILoggerFactory* loggerFactory,
                                           std::string signatureKey, std::string authorizationToken,
                                           Headers additionalHeaders)
    : logger_(GetHttpLogger(loggerFactory ? *loggerFactory : LoggerFactory::Default())),
      baseUri_(Address(baseUri).Text()),
      headers_{{"Content-Type", "application/json"}} {
  // The additional headers are appended after these and replace none: a second "Content-Type"
  // would stand beside the first.
  if (!signatureKey.empty()) headers_.emplace_back("Signature", std::move(signatureKey));
  if (!authorizationToken.empty()) headers_.emplace_back("Authorization", "Bearer " + authorizationToken);
  std::ranges::move(additionalHeaders, std::back_inserter(headers_));
}

base::Task<HttpResponse<>> EngineHttpConnection::Send(std::string path, std::string data, HttpMethod method,
                                                      base::CancellationToken cancellationToken) {
  Address address(baseUri_);
  address.Follow(path);
  engine::WebRequest request{.url = address.Text(), .verb = std::string(TextOf(method)), .headers = headers_};
  request.token = std::move(cancellationToken);
  // Has to stay ahead of the next line, which moves the data away.
  LogRequest(path, data, method);
  if (method == HttpMethod::Post || method == HttpMethod::Put) request.body = std::move(data);

  auto& context = base::Context::Current();
  const auto& handlers = context.Get<HttpConnectionHandlers>().handlers;
  // Loops over a copy, so that a handler may register or unregister while it is told. The list is
  // copied anew after the wait: who unregisters meanwhile isn't told of the end, and who registers
  // meanwhile hears of an end without a start.
  for (auto* handler : std::vector(handlers)) handler->RequestStarted(request);
  const double sentAt = context.Frames().realTime;
  const auto answer = co_await Exchange(request);
  const double seconds = context.Frames().realTime - sentAt;
  for (auto* handler : std::vector(handlers)) handler->RequestFinished(request);

  // An answer without its content gets status 0, even if the server said 200, so that nobody takes
  // the missing content for an empty one.
  const HttpResponse<> response{IsWhole(answer) ? std::int32_t(answer.code) : 0, answer.Text()};
  LogResponse(path, response, method, seconds);
  co_return response;
}

void EngineHttpConnection::LogRequest(std::string_view path, std::string_view data, HttpMethod method) const {
  // Without an Info log the line isn't even built.
  auto* log = logger_.Info();
  if (!log) return;
  std::string line = "Request ";
  line.append(TextOf(method)).append(" \"").append(baseUri_).append(path).append("\"\n").append(data).append("\n");
  log->Log(WithoutTokens(line));
}

void EngineHttpConnection::LogResponse(std::string_view path, const HttpResponse<>& response, HttpMethod method,
                                       double seconds) const {
  auto* log = logger_.Info();
  if (!log) return;
  std::string line = "Response ";
  line.append(TextOf(method)).append(" \"").append(baseUri_).append(path).append("\" ");
  line += std::to_string(response.statusCode) + " " + StatusName(response.statusCode);
  // The cast cuts off: 0.2347 seconds are told as 234 ms.
  line += " time: " + std::to_string(std::int64_t(seconds * 1000)) + " ms\n" + response.content;
  log->Log(WithoutTokens(line));
}

}  // namespace foundation
