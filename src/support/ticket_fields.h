#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "foundation/i_logger.h"
#include "sdk/support_provider.h"

namespace ads {
class IAdvertisingIdManager;
}
namespace device {
class ILocalisationService;
}
namespace foundation {
class IAppInfoProvider;
class IDeviceInfoProvider;
}  // namespace foundation

namespace support {

// What each request tells of the player, the phone and the game: texts by their titles.
using TicketFields = base::OrderedMap<std::string, std::string>;

class ZendeskFieldsProvider {
 public:
  using Getter = std::function<std::string()>;

  ZendeskFieldsProvider(const foundation::IAppInfoProvider& appInfo, const foundation::IDeviceInfoProvider& deviceInfo,
                        const ads::IAdvertisingIdManager& advertisingId,
                        const device::ILocalisationService& localisation)
      : appInfo_(appInfo), deviceInfo_(deviceInfo), advertisingId_(advertisingId), localisation_(localisation) {}

  // Asked anew for each request. Throws if there is such a field already.
  void AddCustomField(const std::string& title, Getter getter);
  TicketFields GetFields() const;

 private:
  const foundation::IAppInfoProvider& appInfo_;
  const foundation::IDeviceInfoProvider& deviceInfo_;
  const ads::IAdvertisingIdManager& advertisingId_;
  const device::ILocalisationService& localisation_;
  base::OrderedMap<std::string, Getter> customFields_;
};

// The same by the ids of the support service, which its own list tells: lines of cells between commas, the title first,
// and a header that says where "Field ID" stands. What doesn't fit is told in the log and left out.
std::vector<sdk::SupportField> Translate(const TicketFields& fields, const std::optional<std::string>& csv,
                                         foundation::ILogger& logger);

}  // namespace support
