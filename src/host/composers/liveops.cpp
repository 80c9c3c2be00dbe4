/*
 * Builds the provider of remote settings and the game server with what its requests need. The
 * server's parts form a chain: two data providers go into the request builder, and the builder and
 * the HTTP connection go into the server. Facts about the app and the device come from an
 * AppInfoComposer, which must therefore be made earlier.
 */
#include "host/composers/liveops.h"

#include "host/remote_configs.h"

namespace host {

RemoteConfigComposer::RemoteConfigComposer(foundation::ILoggerFactory& loggerFactory,
                                           liveops::IFileDownloader& fileDownloader) {
  // Registering comes first, so that the provider is created from a registry that already has its
  // configs.
  RegisterRemoteConfigs(registry);
  provider = liveops::RemoteConfigProvider::Create(loggerFactory, registry, fileDownloader);
}

// GameRuntimeUri gives an optional; value_or turns a missing one into an empty string, so the
// connection is built either way. The URI and the key are asked for once, here, and not again for
// each request.
GameServerComposer::GameServerComposer(foundation::ILoggerFactory& loggerFactory,
                                       const foundation::IDateTimeProvider& dateTimeProvider, AppInfoComposer& app,
                                       const foundation::ISessionInfoProvider& sessionInfo,
                                       ads::IAdvertisingIdManager& advertisingIdManager,
                                       liveops::IRemoteConfigProvider& remoteConfigProvider,
                                       analytics::IAnalytics& analytics, foundation::ILifecycleEvents& lifecycleEvents,
                                       analytics::IAttributionManager& attributionManager)
    : appSetIdProvider(liveops::server::AppSetDataProvider::Create()),
      crossPromotionDataProvider(liveops::server::CrossPromotionDataProvider::Create(loggerFactory)),
      requestBuilder(advertisingIdManager, *crossPromotionDataProvider, *appSetIdProvider, sessionInfo,
                     app.deviceInfoProvider, app.appInfoProvider, attributionManager),
      httpConnection(app.appInfoProvider.GameRuntimeUri().value_or(""), &loggerFactory,
                     app.appInfoProvider.SignatureKey(), "",
                     {{liveops::server::GameServerConstants::HostVersionHeader,
                       liveops::server::GameServerConstants::HostVersion}}),
      gameServer(std::make_shared<liveops::server::GameServer>(
          liveops::server::GameServer::Services{requestBuilder, httpConnection, remoteConfigProvider,
                                                app.appInfoProvider, analytics, dateTimeProvider,
                                                app.startupTimeProvider},
          loggerFactory, lifecycleEvents, advertisingIdManager, attributionManager)) {}

}  // namespace host
