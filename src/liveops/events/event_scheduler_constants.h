/*
 * Gives the event classes one way to get a logger: the class goes to the factory as the template
 * argument, and the tags are the same for all. The paths of two data files stand here too.
 */
#pragma once
#include "foundation/i_logger.h"

namespace liveops::events {

namespace EventSchedulerDataConstants {
inline constexpr const char* LogTag = "EventScheduler";
inline constexpr const char* EventRepositoryDataPath = "EventScheduler/EventRepository.json";
inline constexpr const char* CompletedEventRepositoryDataPath = "EventScheduler/CompletedEventRepository.json";
}  // namespace EventSchedulerDataConstants

template <class T>
foundation::ILogger& GetEventSchedulerLogger(foundation::ILoggerFactory& loggerFactory) {
  return loggerFactory.GetLogger<T>(
      {foundation::LoggingConstants::SdkTag, "Ordell", EventSchedulerDataConstants::LogTag});
}

}  // namespace liveops::events
