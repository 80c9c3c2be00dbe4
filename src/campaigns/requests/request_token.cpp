#include "campaigns/requests/request_token.h"

namespace campaigns {

base::Task<> RequestToken::Turn() { return Free() ? base::Task<>::FromResult() : waiting_.emplace_back().Get(); }

RequestToken::Busy::Busy(RequestToken& token) : token_(token) {
  if (token_.Free()) token_.ended_ = {};
}

// The next in line has it at once: it goes on later in the frame, and a newcomer would find a free token until then.
void RequestToken::Pass() {
  ended_.Set();
  if (waiting_.empty()) return;
  ended_ = {};
  const auto next = waiting_.front();
  waiting_.pop_front();
  next.Set();
}

}  // namespace campaigns
