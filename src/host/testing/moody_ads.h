#pragma once
#include <cstdint>

namespace host {

class Host;

namespace testing {

// All errors that a mood brings say this.
inline constexpr const char* moodyAdsError = "in a mood";

// From now on the advertising network has another mood at everything that it is asked: it fails, comes late, falls
// silent, throws, or tells things twice, and who listens to it throws, too. Now and then there is an ad. The player has
// no aids left, but whatever is earned by an ad must come, and once: else there is an error in the log.
void MakeAdsMoody(Host& host, std::int32_t seed);

}  // namespace testing
}  // namespace host
