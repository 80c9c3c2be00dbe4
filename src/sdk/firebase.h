#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "base/task.h"
#include "sdk/write_down.h"

namespace sdk {

// A service that counts events and tells developers what players do.
class IFirebase {
 public:
  enum class DependencyStatus { Available, UnavailableMissing, UnavailableOther };
  using Parameter = std::pair<std::string, std::variant<std::string, std::int64_t, double>>;
  using Parameters = std::vector<Parameter>;

  virtual ~IFirebase() = default;
  // Whether the device has what the service needs. Nothing else may be asked before.
  virtual base::Task<DependencyStatus> CheckAndFixDependenciesAsync() = 0;
  virtual void SetAnalyticsCollectionEnabled(bool isEnabled) = 0;
  virtual void LogEvent(const std::string& name, Parameters parameters = {}) = 0;
  virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
  static std::shared_ptr<IFirebase> Simulated();
};

// Is available at once, and writes down what it is told.
struct SimulatedFirebase final : IFirebase {
  DependencyStatus status = DependencyStatus::Available;
  bool isCollecting = false;
  std::vector<std::pair<std::string, Parameters>> events;
  std::vector<std::pair<std::string, std::string>> userProperties;

  base::Task<DependencyStatus> CheckAndFixDependenciesAsync() override {
    return base::Task<DependencyStatus>::FromResult(status);
  }
  void SetAnalyticsCollectionEnabled(bool isEnabled) override { isCollecting = isEnabled; }
  void LogEvent(const std::string& name, Parameters parameters) override {
    WriteDown(events, {name, std::move(parameters)});
  }
  void SetUserProperty(const std::string& name, const std::string& value) override {
    WriteDown(userProperties, {name, value});
  }
};

inline std::shared_ptr<IFirebase> IFirebase::Simulated() { return std::make_shared<SimulatedFirebase>(); }

}  // namespace sdk
