/*
 * Puts a common prefix before advertising's log lines and hands them to the handler of their
 * level. The public functions differ only in the handler they fetch.
 */
#include "ads/known/log.h"

#include <string>

#include "foundation/logger_factory.h"

namespace ads {

namespace {

void Write(foundation::ILogHandler* log, std::string_view format, LogArguments arguments) {
  // Without a handler the text isn't even formatted.
  if (!log) return;
  // "[MAX] Init" becomes "[QLXSDK][Ads][MAX] Init", but "Init" gets a space: "[QLXSDK][Ads] Init".
  const std::string prefix = format.starts_with('[') ? "[QLXSDK][Ads]" : "[QLXSDK][Ads] ";
  log->Log(prefix + base::FormatText(format, arguments));
}

}  // namespace

void LogError(std::string_view format, LogArguments arguments) {
  Write(foundation::Log::Logger().Error(), format, arguments);
}
void LogWarning(std::string_view format, LogArguments arguments) {
  Write(foundation::Log::Logger().Warning(), format, arguments);
}
void LogInfo(std::string_view format, LogArguments arguments) {
  Write(foundation::Log::Logger().Info(), format, arguments);
}
void LogVerbose(std::string_view format, LogArguments arguments) {
  Write(foundation::Log::Logger().Verbose(), format, arguments);
}

}  // namespace ads
