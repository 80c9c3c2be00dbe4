/*
 * Adds the running session to the seconds stored from earlier ones.
 */
#include "game/app/session_length_provider.h"

#include "base/number_format.h"

namespace game {
namespace {

constexpr auto lengthKey = "funnel_length";

}  // namespace

float SessionLengthProvider::GetSessionLength() const {
  return save_.Get<float>(lengthKey) + static_cast<float>(sessionInfo_.SessionDuration().TotalSeconds());
}

std::string SessionLengthProvider::GetSessionLengthString() const {
  return base::FormatNumber(GetSessionLength(), "F2");
}

// Meant for one call per session: with 100 stored and 20 played it stores 120, and from then on
// GetSessionLength() would count those 20 twice.
void SessionLengthProvider::SaveSessionLength() { save_.Set(lengthKey, GetSessionLength()); }

}  // namespace game
