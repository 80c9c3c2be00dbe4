#pragma once
#include <filesystem>
#include <string>
#include <utility>

#include "base/task.h"
#include "engine/device/device.h"

namespace engine {

// The player's own, as in "de-AT".
std::string SystemLanguage();

// The computer that the program runs on. The screen belongs to whoever opens the window and sets those facts.
class SystemDevice final : public Device {
 public:
  // Keeps the device's id in the folder, so that it stays the same.
  explicit SystemDevice(const std::filesystem::path& persistent);

  DeviceFacts& Facts() override;
  std::string Clipboard() const override;
  void SetClipboard(std::string text) override;

 protected:
  void Show(const std::string& url) override;

 private:
  using Battery = std::pair<float, BatteryStatus>;
  static Battery ReadBattery();

  double readAt_ = -1;
  base::Task<Battery> battery_ = base::Task<Battery>::FromResult({-1, BatteryStatus::Unknown});
};

}  // namespace engine
