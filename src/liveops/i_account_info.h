#pragma once
#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <vector>

#include "base/json.h"
#include "base/record.h"
#include "device/i_reward.h"

namespace liveops {

// The player as the game server knows them.
struct AccountInfo {
  std::optional<std::string> publicId;
  base::Extension extensionData;
};
BOOST_DESCRIBE_STRUCT(AccountInfo, (), (publicId, extensionData))

// The game server wants a newer app.
struct UpdateRequest {
  std::optional<std::string> type;
  std::optional<std::vector<device::Reward>> rewards;
};
BOOST_DESCRIBE_STRUCT(UpdateRequest, (), (type, rewards))

}  // namespace liveops
