#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "base/event.h"

namespace ads {
class IAdManager;
}
namespace analytics {
class IAnalytics;
}

namespace ui {

// Dots per inch by device model, for devices that report a wrong number. In the remote settings under this key.
using DpiOverridesConfig = std::map<std::string, float>;
inline constexpr const char* dpiOverridesKey = "ios_screen_dpi_overrides";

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

// Carries the services that the app's composer gives it.
class HostTechArtProxy : public ITechArtProxy {
 public:
  HostTechArtProxy(analytics::IAnalytics& analytics, ads::IAdManager& adManager, base::Event<>& remoteConfigUpdated,
                   std::function<DpiOverridesConfig()> dpiOverrides)
      : analytics_(analytics),
        adManager_(adManager),
        remoteConfigUpdated_(remoteConfigUpdated),
        dpiOverrides_(std::move(dpiOverrides)) {}

  void SetInitialized() { initialized_ = true; }

  bool Initialized() const override { return initialized_; }
  analytics::IAnalytics& Analytics() override { return analytics_; }
  ads::IAdManager& AdManager() override { return adManager_; }
  base::Event<>& RemoteConfigUpdated() override { return remoteConfigUpdated_; }
  DpiOverridesConfig GetDpiOverrides() override { return dpiOverrides_(); }

 private:
  analytics::IAnalytics& analytics_;
  ads::IAdManager& adManager_;
  base::Event<>& remoteConfigUpdated_;
  std::function<DpiOverridesConfig()> dpiOverrides_;
  bool initialized_ = false;
};

}  // namespace ui
