/*
 * Sends a player's request for help as JSON and turns the web's response into an answer that is
 * either taken or an error.
 */
#include "sdk/support_provider.h"

#include "base/context.h"
#include "base/record_json.h"
#include "engine/i_web.h"

namespace sdk {
namespace {

constexpr double longestWait = 30;  // seconds
constexpr std::int64_t longestAnswer = 1'000'000;
constexpr std::int64_t created = 201;  // a hotel's login page says 200

// Takes the task by value, so that the coroutine's frame keeps it alive while it waits.
base::Task<SupportAnswer> AnswerOf(base::Task<engine::WebResponse> response) {
  const auto answer = co_await response;
  co_return SupportAnswer{answer.code != created, answer.Text()};
}

}  // namespace

base::Task<SupportAnswer> SupportProvider::CreateRequest(const SupportRequest& request) const {
  // The body is written before this returns, so the request need not outlive the call. In snake
  // case commentBody becomes comment_body.
  return AnswerOf(base::Context::Current()
                      .Get<engine::IWeb>()
                      .Send({.url = address_,
                             .verb = "POST",
                             .headers = {{"Content-Type", "application/json"}},
                             .body = base::WriteText(request, {.names = base::Dialect::SnakeCase}),
                             .timeout = longestWait,
                             .maxBytes = longestAnswer})
                      .response);
}

}  // namespace sdk
