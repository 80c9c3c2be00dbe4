#pragma once
#include <string>
#include <string_view>

namespace base {

// The SHA-256 digest of the bytes as 64 hexadecimal digits in lower case.
std::string Sha256Text(std::string_view bytes);

}  // namespace base
