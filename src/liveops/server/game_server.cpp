#include "liveops/server/game_server.h"

#include <algorithm>
#include <utility>

#include "base/waits.h"
#include "foundation/http/http_connection_extensions.h"
#include "foundation/http/without_tokens.h"

namespace liveops::server {

namespace {

constexpr auto joins = "Connection already in progress. Join the existing connection attempt";
constexpr double secondsPerAttempt = 10;
constexpr std::int32_t unprocessable = 422;

}  // namespace

foundation::ILogger& GetGameServerLogger(foundation::ILoggerFactory& loggerFactory) {
  return loggerFactory.GetLogger({foundation::LoggingConstants::SdkTag, "GameServer"});
}

GameServer::GameServer(Services services, foundation::ILoggerFactory& loggerFactory,
                       foundation::ILifecycleEvents& lifecycle, ads::IAdvertisingIdManager& advertisingIdManager,
                       analytics::IAttributionManager& attributionManager)
    : services_(services), logger_(GetGameServerLogger(loggerFactory)) {
  subscriptions_.push_back(lifecycle.ApplicationPauseEvent().Subscribe([this](bool isPaused) {
    if (!isPaused) OnReturn("Application resumed. Reconnecting.");
  }));
  subscriptions_.push_back(lifecycle.ApplicationFocusEvent().Subscribe([this](bool hasFocus) {
    if (hasFocus) OnReturn("Application focused. Reconnecting.");
  }));
  subscriptions_.push_back(attributionManager.AttributionChanged().Subscribe(
      [this](const auto&) { OnOtherFacts("Attribution changed. Reconnecting."); }));
  subscriptions_.push_back(advertisingIdManager.AdvertisingIdChanged().Subscribe(
      [this](const auto&) { OnOtherFacts("Advertising ID changed. Reconnecting."); }));
}

// ---- What makes it connect again

bool GameServer::HasReconnectionCooldownPassed() const {
  return services_.dateTimeProvider.UtcNow() - lastConnectionTime_ >= maxReconnectionCooldown_;
}

void GameServer::OnReturn(std::string_view message) {
  if (!isConnectionExplicitlyInitiated_ || !HasReconnectionCooldownPassed()) return;
  LogInfo(message);
  Detach(Connect());
}

void GameServer::OnOtherFacts(std::string_view message) {
  if (!isConnectionExplicitlyInitiated_) return;
  LogInfo(message);
  Reconnect();
}

// A request on its way tells the old facts; it isn't cut off.
void GameServer::Reconnect() {
  if (attempt_.IsCompleted()) return Detach(Connect());
  LogInfo(joins);
  isReconnecting_ = true;
}

// ---- Attempts until one succeeds

base::Task<> GameServer::Connect() {
  isConnectionExplicitlyInitiated_ = true;
  if (!connection_.IsCompleted()) {
    LogInfo(joins);
    return connection_.Get();
  }
  connection_ = {};
  return RunCycle();
}

base::Task<> GameServer::RunCycle() {
  std::exception_ptr error;
  try {
    for (std::int32_t number = 1;; ++number) {
      isReconnecting_ = false;
      attempt_ = Attempt(number);
      if (co_await attempt_) break;
      co_await base::DelayUnscaled(std::min(number * secondsPerAttempt, maxReconnectionCooldown_.TotalSeconds()));
      if (!IsAlive()) co_return;
    }
    if (!IsAlive()) co_return;
    lastConnectionTime_ = services_.dateTimeProvider.UtcNow();
  } catch (...) {
    error = std::current_exception();
  }
  connection_.Set();
  if (isReconnecting_) Detach(Connect());
  if (error) std::rethrow_exception(error);
}

// True if there is no reason to try again.
base::Task<bool> GameServer::Attempt(std::int32_t number) {
  auto& [builder, connection, remoteConfigProvider, appInfo, analytics, dates, startupTime] = services_;
  const auto startup = startupTime.GetTimeSinceManualStartupMs();
  const auto start = dates.UtcNow();
  const auto milliseconds = [&] { return (dates.UtcNow() - start).TotalMilliseconds(); };
  const auto codeOf = [](const auto& response) { return response.errorData ? response.errorData->errorCode : 0; };

  if (appInfo.GameServerToken().value_or("").empty()) {
    const auto request = co_await builder.CreateInstallRequest();
    if (!IsAlive()) co_return true;
    const auto response =
        co_await foundation::Post<InstallResponse, ErrorResponse>(connection, "install_init", request);
    if (!IsAlive()) co_return true;
    analytics.SendHostInstallInitCallCompletedEvent(milliseconds(), response.statusCode, number, startup,
                                                    codeOf(response));
    if (response.IsSuccessful()) appInfo.SetGameServerToken(response.data->token);
    co_return HandleResponse(response, number);
  }
  const auto request = co_await builder.CreateInitRequest();
  if (!IsAlive()) co_return true;
  const auto response = co_await foundation::Post<InitResponse, ErrorResponse>(connection, "init", request);
  if (!IsAlive()) co_return true;
  analytics.SendHostInitCallCompletedEvent(milliseconds(), response.statusCode, number, startup, codeOf(response));
  co_return HandleResponse(response, number);
}

template <class TResponse>
bool GameServer::HandleResponse(const foundation::HttpResponse<TResponse, ErrorResponse>& response,
                                std::int32_t attempt) {
  if (response.IsSuccessful()) {
    Accept(*response.data);
    return true;
  }
  const bool isRefused = response.statusCode == unprocessable && response.errorData;
  const auto code = isRefused ? response.errorData->errorCode : 0;
  if (code == GameServerErrorCodes::UserBanned) {
    LogInfo("Failed to connect to Game Server. User is banned.");
    return true;
  }
  if (code == GameServerErrorCodes::TokenIsEmpty || code == GameServerErrorCodes::InvalidToken)
    services_.appInfo.SetGameServerToken(std::nullopt);
  if (auto* log = response.statusCode == unprocessable ? logger_.Error() : logger_.Info())
    log->Log("Failed to connect to Game Server. Attempt: " + std::to_string(attempt) + " Status code: " +
             std::to_string(response.statusCode) + ", Response: " + foundation::WithoutTokens(response.content));
  return false;
}

void GameServer::Accept(const InitResponse& response) {
  services_.appInfo.SetUpdateRequest(response.updateRequest);
  services_.appInfo.SetAccountInfo(response.account);
  const auto& settings = response.settings;
  services_.remoteConfigProvider.HandleFetchedConfig(
      settings.is_null()
          ? std::nullopt
          : std::optional(settings.is_string() ? settings.get<std::string>() : base::WriteJson(settings)));
}

void GameServer::LogInfo(std::string_view message) const {
  if (auto* log = logger_.Info()) log->Log(message);
}

}  // namespace liveops::server
