#include "ui/localization_utils.h"

#include "base/context.h"
#include "engine/texts/texts.h"

namespace ui {

std::string LocalizationUtils::GetLocalizedText(const std::string& key, const std::string& fallback) {
  if (key.empty()) return fallback;
  return base::Context::Current().Get<engine::Texts>().Translate(key).value_or(fallback);
}

std::string LocalizationUtils::GetLocalizedNumber(const base::Digits& value, std::string_view format) {
  auto text = base::FormatNumber(value, format);
  if (const auto point = text.find('.'); point != text.npos)
    text.replace(point, 1, GetLocalizedText("number.decimal_mark", "."));
  if (text.starts_with('-')) text.replace(0, 1, "−");
  return text;
}

}  // namespace ui
