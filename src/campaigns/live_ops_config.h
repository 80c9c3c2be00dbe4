#pragma once
#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "base/context.h"
#include "engine/i_preferences.h"

namespace campaigns {

enum class LiveOpsEnvironment { Production, Staging, Development };
BOOST_DESCRIBE_ENUM(LiveOpsEnvironment, Production, Staging, Development)

struct LiveOpsEnvironmentSettings {
  std::string serverUrl;
};
BOOST_DESCRIBE_STRUCT(LiveOpsEnvironmentSettings, (), (serverUrl))

// Where the live-ops service is: the resource "QLXLiveOpsConfig".
struct LiveOpsConfig {
  LiveOpsEnvironment environment{};
  std::string appId;
  std::optional<LiveOpsEnvironmentSettings> productionSettings;
  std::optional<LiveOpsEnvironmentSettings> stagingSettings;
  std::optional<LiveOpsEnvironmentSettings> developmentSettings;

  // Empty if there is none.
  std::string UrlForEnvironment(LiveOpsEnvironment wanted) const {
    const auto& settings = wanted == LiveOpsEnvironment::Production    ? productionSettings
                           : wanted == LiveOpsEnvironment::Staging     ? stagingSettings
                           : wanted == LiveOpsEnvironment::Development ? developmentSettings
                                                                       : std::nullopt;
    return settings ? settings->serverUrl : "";
  }

  // For tools: what a developer has chosen on this device goes before what the file says. The client itself is told by
  // its host.
  static constexpr std::string_view LiveOpsEnvironmentPrefsKey = "QLX_LiveOps_EnvironmentOverride";
  LiveOpsEnvironment Environment() const {
    const auto& preferences = base::Context::Current().Get<engine::IPreferences>();
    return LiveOpsEnvironment(preferences.GetInt(LiveOpsEnvironmentPrefsKey, int(environment)));
  }
  std::string LiveOpsUrl() const { return UrlForEnvironment(Environment()); }
};
BOOST_DESCRIBE_STRUCT(LiveOpsConfig, (), (environment, appId, productionSettings, stagingSettings, developmentSettings))

}  // namespace campaigns
