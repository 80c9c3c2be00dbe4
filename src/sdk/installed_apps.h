/*
 * Tells by bundle id whether an app is installed; the simulated phone starts with an empty set, so
 * the answer is no until ids are added.
 */
#pragma once
#include <memory>
#include <set>
#include <string>

namespace sdk {

// Which other apps are on the phone.
class IInstalledAppsPlugin {
 public:
  virtual ~IInstalledAppsPlugin() = default;
  virtual bool Check(const std::string& bundleId) = 0;
  static std::shared_ptr<IInstalledAppsPlugin> Simulated();
};

struct SimulatedInstalledApps final : IInstalledAppsPlugin {
  std::set<std::string> installed;
  bool Check(const std::string& bundleId) override { return installed.contains(bundleId); }
};

// Defined below SimulatedInstalledApps because make_shared needs the complete type.
inline std::shared_ptr<IInstalledAppsPlugin> IInstalledAppsPlugin::Simulated() {
  return std::make_shared<SimulatedInstalledApps>();
}

}  // namespace sdk
