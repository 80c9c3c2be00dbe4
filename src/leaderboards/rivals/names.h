#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace leaderboards {

// Names for rivals: those of the resource "BotNames", one a line.
class DefaultNamesProvider {
 public:
  DefaultNamesProvider();

  // In any order; none comes again before all have come.
  std::vector<std::string> GetNames(std::int32_t count) const;

 private:
  std::vector<std::string> names_;
};

}  // namespace leaderboards
