// Help for the player.
#pragma once
#include "foundation/data/file_data_source.h"
#include "foundation/i_app_info_provider.h"
#include "host/composers/composer.h"
#include "support/zendesk_manager.h"

namespace host {

struct VelmorZendeskComposer : Composer {
  // The base address is worked out once, for the environment in force while this composer is
  // built. The manager is made from the other three fields, so it is declared last.
  VelmorZendeskComposer(const foundation::IAppInfoProvider& appInfo, const foundation::IDeviceInfoProvider& deviceInfo,
                        const ads::IAdvertisingIdManager& advertisingId,
                        const device::ILocalisationService& localisation, foundation::ILoggerFactory& loggerFactory,
                        analytics::IAnalytics& analytics)
      : fieldsProvider(appInfo, deviceInfo, advertisingId, localisation),
        provider(appInfo.GetBaseUri(appInfo.Environment())),
        zendeskManager(loggerFactory, credentials, fieldsProvider, analytics, provider) {}

  support::ZendeskFieldsProvider fieldsProvider;
  // Not named in the constructor's list, but still built in its place, after fieldsProvider and
  // before provider, so the manager gets a finished data source.
  foundation::PersistentDataSource<support::VelmorZendeskManager::Credentials> credentials{
      support::ZendeskConstants::DataPath};
  sdk::SupportProvider provider;
  support::VelmorZendeskManager zendeskManager;
};

}  // namespace host
