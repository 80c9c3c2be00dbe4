/*
 * Writes a span as text, with one minus sign in front and the magnitudes of its parts after it.
 */
#include "base/time_span.h"

#include <cstdio>
#include <cstdlib>

namespace base {

std::string TimeSpan::ToText() const {
  char clock[16];
  std::snprintf(clock, sizeof clock, "%02d:%02d:%02d", std::abs(Hours()), std::abs(Minutes()), std::abs(Seconds()));
  std::string text = ticks_ < 0 ? "-" : "";
  if (Days() != 0) text += std::to_string(std::abs(Days())) + ".";
  text += clock;
  if (const long long fraction = std::llabs(ticks_ % TicksPerSecond); fraction != 0) {
    char decimals[16];
    // The leading zeros matter: 50 ticks are ".0000050", not ".50".
    std::snprintf(decimals, sizeof decimals, ".%07lld", fraction);
    text += decimals;
  }
  return text;
}

}  // namespace base
