#pragma once
#include <optional>
#include <string>

namespace device {

// What the app says, in the player's language or another.
class ILocalisationService {
 public:
  virtual ~ILocalisationService() = default;
  virtual std::string CurrentLanguageCode() const = 0;
  // "pt-BR" takes "pt" where there is no such language, and any other the current one. Nothing without such a key.
  virtual std::optional<std::string> GetTranslation(const std::string& key,
                                                    const std::string& languageCode = {}) const = 0;
};

}  // namespace device
