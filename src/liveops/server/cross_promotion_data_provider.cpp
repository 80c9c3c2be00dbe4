#include "liveops/server/cross_promotion_data_provider.h"

#include "base/context.h"
#include "base/number_format.h"
#include "engine/device/plugins.h"
#include "foundation/data/resource_data_sources.h"
#include "liveops/server/game_server.h"
#include "sdk/installed_apps.h"

namespace liveops::server {

CrossPromotionDataProvider::CrossPromotionDataProvider(foundation::ILoggerFactory& loggerFactory)
    : logger_(GetGameServerLogger(loggerFactory)) {}

std::unique_ptr<CrossPromotionDataProvider> CrossPromotionDataProvider::Create(
    foundation::ILoggerFactory& loggerFactory) {
  return std::make_unique<AndroidCrossPromotionDataProvider>(loggerFactory);
}

std::vector<CrossPromotionAppInfo> CrossPromotionDataProvider::GetApps() {
  return foundation::ResourcesDataSource<std::vector<CrossPromotionAppInfo>>("CrossPromoApps").Load().result;
}

std::vector<std::string> CrossPromotionDataProvider::GetInstalledApps() const {
  std::vector<std::string> installed;
  for (const auto& [bundleId, urlScheme] : GetApps()) {
    const bool isInstalled = IsInstalled(bundleId, urlScheme + "://");
    if (isInstalled) installed.push_back(bundleId);
    if (auto* log = logger_.Verbose())
      log->Log(bundleId + " (" + urlScheme + ") is installed: " + base::BoolText(isInstalled));
  }
  return installed;
}

bool AndroidCrossPromotionDataProvider::IsInstalled(const std::string& bundleId, const std::string&) const {
  return base::Context::Current().Get<engine::Plugins>().Get<sdk::IInstalledAppsPlugin>().Check(bundleId);
}

}  // namespace liveops::server
