/*
 * Looks a text up in up to three steps, each taken only while the text is still empty, so that a
 * missing translation and an empty one count alike.
 */
#include "ui/popups/localization_helper.h"

namespace ui {

std::string LocalizationHelper::GetLocalizedString(const std::string& defaultKey, const std::string& remoteKey,
                                                   bool useDeviceLanguage, const std::string& defaultValue) const {
  const auto language = useDeviceLanguage ? device_.LanguageCode() : "";
  std::string text;
  if (!remoteKey.empty()) text = texts_.GetTranslation(remoteKey, language).value_or("");
  if (text.empty()) text = texts_.GetTranslation(defaultKey, language).value_or("");
  if (text.empty()) text = texts_.GetTranslation(defaultKey).value_or("");
  // A text equal to its key counts as missing too.
  const bool isMissing = text.empty() || text == defaultKey;
  return isMissing && !defaultValue.empty() ? defaultValue : text;
}

}  // namespace ui
