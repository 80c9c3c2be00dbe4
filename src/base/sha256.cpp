/*
 * Hashes the bytes with one OpenSSL call into a fixed array, then spells each byte as two digits,
 * so 10 becomes "0a".
 */
#include "base/sha256.h"

#include <openssl/sha.h>

#include <array>
#include <boost/algorithm/hex.hpp>
#include <iterator>

namespace base {

std::string Sha256Text(std::string_view bytes) {
  std::array<unsigned char, SHA256_DIGEST_LENGTH> digest{};
  SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest.data());
  std::string text;
  boost::algorithm::hex_lower(digest, std::back_inserter(text));
  return text;
}

}  // namespace base
