#include "ads/consent/tc_string.h"

namespace ads {

namespace {

constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";

// In bits from the start of the text, of which each letter is worth six.
constexpr std::size_t purposesStart = 152, purposesEnd = purposesStart + 24;

}  // namespace

std::optional<int> CountPurposesConsents(std::string_view tcString) {
  const auto core = tcString.substr(0, tcString.find('.'));
  const bool isVersion2 = core.starts_with('C');
  if (!isVersion2 || core.size() * 6 < purposesEnd || core.find_first_not_of(digits) != core.npos) return std::nullopt;
  int count = 0;
  for (auto bit = purposesStart; bit < purposesEnd; ++bit) count += digits.find(core[bit / 6]) >> (5 - bit % 6) & 1;
  return count;
}

}  // namespace ads
