/*
 * Carries the unlock level, described so that generic code finds it by name.
 */
#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>

namespace leaderboards {

struct LeaderboardConfig {
  std::int32_t unlockLevel = 0;
};
BOOST_DESCRIBE_STRUCT(LeaderboardConfig, (), (unlockLevel))

}  // namespace leaderboards
