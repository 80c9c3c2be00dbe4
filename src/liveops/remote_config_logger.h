/*
 * Gives the remote settings code its loggers, which carry the SDK's tag and its own, and names the
 * settings file.
 */
#pragma once
#include "foundation/i_logger.h"

namespace liveops {

namespace RemoteConfigConstants {
inline constexpr const char* LogTag = "RemoteConfig";
inline constexpr const char* FileName = "RemoteConfig";
}  // namespace RemoteConfigConstants

template <class T>
foundation::ILogger& GetRemoteConfigLogger(foundation::ILoggerFactory& loggerFactory) {
  return loggerFactory.GetLogger<T>({foundation::LoggingConstants::SdkTag, RemoteConfigConstants::LogTag});
}

}  // namespace liveops
