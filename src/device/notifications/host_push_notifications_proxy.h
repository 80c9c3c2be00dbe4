#pragma once
#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <vector>

#include "device/notifications/i_push_notifications.h"
#include "foundation/http/engine_http_connection.h"
#include "foundation/i_app_info_provider.h"
#include "foundation/i_data_source.h"
#include "foundation/i_lifecycle_events.h"

namespace device {

struct HostPushNotificationsData {
  std::vector<std::string> registeredCategoryIds{};
  bool permissionWasRequested = false;  // ever
  std::optional<std::string> pushToken;
};
BOOST_DESCRIBE_STRUCT(HostPushNotificationsData, (), (registeredCategoryIds, permissionWasRequested, pushToken))

// What notifications need from the app: their record, its focus, and a way to tell the server.
class HostPushNotificationsProxy {
 public:
  using DataSource = foundation::IMutableDataSource<HostPushNotificationsData>;
  static constexpr auto DataPath = "PushNotifications/PushNotificationsData.json";
  // Of a new install, which tells the server so: its token is empty, not absent.
  static HostPushNotificationsData DefaultData() { return {.pushToken = ""}; }

  HostPushNotificationsProxy(foundation::ILoggerFactory& loggerFactory, const foundation::IAppInfoProvider& appInfo,
                             foundation::ILifecycleEvents& lifecycleEvents, DataSource& dataSource);

  std::string InstallId() const { return appInfo_.InstallId(); }
  base::Event<bool>& ApplicationFocusEvent() { return lifecycleEvents_.ApplicationFocusEvent(); }

  const HostPushNotificationsData& GetPushNotificationsData() const { return data_; }
  // Stored at once.
  void SetPushNotificationsData(HostPushNotificationsData data);

  // Nobody waits for an answer.
  void SendPushTokenRequest(std::optional<std::string> pushToken, PermissionStatus permissionLevel);

 private:
  const foundation::IAppInfoProvider& appInfo_;
  foundation::ILifecycleEvents& lifecycleEvents_;
  DataSource& dataSource_;
  HostPushNotificationsData data_;
  foundation::EngineHttpConnection connection_;
};

}  // namespace device
