#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/kernel/players.h"

namespace game {

struct Range {
  std::int32_t startInclusive = 0;
  std::int32_t endInclusive = 0;
};

struct SeedDefaults {
  static constexpr Range GameSeedRange{1, 10000};
  static constexpr Range RoundSeedRange{1, 10000};
};

// Round seeds chosen for the deals they give.
struct SeedBank {
  std::vector<std::int32_t> seeds;

  int Size() const { return static_cast<int>(seeds.size()); }

  // The deals of a player's first rounds.
  static SeedBank OnboardingSeedBank();
};

// One for each dealer.
using SeedBanks = std::array<SeedBank, Players::PlayerCount>;

// One decimal seed per line; whatever is not a number is skipped. No file, no seeds.
std::vector<std::int32_t> ParseSeedFile(const std::string& filePath);

// The same text gives the same number everywhere, so a bank keeps its order from one start to the next.
std::int32_t StableHash(std::string_view text);

}  // namespace game
