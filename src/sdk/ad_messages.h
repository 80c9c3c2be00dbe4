#pragma once
#include <string>

#include "base/json_fwd.h"
#include "sdk/i_ad_report.h"

// How advertising plug-ins tell what happens: a JSON object, sent to MessageFromNative of a scene object.
namespace sdk {

void SendAdMessage(const std::string& object, const base::Json& message);
void SendAdNews(const std::string& object, const AdReport& report);

}  // namespace sdk
