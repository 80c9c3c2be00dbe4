#pragma once
#include <boost/describe.hpp>
#include <optional>
#include <string>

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
    const auto& settings = wanted == LiveOpsEnvironment::Production ? productionSettings
                           : wanted == LiveOpsEnvironment::Staging  ? stagingSettings
                                                                    : developmentSettings;
    return settings ? settings->serverUrl : "";
  }
};
BOOST_DESCRIBE_STRUCT(LiveOpsConfig, (), (environment, appId, productionSettings, stagingSettings, developmentSettings))

}  // namespace campaigns
