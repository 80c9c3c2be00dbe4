#pragma once
#include <string>
#include <string_view>

#include "campaigns/records/messages.h"
#include "campaigns/user/live_ops_user.h"

namespace campaigns {

namespace LiveOpsVersion {
inline constexpr std::string_view Version = "3.8.0";
}

// Says who asks, as it is known at this moment.
class LiveOpsRequestBuilder {
 public:
  LiveOpsRequestBuilder(const LiveOpsUser& user, std::string appId, Platform platform);
  LiveOpsRequest Build() const;

 private:
  const LiveOpsUser& user_;
  std::string appId_;
  Platform platform_;
  std::string utcOffset_;
};

}  // namespace campaigns
