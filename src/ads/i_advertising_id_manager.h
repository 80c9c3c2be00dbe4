#pragma once
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <string>

#include "base/event.h"
#include "base/task.h"

namespace ads {

enum class AuthorizationStatus : std::int32_t { NotDetermined, Restricted, Denied, Authorized };
BOOST_DESCRIBE_ENUM(AuthorizationStatus, NotDetermined, Restricted, Denied, Authorized)

struct AdvertisingIdConstants {
  // Of every device whose owner doesn't want to be known.
  static constexpr const char* ZeroAdvertisingId = "00000000-0000-0000-0000-000000000000";
  static constexpr const char* AdvertisingIdDataPath = "AdvertisingId/AdvertisingIdData.json";
};

class IAdvertisingIdAnalyticsEventListener {
 public:
  virtual ~IAdvertisingIdAnalyticsEventListener() = default;
  virtual void OnAdvertisingIdConsentGranted() = 0;
};

// The number by which advertisers know this device.
class IAdvertisingIdManager {
 public:
  virtual ~IAdvertisingIdManager() = default;

  virtual base::Event<const std::string&>& AdvertisingIdChanged() = 0;
  // As the device said last, perhaps at an earlier start.
  virtual std::string AdvertisingId() const = 0;
  virtual AuthorizationStatus Status() const = 0;
  // Asks the player, where players are asked.
  virtual base::Task<AuthorizationStatus> Authorize() = 0;
  // Asks the device. Without an answer in time it is the id of somebody unknown.
  virtual base::Task<std::string> FetchAdvertisingId(int timeoutInMilliseconds, bool shouldTriggerChangedEvent) = 0;
  // There is one listener at most; null takes it back.
  virtual void RegisterAnalyticsEventListener(IAdvertisingIdAnalyticsEventListener* listener) = 0;
};

}  // namespace ads
