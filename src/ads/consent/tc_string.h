#pragma once
#include <optional>
#include <string_view>

namespace ads {

// How many purposes a text of the IAB's Transparency and Consent Framework (version 2) consents to; nothing if it is no
// such text.
std::optional<int> CountPurposesConsents(std::string_view tcString);

}  // namespace ads
