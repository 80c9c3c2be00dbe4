/*
 * Sends a request through IWeb and follows redirects by itself, which IWeb is told not to do. In
 * each round CanFollow judges the last answer, then Redirect changes the request for the next one.
 */
#include "foundation/http/exchange.h"

#include "base/context.h"
#include "foundation/http/address.h"

namespace foundation {

namespace {

// Up to eleven requests in all; after that the last answer is returned, even if it is one more
// redirect.
constexpr int mostRedirects = 10;
// Who repeats a request waits for its end: a server that falls silent once must not be the last one asked.
constexpr double longestWait = 60;
constexpr std::int64_t mostBytes = 10'000'000;

// Spelled as EngineHttpConnection writes them; change both together.
bool IsSecret(const std::pair<std::string, std::string>& header) {
  return header.first == "Signature" || header.first == "Authorization";
}

// A 303 asks for a GET, and so do 301 and 302 after a POST. Thus a POST stops at 302 but follows
// 307, and a PUT follows 302 but stops at 303.
bool CanFollow(const engine::WebRequest& request, const engine::WebResponse& answer) {
  const bool becomesGet = answer.code == 303 || (answer.code < 303 && request.verb == "POST");
  return !answer.redirect.empty() && (!becomesGet || request.verb == "GET" || request.verb == "HEAD");
}

void Redirect(engine::WebRequest& request, const std::string& address) {
  // Must run before the url is replaced. Scheme and port count too, so going from https to http on
  // one host drops the secrets. They don't return if a later redirect leads back.
  if (Address(address).Server() != Address(request.url).Server()) std::erase_if(request.headers, IsSecret);
  request.url = address;
}

}  // namespace

base::Task<engine::WebResponse> Exchange(engine::WebRequest request) {
  request.timeout = longestWait;
  request.maxBytes = mostBytes;
  request.followsRedirects = false;
  auto& web = base::Context::Current().Get<engine::IWeb>();
  auto answer = co_await web.Send(request).response;
  for (int redirects = 0; CanFollow(request, answer) && redirects < mostRedirects; ++redirects) {
    Redirect(request, answer.redirect);
    answer = co_await web.Send(request).response;
  }
  co_return answer;
}

}  // namespace foundation
