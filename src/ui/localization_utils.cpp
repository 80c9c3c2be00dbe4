/*
 * Looks up translated texts and writes numbers with translated marks; a key without a translation
 * gives the fallback.
 */
#include "ui/localization_utils.h"

#include "base/context.h"
#include "engine/texts/texts.h"

namespace ui {

std::string LocalizationUtils::GetLocalizedText(const std::string& key, const std::string& fallback) {
  if (key.empty()) return fallback;
  return base::Context::Current().Get<engine::Texts>().Translate(key).value_or(fallback);
}

std::string LocalizationUtils::GetLocalizedNumber(const base::Digits& value, std::string_view format) {
  std::string text;
  // Replaced sign by sign into a new text, so a comma that comes in as the decimal mark isn't
  // taken for a group mark.
  for (const char sign : base::FormatNumber(value, format)) {
    if (sign == '.')
      text += GetLocalizedText("number.decimal_mark", ".");
    else if (sign == ',')
      text += GetLocalizedText("number.group_mark", ",");
    else if (sign == '-')
      text += "−";
    else
      text += sign;
  }
  return text;
}

}  // namespace ui
