#include "ui/localization_utils.h"

#include "base/context.h"
#include "engine/texts/texts.h"

namespace ui {

std::string LocalizationUtils::GetLocalizedText(const std::string& key, const std::string& fallback) {
  if (key.empty()) return fallback;
  return base::Context::Current().Get<engine::Texts>().Translate(key).value_or(fallback);
}

}  // namespace ui
