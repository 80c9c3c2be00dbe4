/*
 * Describes what can be asked about the device and about the time since the start. The values come
 * from the implementations; just the conversion of bytes into megabytes happens here.
 */
#pragma once
#include <cstdint>
#include <string>

namespace foundation {

// A record made without values has 0 bytes and still says that memory isn't low: the flag is not
// derived from the numbers.
struct MemoryInfo {
  std::int64_t totalMemory = 0;  // in bytes
  std::int64_t availableMemory = 0;
  bool isLowMemory = false;

  // Rounds down: 1'572'864 bytes give 1, anything below 1'048'576 gives 0.
  std::int64_t TotalMemoryMb() const { return totalMemory / BytesPerMb; }
  std::int64_t AvailableMemoryMb() const { return availableMemory / BytesPerMb; }

 private:
  static constexpr std::int64_t BytesPerMb = 1'048'576;
};

class IDeviceInfoProvider {
 public:
  virtual ~IDeviceInfoProvider() = default;

  virtual float Dpi() const = 0;
  virtual std::int32_t ScreenWidth() const = 0;  // in pixels
  virtual std::int32_t ScreenHeight() const = 0;
  virtual float StatusBarHeightInPixels() const = 0;
  virtual float ScaleFactor() const = 0;
  virtual float NativeScaleFactor() const = 0;
  // Of the device, whatever the app speaks.
  virtual std::string LanguageCode() const = 0;
  // Read anew each time.
  virtual foundation::MemoryInfo MemoryInfo() const = 0;
};

class IStartupTimeProvider {
 public:
  virtual ~IStartupTimeProvider() = default;
  virtual std::int64_t GetTimeSinceManualStartupMs() const = 0;
  virtual std::int64_t GetTimeSinceProcessLaunchMs() const = 0;
};

}  // namespace foundation
