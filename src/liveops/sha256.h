#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace liveops {

// The SHA-256 digest of the bytes.
std::array<std::uint8_t, 32> Sha256(std::string_view bytes);
// The same as 64 hexadecimal digits in lower case.
std::string Sha256Text(std::string_view bytes);

}  // namespace liveops
