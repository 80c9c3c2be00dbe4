#pragma once

#include "foundation/i_logger.h"

namespace analytics {

// "[QLXSDK][Analytics] ", or "[QLXSDK][Analytics]<HalvesterAnalyticsSink> " for a class of its own.
inline foundation::ILogger& GetAnalyticsLogger(foundation::ILoggerFactory& factory) {
  return factory.GetLogger({foundation::LoggingConstants::SdkTag, "Analytics"});
}
template <class T>
foundation::ILogger& GetAnalyticsLogger(foundation::ILoggerFactory& factory) {
  return factory.GetLogger<T>({foundation::LoggingConstants::SdkTag, "Analytics"});
}

}  // namespace analytics
