// What servers tell the app.
#pragma once
#include <memory>

#include "foundation/http/engine_http_connection.h"
#include "host/composers/foundation.h"
#include "liveops/remote_config_provider.h"
#include "liveops/server/game_server.h"

namespace host {

struct RemoteConfigComposer {
  RemoteConfigComposer(foundation::ILoggerFactory& loggerFactory, liveops::IFileDownloader& fileDownloader);
  void Initialize() { Start(*provider); }

  // Declared before provider, so it is built earlier and destroyed later than the provider created
  // from it.
  liveops::RemoteConfigRegistry registry;
  // Null until the constructor body has filled the registry, so no member initializer may use it.
  std::unique_ptr<liveops::IRemoteConfigProvider> provider;
};

struct GameServerComposer {
  GameServerComposer(foundation::ILoggerFactory& loggerFactory, const foundation::IDateTimeProvider& dateTimeProvider,
                     AppInfoComposer& app, const foundation::ISessionInfoProvider& sessionInfo,
                     ads::IAdvertisingIdManager& advertisingIdManager,
                     liveops::IRemoteConfigProvider& remoteConfigProvider, analytics::IAnalytics& analytics,
                     foundation::ILifecycleEvents& lifecycleEvents, analytics::IAttributionManager& attributionManager);
  // The pointer is shared, so dropping this one need not end the server. Destroy is therefore
  // called outright, and while the request builder and the connection still exist, as members go
  // only after this body.
  ~GameServerComposer() { gameServer->Destroy(); }
  // Doesn't await Connect, so the server may not be connected yet when this returns.
  void Initialize() { Detach(gameServer->Connect()); }

  std::unique_ptr<liveops::server::IAppSetIdProvider> appSetIdProvider;
  std::unique_ptr<liveops::server::CrossPromotionDataProvider> crossPromotionDataProvider;
  liveops::server::GameServerRequestBuilder requestBuilder;
  foundation::EngineHttpConnection httpConnection;
  std::shared_ptr<liveops::server::GameServer> gameServer;
};

}  // namespace host
