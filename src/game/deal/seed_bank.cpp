/*
 * Holds one built-in list of round seeds, reads further lists from text files, and turns text into
 * a repeatable number.
 */
#include "game/deal/seed_bank.h"

#include <boost/algorithm/string/trim.hpp>
#include <boost/lexical_cast/try_lexical_convert.hpp>
#include <boost/locale/encoding_utf.hpp>
#include <filesystem>
#include <fstream>
#include <stdexcept>

namespace game {

SeedBank SeedBank::OnboardingSeedBank() {
  return {
      {123, 1000, 10, 2433, 1617, 420, 1366, 6217, 6817, 6279, 949, 1440, 5333, 998, 196, 7791, 695, 574, 1014, 1598}};
}

std::vector<std::int32_t> ParseSeedFile(const std::string& filePath) {
  std::vector<std::int32_t> seeds;
  std::ifstream file(filePath);
  for (std::string line; std::getline(file, line);) {
    boost::trim(line, std::locale::classic());
    if (std::int32_t seed; boost::conversion::try_lexical_convert(line, seed)) seeds.push_back(seed);
  }
  // A missing file is not an error and gives an empty list, but one that exists and won't open
  // throws.
  bool isClosedToUs = !file.is_open() && std::filesystem::exists(filePath);
  if (file.bad() || isClosedToUs) throw std::runtime_error("Can't read " + filePath);
  return seeds;
}

std::int32_t StableHash(std::string_view text) {
  std::uint32_t halves[] = {5381, 5381};
  int turn = 0;
  for (char16_t unit : boost::locale::conv::utf_to_utf<char16_t>(text.data(), text.data() + text.size())) {
    if (!unit) break;
    // Units go to the two halves in turn, and unsigned overflow wraps. For "a" the first half
    // becomes 177573 ^ 97 = 177604, while the second stays 5381.
    halves[turn] = halves[turn] * 33 ^ unit;
    turn ^= 1;
  }
  return static_cast<std::int32_t>(halves[0] + halves[1] * 1566083941);
}

}  // namespace game
