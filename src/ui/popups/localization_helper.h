#pragma once
#include <string>

#include "device/i_localisation_service.h"
#include "foundation/i_device_info_provider.h"

namespace ui {

// Finds the texts of popups that the remote settings may word differently.
class ILocalizationHelper {
 public:
  virtual ~ILocalizationHelper() = default;
  // The first there is: the remote key's text, the default key's, the same in the app's language, the default value.
  virtual std::string GetLocalizedString(const std::string& defaultKey, const std::string& remoteKey,
                                         bool useDeviceLanguage, const std::string& defaultValue) const = 0;
};

class LocalizationHelper : public ILocalizationHelper {
 public:
  LocalizationHelper(const device::ILocalisationService& texts, const foundation::IDeviceInfoProvider& device)
      : texts_(texts), device_(device) {}

  std::string GetLocalizedString(const std::string& defaultKey, const std::string& remoteKey, bool useDeviceLanguage,
                                 const std::string& defaultValue) const override;

 private:
  const device::ILocalisationService& texts_;
  const foundation::IDeviceInfoProvider& device_;
};

}  // namespace ui
