// Who runs the app, where and since when.
#pragma once
#include "analytics/i_analytics.h"
#include "base/context.h"
#include "foundation/app/app_info_provider.h"
#include "foundation/app/device_info_provider.h"
#include "foundation/app/session_service.h"
#include "foundation/app/system_date_time_provider.h"
#include "foundation/data/file_data_source.h"
#include "foundation/logger_factory.h"
#include "host/composers/composer.h"
#include "liveops/file_downloader.h"

namespace host {

struct UtilitiesComposer : Composer {
  foundation::LoggerFactory& loggerFactory = foundation::LoggerFactory::Default();
  // Takes loggerFactory, so it must stay declared below it.
  liveops::FileDownloader fileDownloader{loggerFactory};
  // Bound when the composer is made, so the context must hold a SystemDateTimeProvider by then.
  foundation::SystemDateTimeProvider& dateTimeProvider =
      base::Context::Current().Get<foundation::SystemDateTimeProvider>();
};

// appInfoProvider is built with debugConfig, so those two must keep their order. The three
// providers after them are built without arguments and need nothing from this struct.
struct AppInfoComposer : Composer {
  AppInfoComposer(liveops::IRemoteConfigProvider& remoteConfig, foundation::AppInfoProvider::Sources sources)
      : debugConfig(remoteConfig), appInfoProvider(debugConfig, std::move(sources)) {}

  ConfigSource<foundation::DebugConfig> debugConfig;
  foundation::AppInfoProvider appInfoProvider;
  foundation::DeviceInfoProvider deviceInfoProvider;
  foundation::DataRegulationsInfoProvider dataRegulationsInfoProvider;
  foundation::StartupTimeProvider startupTimeProvider;
};

struct SessionComposer {
  SessionComposer(foundation::ILifecycleEvents& lifecycleEvents, analytics::IAnalytics& analytics,
                  const foundation::IDateTimeProvider& dateTimeProvider);
  void Initialize() { Start(sessionService); }

  // Built from its path alone and declared first, as the constructor of sessionService is given
  // it.
  foundation::BackgroundDataSource<foundation::SessionInfoData> data{foundation::SessionConstants::SessionInfoDataPath};
  foundation::SessionService sessionService;
};

}  // namespace host
