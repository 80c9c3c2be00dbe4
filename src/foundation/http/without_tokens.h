#pragma once
#include <string>
#include <string_view>

namespace foundation {

// For logs: "***" in place of the values of all members and parameters whose names end in "token", "jwt" or "buyeruid",
// which is a token at auctions. Works on any text, also on JSON that is damaged, cut, or a text inside other JSON.
std::string WithoutTokens(std::string_view text);

}  // namespace foundation
