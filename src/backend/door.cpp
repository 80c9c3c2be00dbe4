#include "backend/door.h"

#include <algorithm>
#include <ctime>
#include <limits>

#include "base/waits.h"

namespace backend {

namespace {

constexpr std::string_view domain = "velmor.invalid";

// "cdn.velmor.invalid/events/week.json" of "https://cdn.velmor.invalid/events/week.json"; empty for all other hosts.
std::string_view AddressWithin(std::string_view url) {
  const auto scheme = url.find("://");
  if (scheme == url.npos || !url.starts_with("http")) return {};
  const auto address = url.substr(scheme + 3);
  const auto host = address.substr(0, address.find_first_of("/?#"));
  const bool isOurs = host == domain || (host.ends_with(domain) && host[host.size() - domain.size() - 1] == '.');
  return isOurs ? address : std::string_view();
}

engine::WebResponse AsOfWeb(Response response) {
  using Result = engine::WebResult;
  if (response.status == 0) return {Result::ConnectionError, 0, "The server gave no answer"};
  if (response.status < 400) return {Result::Success, response.status, {}, std::move(response.body)};
  return {Result::ProtocolError, response.status, "The server answered " + std::to_string(response.status),
          std::move(response.body)};
}

}  // namespace

std::string HttpDate(base::DateTime date) {
  const std::time_t seconds = date.UnixSeconds();
  std::tm parts{};
  gmtime_r(&seconds, &parts);
  char text[32];
  return {text, std::strftime(text, sizeof text, "%a, %d %b %Y %H:%M:%S GMT", &parts)};
}

Door::Door(engine::IWeb& web, std::shared_ptr<Server> server, Dates gamesDate, std::string address)
    : web_(web), server_(std::move(server)), gamesDate_(std::move(gamesDate)), address_(std::move(address)) {
  while (address_.ends_with('/')) address_.pop_back();
}

engine::WebCall Door::Send(engine::WebRequest request) {
  const std::string address(AddressWithin(request.url));
  if (address.empty()) return web_.Send(std::move(request));
  if (address_.empty()) {
    auto progress = std::make_shared<float>(0.0f);
    auto answer = Ask({request.verb, address, request.body, request.headers, gamesDate_()});
    return {Deliver(std::move(request), std::move(answer), progress), progress};
  }
  const auto path = std::min(address.find_first_of("/?#"), address.size());
  request.url = address_ + address.substr(path);
  request.headers.emplace_back("Host", address.substr(0, path));
  request.headers.emplace_back("Date", HttpDate(gamesDate_()));
  return web_.Send(std::move(request));
}

// Documents are there at once, for the start waits for some. Files take their time: a picture has to be drawn.
base::Task<Response> Door::Ask(Request request) const {
  if (request.verb != "GET") return base::Task<Response>::FromResult(server_->Answer(request));
  return base::RunOnWorker([server = server_, request = std::move(request)] { return server->Answer(request); });
}

base::Task<engine::WebResponse> Door::Deliver(engine::WebRequest request, base::Task<Response> answer,
                                              std::shared_ptr<float> progress) {
  const auto& frames = base::Context::Current().Frames();
  const double latest =
      request.timeout > 0 ? frames.unscaledTime + request.timeout : std::numeric_limits<double>::max();
  auto response = co_await std::move(answer);
  const double arrival = frames.realTime + response.seconds;
  co_await base::WaitUntil([&, sentIn = frames.frame] {
    return frames.frame > sentIn &&
           (request.token.IsCancelled() || frames.realTime >= arrival || frames.unscaledTime >= latest);
  });
  if (request.token.IsCancelled()) throw engine::Cancelled();
  if (frames.realTime < arrival) response = {0};
  *progress = response.status ? 1 : 0;
  co_return AsOfWeb(std::move(response));
}

}  // namespace backend
