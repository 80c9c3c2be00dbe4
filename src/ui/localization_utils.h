#pragma once
#include <string>

namespace ui {

struct LocalizationUtils {
  // The translation of the key; the other text if the key is empty.
  static std::string GetLocalizedText(const std::string& key, const std::string& fallback);
};

}  // namespace ui
