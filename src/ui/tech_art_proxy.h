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

// Dots per inch by device model, for devices that report a wrong number.
using DpiOverridesConfig = std::map<std::string, float>;

// What this room needs of the app's services, which are built later.
class ITechArtProxy {
 public:
  virtual ~ITechArtProxy() = default;
  virtual bool Initialized() const = 0;
  virtual analytics::IAnalytics& Analytics() = 0;
  virtual ads::IAdManager& AdManager() = 0;
  virtual base::Subscription OnRemoteConfigUpdated(std::function<void()> handler) = 0;
  virtual DpiOverridesConfig GetDpiOverrides() = 0;
};

// Where everybody finds it; none until the app has been composed.
struct TechArtProxy {
  static ITechArtProxy* Instance();
  static void SetInstance(std::shared_ptr<ITechArtProxy> proxy);
};

}  // namespace ui
