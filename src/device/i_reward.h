/*
 * Plain records for what a reward grants, described with Boost so that their members can be walked
 * by name. A reward can contain further rewards, so one value may be a whole tree.
 */
#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/json.h"
#include "base/record.h"

namespace device {

struct AttributesData {
  std::int32_t resultsNumber = 0;
};
BOOST_DESCRIBE_STRUCT(AttributesData, (), (resultsNumber))

struct RewardOperation {
  std::string type;
  std::optional<AttributesData> attributes;
};
BOOST_DESCRIBE_STRUCT(RewardOperation, (), (type, attributes))

// What is granted, how much of it, and what it contains.
struct Reward {
  std::int32_t name = 0;
  std::string rewardType;
  std::string internalId;
  std::int64_t quantity = 0;
  std::int64_t prediscountAmount = 0;
  // A vector may name the still incomplete Reward, which lets the struct nest itself; absent and
  // empty stay different.
  std::optional<std::vector<Reward>> rewards;
  std::optional<RewardOperation> operation;
  std::optional<std::map<std::string, base::Json>> attributes;

  // The left side has to match the member's spelling, so renaming a member means changing its pair
  // too.
  static constexpr base::Named names[] = {
      {"name", "id"}, {"prediscountAmount", "pre_discount_amount"}, {"rewards", "content"}};
};
BOOST_DESCRIBE_STRUCT(Reward, (),
                      (name, rewardType, internalId, quantity, prediscountAmount, rewards, operation, attributes))

}  // namespace device
