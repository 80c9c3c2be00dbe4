/*
 * Declares the providers for screen, language, memory and startup times, which have no fields and
 * ask the current context.
 */
#pragma once
#include "foundation/i_device_info_provider.h"

namespace foundation {

// The device in the context.
class DeviceInfoProvider final : public IDeviceInfoProvider {
 public:
  float Dpi() const override;
  std::int32_t ScreenWidth() const override;
  std::int32_t ScreenHeight() const override;
  float StatusBarHeightInPixels() const override { return 0; }
  float ScaleFactor() const override;
  // There is no separate native scale here: both are the dpi divided by 160.
  float NativeScaleFactor() const override { return ScaleFactor(); }
  std::string LanguageCode() const override;
  foundation::MemoryInfo MemoryInfo() const override;
};

class StartupTimeProvider final : public IStartupTimeProvider {
 public:
  std::int64_t GetTimeSinceManualStartupMs() const override;
  std::int64_t GetTimeSinceProcessLaunchMs() const override;
};

}  // namespace foundation
