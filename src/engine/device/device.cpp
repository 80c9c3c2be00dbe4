/*
 * Lets only web addresses through to Show, which a derived device may override.
 */
#include "engine/device/device.h"

#include <algorithm>
#include <cctype>

namespace engine {

namespace {

bool IsWebAddress(std::string_view url) {
  std::string start(url.substr(0, 8));
  std::ranges::transform(start, start.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  const bool isWeb = start.starts_with("http://") || start == "https://";
  // Blanks and control characters anywhere refuse the address; bytes above 127 pass.
  return isWeb && std::ranges::all_of(url, [](unsigned char c) { return c > ' ' && c != 127; });
}

}  // namespace

bool Device::OpenUrl(std::string_view url) {
  if (!IsWebAddress(url)) return false;
  Show(std::string(url));
  return true;
}

}  // namespace engine
