#pragma once
#include <string>

#include "analytics/attribution/adjust_config.h"
#include "analytics/attribution/known_to_partners.h"
#include "analytics/i_analytics_components.h"
#include "analytics/i_attribution_manager.h"
#include "base/task.h"
#include "foundation/i_data_source.h"
#include "foundation/i_logger.h"

namespace sdk {
class IAdjust;
}

namespace analytics {

// Learns from Adjust who sent the player, and tells it what its advertisers want to know: the events that the remote
// settings name, and what ads earn.
class AdjustAttributionManager final : public IAttributionManager, public IAnalyticsSink {
 public:
  static constexpr const char* AttributionDataPath = "Attribution/AttributionData.json";

  AdjustAttributionManager(foundation::ILoggerFactory& loggerFactory, const foundation::IAppInfoProvider& appInfo,
                           PushToken pushToken, foundation::IDataSource<AdjustRemoteConfig>& remoteConfig,
                           foundation::IMutableDataSource<AttributionData>& attribution);

  base::Event<const AttributionData&>& AttributionChanged() override { return attributionChanged_; }
  AttributionData Attribution() const override { return attribution_.Load().result; }
  // Whoever comes first, the app or its events, starts the service.
  void Initialize() override;
  void SendEvent(const AnalyticsEvent& event) override;
  // Adjust's own number for this install.
  base::Task<std::string> GetId() const { return id_.Get(); }

 private:
  void Start(const AdjustConfig& config, const std::string& appToken);
  void OnAttribution(AttributionData found);

  foundation::ILogger& logger_;
  const foundation::IAppInfoProvider& appInfo_;
  PushToken pushToken_;
  foundation::IDataSource<AdjustRemoteConfig>& remoteConfig_;
  foundation::IMutableDataSource<AttributionData>& attribution_;
  bool isInitialized_ = false;
  base::Completion<std::string> id_;
  base::Event<const AttributionData&> attributionChanged_;
};

// Takes over what an earlier version of the app kept in its preferences.
struct AdjustAttributionMigrator {
  static void Migrate();
};

}  // namespace analytics
