/*
 * Decides for each web request whether it goes to the real web, to the server inside the program
 * or to a server at address_. Send makes that choice. Inside the program, Ask gets the answer and
 * Deliver holds it back until its time has come; with an address, Follow takes the web's answer
 * and walks through redirects by calling Send again. The game's date travels with each request to
 * our hosts, so the server reckons with that and not with the clock.
 */
#include "backend/door.h"

#include <algorithm>
#include <ctime>
#include <limits>

#include "base/waits.h"

namespace backend {

namespace {

constexpr std::string_view domain = "velmor.invalid";
constexpr int mostRedirects = 10;

// Both are empty for other hosts.
struct Place {
  std::string host;  // "cdn.velmor.invalid"
  std::string path;  // "/events/week.json?a=1"
};

Place PlaceWithin(std::string_view url) {
  const auto scheme = url.find("://");
  if (scheme == url.npos || !url.starts_with("http")) return {};
  const auto address = url.substr(scheme + 3);
  // Without a path, find_first_of gives npos, and the smaller value makes the whole rest the host.
  const auto path = std::min(address.find_first_of("/?#"), address.size());
  auto host = address.substr(0, path);
  // Before an '@' a colon may part a user from a password, so only a host without one is cut at
  // its port.
  if (host.find('@') == host.npos) host = host.substr(0, host.find(':'));
  // The dot is needed: "cdn.velmor.invalid" is ours, "notvelmor.invalid" isn't. The index can't
  // fall below zero, as a host that ends with the domain but isn't equal to it is longer.
  const bool isOurs = host == domain || (host.ends_with(domain) && host[host.size() - domain.size() - 1] == '.');
  return isOurs ? Place{std::string(host), std::string(address.substr(path))} : Place();
}

engine::WebResponse AsOfWeb(Response response) {
  using Result = engine::WebResult;
  // Status 0 means that no answer came, which Deliver also uses for a timeout. From 400 on the
  // body is kept beside the error.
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
  // strftime returns the number of characters written, which becomes the length of the string. The
  // 29 characters and the closing zero fit into 32.
  return {text, std::strftime(text, sizeof text, "%a, %d %b %Y %H:%M:%S GMT", &parts)};
}

Door::Door(engine::IWeb& web, std::shared_ptr<Server> server, Dates gamesDate, std::string address)
    : web_(web), server_(std::move(server)), gamesDate_(std::move(gamesDate)), address_(std::move(address)) {
  while (address_.ends_with('/')) address_.pop_back();
}

engine::WebCall Door::Send(engine::WebRequest request) {
  const auto [host, path] = PlaceWithin(request.url);
  if (host.empty()) return web_.Send(std::move(request));
  if (address_.empty()) {
    auto progress = std::make_shared<float>(0.0f);
    // Ask gets copies, because Deliver still needs the request for its timeout and token.
    auto answer = Ask({request.verb, host + path, request.body, request.headers, gamesDate_()});
    return {Deliver(std::move(request), std::move(answer), progress), progress};
  }
  // A copy, since Follow needs the original URL to know which host was meant.
  auto there = request;
  there.url = address_ + path;
  there.headers.emplace_back("Host", host);
  there.headers.emplace_back("Date", HttpDate(gamesDate_()));
  // The web can't resolve our names, so Follow handles redirects by the flag in the original
  // request.
  there.followsRedirects = false;
  auto call = web_.Send(std::move(there));
  return {Follow(std::move(request), std::move(call.response)), call.progress};
}

// An answer that leads to one of our hosts, or elsewhere on the same, leads through this door: the web doesn't know
// their names. Whoever posts something isn't led to a page instead.
base::Task<engine::WebResponse> Door::Follow(engine::WebRequest request, base::Task<engine::WebResponse> response) {
  auto answer = co_await std::move(response);
  if (answer.redirect.starts_with(address_ + "/"))
    answer.redirect = "https://" + PlaceWithin(request.url).host + answer.redirect.substr(address_.size());
  const auto leadsOn = [&] { return !answer.redirect.empty() && (request.verb == "GET" || answer.code > 303); };
  // Cleared so that the calls to Send below take one step each; otherwise every nested Follow
  // would count its redirects from zero.
  const bool follows = std::exchange(request.followsRedirects, false);
  for (int redirects = 0; follows && leadsOn(); ++redirects) {
    // Ten redirects are followed; an eleventh ends in the error.
    if (redirects == mostRedirects)
      co_return engine::WebResponse{engine::WebResult::ProtocolError, answer.code, "It leads on without end"};
    request.url = answer.redirect;
    answer = co_await Send(request).response;
  }
  co_return answer;
}

// Documents are there at once, for the start waits for some. Files take their time: a picture has to be drawn.
base::Task<Response> Door::Ask(Request request) const {
  if (request.verb != "GET") return base::Task<Response>::FromResult(server_->Answer(request));
  // The lambda shares ownership of the server, which therefore outlives the Door if the worker is
  // still busy.
  return base::RunOnWorker([server = server_, request = std::move(request)] { return server->Answer(request); });
}

base::Task<engine::WebResponse> Door::Deliver(engine::WebRequest request, base::Task<Response> answer,
                                              std::shared_ptr<float> progress) {
  const auto& frames = base::Context::Current().Frames();
  // Fixed before the answer is awaited, so the worker's time counts towards the timeout.
  const double latest =
      request.timeout > 0 ? frames.unscaledTime + request.timeout : std::numeric_limits<double>::max();
  auto response = co_await std::move(answer);
  const double arrival = frames.realTime + response.seconds;
  // Even an answer that is ready at once waits for a later frame, so callers never get it within
  // Send.
  co_await base::WaitUntil([&, sentIn = frames.frame] {
    return frames.frame > sentIn &&
           (request.token.IsCancelled() || frames.realTime >= arrival || frames.unscaledTime >= latest);
  });
  if (request.token.IsCancelled()) throw engine::Cancelled();
  // Only the timeout can have ended the wait this early. If the answer arrives in the frame in
  // which time runs out, the answer wins.
  if (frames.realTime < arrival) response = {0};
  *progress = response.status ? 1 : 0;
  co_return AsOfWeb(std::move(response));
}

}  // namespace backend
