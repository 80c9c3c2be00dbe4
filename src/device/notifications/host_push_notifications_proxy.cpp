/*
 * Keeps the notifications record in memory and in its data source, and posts the push token to the
 * server. The record is loaded once, in the constructor; later reads come from memory. A change
 * replaces the record as a whole, so callers copy it, alter the copy and hand that back.
 */
#include "device/notifications/host_push_notifications_proxy.h"

#include "device/notifications/phone.h"
#include "foundation/http/http_connection_extensions.h"

namespace device {
namespace {

struct HostPushTokenRequest {
  std::string appId;
  std::string installId;
  // Optional, so that an absent token and an empty one remain two different things.
  std::optional<std::string> pushToken;
  std::string permissionLevel;
  std::string os;
  std::string buildVariant;
};
BOOST_DESCRIBE_STRUCT(HostPushTokenRequest, (), (appId, installId, pushToken, permissionLevel, os, buildVariant))

}  // namespace

HostPushNotificationsProxy::HostPushNotificationsProxy(foundation::ILoggerFactory& loggerFactory,
                                                       const foundation::IAppInfoProvider& appInfo,
                                                       foundation::ILifecycleEvents& lifecycleEvents,
                                                       DataSource& dataSource)
    : appInfo_(appInfo),
      lifecycleEvents_(lifecycleEvents),
      dataSource_(dataSource),
      connection_(appInfo.GetBaseUri(appInfo.Environment()), &loggerFactory) {
  auto [data, errorCode] = dataSource.Load();
  // Taken before the error is looked at, so after a failed load the record is whatever the source
  // gave along with the error.
  data_ = std::move(data);
  if (errorCode == foundation::ErrorCode::None) return;
  if (auto* error = GetPushNotificationsLogger<HostPushNotificationsProxy>(loggerFactory).Error())
    error->Log("Failed to load push notifications data from storage. Error code: " + std::to_string(errorCode));
}

void HostPushNotificationsProxy::SetPushNotificationsData(HostPushNotificationsData data) {
  data_ = std::move(data);
  // Saves the member, because the parameter has been moved from by now.
  dataSource_.Save(data_);
}

void HostPushNotificationsProxy::SendPushTokenRequest(std::optional<std::string> pushToken,
                                                      PermissionStatus permissionLevel) {
  const HostPushTokenRequest request{appInfo_.AppId(),           appInfo_.InstallId(),
                                     std::move(pushToken),       base::EnumText(permissionLevel),
                                     appInfo_.OperatingSystem(), appInfo_.BuildVariant()};
  // Detached, so the caller goes on at once and learns nothing of the outcome, not even a failure.
  Detach(connection_.Send("/api/push_tokens/submit", base::WriteText(request, foundation::HttpDialect),
                          foundation::HttpMethod::Post));
}

}  // namespace device
