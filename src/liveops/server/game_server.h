#pragma once
#include <cstdint>
#include <vector>

#include "analytics/i_analytics.h"
#include "base/kept.h"
#include "base/time_span.h"
#include "foundation/i_date_time_provider.h"
#include "foundation/i_http_connection.h"
#include "foundation/i_lifecycle_events.h"
#include "foundation/i_logger.h"
#include "liveops/i_game_server.h"
#include "liveops/i_remote_config_provider.h"
#include "liveops/server/game_server_request_builder.h"

namespace liveops::server {

namespace GameServerConstants {
inline constexpr const char* HostVersionHeader = "X-QLX-HOST-VERSION";
inline constexpr const char* HostVersion = "1.5.0";
}  // namespace GameServerConstants

foundation::ILogger& GetGameServerLogger(foundation::ILoggerFactory& loggerFactory);

// Makes this install known to the game server, which answers with the player's account and the remote settings. It
// tries until it succeeds, and again whenever the app comes back after a while or the player is known by other facts.
class GameServer final : public IGameServer, public base::Kept {
 public:
  struct Services {
    GameServerRequestBuilder& requestBuilder;
    foundation::IHttpConnection& httpConnection;
    IRemoteConfigProvider& remoteConfigProvider;
    foundation::IAppInfoProvider& appInfo;
    analytics::IAnalytics& analytics;
    const foundation::IDateTimeProvider& dateTimeProvider;
    const foundation::IStartupTimeProvider& startupTime;
  };

  GameServer(Services services, foundation::ILoggerFactory& loggerFactory, foundation::ILifecycleEvents& lifecycle,
             ads::IAdvertisingIdManager& advertisingIdManager, analytics::IAttributionManager& attributionManager);

  base::Task<> Connect() override;

  // The longest wait between two attempts, and the shortest between a success and a return that connects again.
  base::TimeSpan MaxReconnectionCooldown() const { return maxReconnectionCooldown_; }
  void SetMaxReconnectionCooldown(base::TimeSpan cooldown) { maxReconnectionCooldown_ = cooldown; }
  bool HasReconnectionCooldownPassed() const;

 private:
  // ---- What makes it connect again
  void OnReturn(std::string_view message);
  void OnOtherFacts(std::string_view message);
  void Reconnect();

  // ---- Attempts until one succeeds
  base::Task<> RunCycle();
  base::Task<bool> Attempt(std::int32_t number);
  template <class TResponse>
  bool HandleResponse(const foundation::HttpResponse<TResponse, ErrorResponse>& response, std::int32_t attempt);
  void Accept(const InitResponse& response);

  void LogInfo(std::string_view message) const;

  Services services_;
  foundation::ILogger& logger_;
  base::Completion<> connection_ = base::Completion<>::Completed();
  base::Task<bool> attempt_ = base::Task<bool>::FromResult(true);
  bool isReconnecting_ = false;  // once the attempt on its way has ended
  bool isConnectionExplicitlyInitiated_ = false;
  base::DateTime lastConnectionTime_;
  base::TimeSpan maxReconnectionCooldown_ = base::TimeSpan::FromSeconds(120);
  std::vector<base::Subscription> subscriptions_;
};

}  // namespace liveops::server
