#pragma once
#include <string>
#include <utility>

#include "base/context.h"
#include "base/record_json.h"
#include "engine/device/plugins.h"
#include "foundation/i_logger.h"

// What the parts of notifications have in common.
namespace device {

template <class Service>
Service& Phone() {
  return base::Context::Current().Get<engine::Plugins>().Get<Service>();
}

template <class T>
foundation::ILogger& GetPushNotificationsLogger(foundation::ILoggerFactory& factory) {
  return factory.GetLogger<T>({foundation::LoggingConstants::SdkTag, "PushNotifications"});
}

void TellUnreadable(const std::string& intentData, const base::Problems& problems, foundation::ILogger& logger);

// What a notification brings along, as far as it can be read.
template <class T>
T ReadIntentData(const std::string& intentData, foundation::ILogger& logger) {
  auto reading = base::ReadText<T>(intentData, {.names = base::Dialect::SnakeCase});
  if (!reading) TellUnreadable(intentData, reading.problems, logger);
  return std::move(reading.value);
}

}  // namespace device
