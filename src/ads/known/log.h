#pragma once
#include <initializer_list>
#include <string_view>

#include "base/number_format.h"

namespace ads {

using LogArguments = std::initializer_list<base::FormatArgument>;

// Lines of advertising in the log: LogInfo("Ad slot \"{0}\" retries in {1} seconds", {name, delay}). A provider's begin
// with its tag: "[MAX] Init".
void LogError(std::string_view format, LogArguments arguments = {});
void LogWarning(std::string_view format, LogArguments arguments = {});
void LogInfo(std::string_view format, LogArguments arguments = {});
void LogVerbose(std::string_view format, LogArguments arguments = {});

}  // namespace ads
