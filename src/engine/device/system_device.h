#pragma once
#include <filesystem>

#include "engine/device/device.h"

namespace engine {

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
  double readAt_ = -1;
};

}  // namespace engine
