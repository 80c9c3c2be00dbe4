/*
 * Answers from the device facts and the native plugins of the current context, looked up at each
 * call. Nothing is kept here, so a context holding both must exist before the first question.
 */
#include "foundation/app/device_info_provider.h"

#include "base/attempt.h"
#include "engine/device/device.h"
#include "engine/device/native_plugins.h"

namespace foundation {

namespace {

const engine::DeviceFacts& Hardware() { return base::Context::Current().Get<engine::Device>().Facts(); }

template <class Plugin>
Plugin& Native() {
  return base::Context::Current().Get<engine::Plugins>().Get<Plugin>();
}

}  // namespace

float DeviceInfoProvider::Dpi() const { return Hardware().dpi; }
std::int32_t DeviceInfoProvider::ScreenWidth() const { return std::int32_t(Hardware().pixelSize.x); }
std::int32_t DeviceInfoProvider::ScreenHeight() const { return std::int32_t(Hardware().pixelSize.y); }

float DeviceInfoProvider::ScaleFactor() const {
  constexpr float unscaledDpi = 160;
  // A screen of 320 dpi gives 320 / 160 = 2, one of 160 dpi gives 1.
  return Dpi() / unscaledDpi;
}

std::string DeviceInfoProvider::LanguageCode() const {
  // Stands as the answer unless the plugin delivers one: the lambda assigns only after
  // GetDefaultLocale() has returned, so an exception there leaves it untouched.
  std::string code = "en-US";
  base::Attempt("asking for the device's language",
                [&code] { code = Native<engine::ILanguageCodePlugin>().GetDefaultLocale(); });
  return code;
}

foundation::MemoryInfo DeviceInfoProvider::MemoryInfo() const {
  const auto info = Native<engine::IMemoryPlugin>().GetMemoryInfo();
  return {info.totalMem, info.availMem, info.lowMemory};
}

std::int64_t StartupTimeProvider::GetTimeSinceManualStartupMs() const {
  return Native<engine::IStartupTimePlugin>().GetElapsedTimeSinceInitMs();
}
std::int64_t StartupTimeProvider::GetTimeSinceProcessLaunchMs() const {
  return Native<engine::IStartupTimePlugin>().GetElapsedTimeSinceProcessStartMs();
}

}  // namespace foundation
