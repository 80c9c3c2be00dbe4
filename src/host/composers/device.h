// What the player feels and reads.
#pragma once
#include "base/context.h"
#include "device/haptics/haptic_feedback_manager.h"
#include "device/localisation/localisation_service.h"
#include "foundation/data/file_data_source.h"
#include "host/composers/composer.h"

namespace host {

struct HapticFeedbackComposer {
  explicit HapticFeedbackComposer(foundation::ILoggerFactory& loggerFactory) : proxy(loggerFactory, data) {}
  void Initialize() { base::Context::Current().Set(hapticFeedback); }

  foundation::PersistentDataSource<device::HostHapticFeedbackData> data{device::HostHapticFeedbackProxy::DataPath};
  device::HostHapticFeedbackProxy proxy;
  std::shared_ptr<device::IHapticFeedback> hapticFeedback = device::HapticFeedbackFactory::Create(proxy);
};

struct HapticComposer {
  // The scene's provider may be missing.
  HapticComposer(device::IHapticFeedback& hapticFeedback, liveops::IRemoteConfigProvider& remoteConfig,
                 game::ISettings& settings, game::ISave& save, device::HapticFeedbackProvider* provider)
      : config(remoteConfig, device::HapticConfig{}), manager(hapticFeedback, config, settings, save) {
    if (provider) provider->Initialize(manager);
  }
  void Initialize() { Start(manager); }

  ConfigSource<device::HapticConfig> config;
  device::HapticFeedbackManager manager;
};

struct I2LocComposer {
  I2LocComposer(liveops::IRemoteConfigProvider& remoteConfig, liveops::IFileDownloader& fileDownloader)
      : config(remoteConfig), fetchedTexts(texts, proxy, fileDownloader, stored) {}
  void Initialize() { Start(fetchedTexts); }

  engine::Texts& texts = base::Context::Current().Get<engine::Texts>();
  device::LocalisationService i2LocService{texts};
  ConfigSource<device::LocalizationConfigInfo> config;
  device::HostLocalisationProxy proxy{config};
  foundation::PersistentRawDataSource stored{device::FetchedTexts::StoredPath};
  device::FetchedTexts fetchedTexts;
};

}  // namespace host
