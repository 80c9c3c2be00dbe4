#pragma once

#include <optional>
#include <string>

namespace bots {

// A bid as it passes between the table and any bot. Only the game it belongs to can read the value.
struct BidBase {
  int value = 0;
  std::optional<std::string> text = std::nullopt;
};

}  // namespace bots
