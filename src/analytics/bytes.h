#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

namespace analytics {

// Numbers and texts as this room's files hold them: little-endian, and each text behind its length, which has seven
// bits to a byte.
template <std::signed_integral T>
std::string Bytes(T number) {
  std::string bytes;
  for (std::size_t i = 0; i < sizeof(T); ++i) bytes += static_cast<char>(number >> (8 * i));
  return bytes;
}

inline std::string Bytes(std::string_view text) {
  std::string bytes;
  std::size_t length = text.size();
  for (; length >= 0x80; length >>= 7) bytes += static_cast<char>(length | 0x80);
  bytes += static_cast<char>(length);
  return bytes.append(text);
}

// Takes them from the front of bytes that may be anything. Throws std::runtime_error for what can't be.
class ByteReader {
 public:
  explicit ByteReader(std::string_view bytes) : rest_(bytes) {}

  std::string_view Take(std::size_t length) {
    if (length > rest_.size()) throw std::runtime_error("the data end too early");
    const std::string_view taken = rest_.substr(0, length);
    rest_.remove_prefix(length);
    return taken;
  }

  uint8_t Byte() { return static_cast<uint8_t>(Take(1)[0]); }

  template <std::signed_integral T>
  T Number() {
    std::make_unsigned_t<T> bits = 0;
    for (std::size_t i = 0; i < sizeof(T); ++i) bits |= std::make_unsigned_t<T>{Byte()} << (8 * i);
    return static_cast<T>(bits);
  }

  std::string_view Text() {
    std::size_t length = 0;
    uint8_t part = 0x80;
    for (int shift = 0; (part & 0x80) != 0; shift += 7) {
      if (shift > 28) throw std::runtime_error("a text is too long");
      part = Byte();
      length |= std::size_t{part & 0x7fu} << shift;
    }
    return Take(length);
  }

  std::size_t Left() const { return rest_.size(); }

 private:
  std::string_view rest_;
};

}  // namespace analytics
