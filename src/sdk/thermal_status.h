#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>

namespace sdk {

// How hot the phone is: 0 not at all, 1 light, 2 moderate, 3 severe, 4 critical, 5 emergency, 6 about to switch off.
class IThermalStatus {
 public:
  using Listener = std::function<void(std::int32_t status)>;

  virtual ~IThermalStatus() = default;
  virtual int ApiLevel() = 0;
  // Hears every change, on a thread of the phone's own.
  virtual void AddStatusListener(Listener listener) = 0;
  virtual void RemoveStatusListener() = 0;
  static std::shared_ptr<IThermalStatus> Simulated();
};

// Stays cool until somebody turns it up.
struct SimulatedThermalStatus final : IThermalStatus {
  int apiLevel = 33;
  Listener listener;

  void TurnTo(std::int32_t status) const {
    if (listener) listener(status);
  }

  int ApiLevel() override { return apiLevel; }
  void AddStatusListener(Listener newListener) override { listener = std::move(newListener); }
  void RemoveStatusListener() override { listener = nullptr; }
};

inline std::shared_ptr<IThermalStatus> IThermalStatus::Simulated() {
  return std::make_shared<SimulatedThermalStatus>();
}

}  // namespace sdk
