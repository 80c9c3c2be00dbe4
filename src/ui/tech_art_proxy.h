#pragma once
#include <map>
#include <memory>
#include <string>

#include "base/event.h"
#include "liveops/i_remote_config_provider.h"

namespace ads {
class IAdManager;
}
namespace analytics {
class IAnalytics;
}

namespace ui {

// Dots per inch by device model, for devices that report a wrong number. Part of the remote settings.
struct DpiOverridesConfig : std::map<std::string, float> {
  using map::map;
};

// What this room needs of the app's services.
class ITechArtProxy {
 public:
  virtual ~ITechArtProxy() = default;
  // Before this the remote settings can't be asked.
  virtual bool Initialized() const = 0;
  virtual analytics::IAnalytics& Analytics() = 0;
  virtual ads::IAdManager& AdManager() = 0;
  virtual base::Event<>& RemoteConfigUpdated() = 0;
  virtual DpiOverridesConfig GetDpiOverrides() = 0;
};

// Where everybody finds it; none until the app has been composed.
struct TechArtProxy {
  static ITechArtProxy* Instance();
  static void SetInstance(std::shared_ptr<ITechArtProxy> proxy);
};

// Carries the services that the app gives it.
class HostTechArtProxy : public ITechArtProxy {
 public:
  HostTechArtProxy(analytics::IAnalytics& analytics, ads::IAdManager& adManager,
                   liveops::IRemoteConfigProvider& remoteConfigProvider)
      : analytics_(analytics), adManager_(adManager), remoteConfigProvider_(remoteConfigProvider) {}

  void SetInitialized() { initialized_ = true; }

  bool Initialized() const override { return initialized_; }
  analytics::IAnalytics& Analytics() override { return analytics_; }
  ads::IAdManager& AdManager() override { return adManager_; }
  base::Event<>& RemoteConfigUpdated() override { return remoteConfigProvider_.ConfigUpdated(); }
  DpiOverridesConfig GetDpiOverrides() override;

 private:
  analytics::IAnalytics& analytics_;
  ads::IAdManager& adManager_;
  liveops::IRemoteConfigProvider& remoteConfigProvider_;
  bool initialized_ = false;
};

// Made with the other services when the app is composed; initialised with them when all are there.
class TechArtPackageComposer {
 public:
  TechArtPackageComposer(analytics::IAnalytics& analytics, ads::IAdManager& adManager,
                         liveops::IRemoteConfigProvider& remoteConfigProvider);
  void Initialize() { proxy_->SetInitialized(); }

 private:
  std::shared_ptr<HostTechArtProxy> proxy_;
};

}  // namespace ui
