#pragma once
#include <string>
#include <string_view>

#include "base/number_format.h"

namespace ui {

struct LocalizationUtils {
  // The translation of the key; the other text if the key is empty.
  static std::string GetLocalizedText(const std::string& key, const std::string& fallback);
  // With a real minus and the marks of the player's language: −34, 87.5, 1,250.
  static std::string GetLocalizedNumber(const base::Digits& value, std::string_view format = "F0");
};

}  // namespace ui
