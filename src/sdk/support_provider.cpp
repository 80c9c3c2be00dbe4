#include "sdk/support_provider.h"

#include "base/context.h"
#include "base/record_json.h"
#include "engine/i_web.h"

namespace sdk {
namespace {

constexpr double longestWait = 30;  // seconds

base::Task<SupportAnswer> AnswerOf(base::Task<engine::WebResponse> response) {
  const auto answer = co_await response;
  co_return SupportAnswer{answer.result != engine::WebResult::Success, answer.Text()};
}

}  // namespace

base::Task<SupportAnswer> SupportProvider::CreateRequest(const SupportRequest& request) const {
  return AnswerOf(base::Context::Current()
                      .Get<engine::IWeb>()
                      .Send({.url = address_,
                             .verb = "POST",
                             .headers = {{"Content-Type", "application/json"}},
                             .body = base::WriteText(request, {.names = base::Dialect::SnakeCase}),
                             .timeout = longestWait})
                      .response);
}

}  // namespace sdk
