/*
 * Carries one request over HTTP and gives back the status of its answer. Send builds the address,
 * logs the request, awaits the exchange, logs the answer and lets the caller's function read the
 * body on a worker. A body that can't be read is logged and leaves the status as it was.
 */
#include "campaigns/web/engine_http_client.h"

#include "base/json.h"
#include "base/number_format.h"
#include "base/waits.h"
#include "foundation/data/json_serializer.h"
#include "foundation/http/exchange.h"
#include "foundation/http/http_connection_extensions.h"
#include "foundation/http/without_tokens.h"

namespace campaigns {

namespace {

// Strips the slashes at both ends of the url but adds none, so the path brings its own:
// "//host/api/" and "/v1" give "host/api/v1". For a url of nothing but slashes, start is its size
// and only the path remains.
std::string Join(std::string_view url, std::string_view path) {
  const auto start = std::min(url.find_first_not_of('/'), url.size());
  return std::string(url.substr(start, url.find_last_not_of('/') + 1 - start)).append(path);
}

// Of a refusal nobody needs to know more than that the service itself has spoken.
base::Problems ReadRefusal(const std::string& body) { return base::ParseJson(body).problems; }

// A ProtocolError counts as whole, since the service did answer, if with an error status.
bool IsWhole(const engine::WebResponse& answer) {
  return answer.result == engine::WebResult::Success || answer.result == engine::WebResult::ProtocolError;
}

}  // namespace

base::Task<std::int32_t> EngineHttpClient::Send(std::string path, HttpMethod method, std::string json,
                                                ReadData readData) {
  // Although 0 is below 300, the response isn't successful, because no data was read.
  if (url_.empty()) co_return 0;
  engine::WebRequest request{.url = Join(url_, path), .verb = std::string(foundation::TextOf(method))};
  auto what = request.verb + " \"" + request.url + "\"";
  // Has to come before json is moved into the body.
  Log({"Request ", what, "\n", json, "\n"});
  if (method == HttpMethod::Post || method == HttpMethod::Put) {
    request.headers = {{"Content-Type", "application/json"}};
    request.body = std::move(json);
  }

  auto& context = base::Context::Current();
  const double startTime = context.Frames().realTime;
  const auto answer = co_await foundation::Exchange(std::move(request));
  const auto body = answer.Text();
  what += " " + std::to_string(answer.code) + " isDone: True isError: " + base::BoolText(!IsWhole(answer));
  Log({"Response ", what, " time: ", base::NumberText((context.Frames().realTime - startTime) * 1000), " ms\n", body,
       "\n"});
  if (!IsWhole(answer)) {
    logger_.Log("webRequest failed with error code: " + std::to_string(answer.code));
  } else if (answer.code < 500 && !body.empty()) {
    // A status from 400 to 499 has its body checked only for being JSON, so the caller's data
    // stays empty. From 500 on the body isn't read at all.
    if (answer.code >= 400) readData = ReadRefusal;
    // No frame waits for a long answer to be read.
    const auto problems = co_await base::RunOnWorker([readData, body] { return readData(body); });
    if (!problems.empty()) TellUnreadable(what + "\n" + body + "\n", problems);
  }
  co_return std::int32_t(answer.code);
}

// Tells it in two places: the live-ops logger gets the answer without its tokens, the log of the
// context gets what didn't fit.
void EngineHttpClient::TellUnreadable(const std::string& answer, const base::Problems& problems) const {
  const std::string what = "[QLXLiveOps][Http] Failed to deserialize response ";
  logger_.LogError(what + foundation::WithoutTokens(answer));
  base::Context::Current().Log().Exception(what + foundation::JsonSerializer::Describe(problems));
}

// What the two say holds the tokens of chests and purchases.
void EngineHttpClient::Log(std::initializer_list<std::string_view> parts) const {
  // Bodies can be long, so they are joined and stripped of tokens only if the logger is on.
  if (!logger_.Enabled()) return;
  std::string message;
  for (const auto part : parts) message += part;
  logger_.Log("[QLXLiveOps][Http] " + foundation::WithoutTokens(message));
}

}  // namespace campaigns
