#pragma once
#include <functional>
#include <optional>
#include <string>

#include "foundation/i_app_info_provider.h"

// What all who attribute players have in common.
namespace analytics {

// Where a server can reach this phone; nothing until it is known.
using PushToken = std::function<std::optional<std::string>()>;

inline bool IsOnIOS(const foundation::IAppInfoProvider& appInfo) {
  return appInfo.OperatingSystem().starts_with("iOS");
}

// "before" -> "after"
inline std::string Arrow(const std::string& before, const std::string& after) {
  return "\"" + before + "\" -> \"" + after + "\"";
}

}  // namespace analytics
