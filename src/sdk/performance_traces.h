#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "sdk/write_down.h"

namespace sdk {

// The phone's own statistics of how long things take in an app. Each trace has a name, and what else is worth knowing.
class IPerformanceTraces {
 public:
  virtual ~IPerformanceTraces() = default;
  // Nothing else may be asked while it is off.
  virtual void SetEnabled(bool isEnabled) = 0;
  virtual void StartTrace(const std::string& trace) = 0;
  virtual void StopTrace(const std::string& trace) = 0;
  virtual void SetAttribute(const std::string& trace, const std::string& name, const std::string& value) = 0;
  virtual void SetMetric(const std::string& trace, const std::string& name, std::int64_t value) = 0;
  static std::shared_ptr<IPerformanceTraces> Simulated();
};

struct SimulatedPerformanceTraces final : IPerformanceTraces {
  bool isEnabled = false;
  std::vector<std::string> calls;  // "start loading", "loading: level = 3"

  void SetEnabled(bool enable) override { isEnabled = enable; }
  void StartTrace(const std::string& trace) override { WriteDown(calls, "start " + trace); }
  void StopTrace(const std::string& trace) override { WriteDown(calls, "stop " + trace); }
  void SetAttribute(const std::string& trace, const std::string& name, const std::string& value) override {
    WriteDown(calls, trace + ": " + name + " = " + value);
  }
  void SetMetric(const std::string& trace, const std::string& name, std::int64_t value) override {
    SetAttribute(trace, name, std::to_string(value));
  }
};

inline std::shared_ptr<IPerformanceTraces> IPerformanceTraces::Simulated() {
  return std::make_shared<SimulatedPerformanceTraces>();
}

}  // namespace sdk
