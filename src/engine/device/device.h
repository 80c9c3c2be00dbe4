#pragma once
#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/event.h"
#include "engine/math.h"

namespace engine {

enum class Reachability { None, CarrierNetwork, LocalNetwork };
BOOST_DESCRIBE_ENUM(Reachability, None, CarrierNetwork, LocalNetwork)

enum class BatteryStatus { Unknown, Charging, Discharging, NotCharging, Full };
BOOST_DESCRIBE_ENUM(BatteryStatus, Unknown, Charging, Discharging, NotCharging, Full)

enum class ScreenOrientation { Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, AutoRotation };
BOOST_DESCRIBE_ENUM(ScreenOrientation, Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight,
                    AutoRotation)

// What there is to know about the device and the app on it. The defaults are those of a usual phone.
struct DeviceFacts {
  // ---- The screen
  float dpi = 420;
  Vector2 pixelSize{1080, 2340};
  Rect safeArea{0, 0, 1080, 2340};  // in pixels from the lower left corner; all zeros: unknown
  ScreenOrientation orientation = ScreenOrientation::Portrait;
  bool autorotatesToPortrait = true;
  bool autorotatesToPortraitUpsideDown = false;
  bool autorotatesToLandscapeLeft = false;
  bool autorotatesToLandscapeRight = false;
  std::uint32_t refreshRateNumerator = 60;
  std::uint32_t refreshRateDenominator = 1;

  // ---- The device
  std::string model = "Velmor Phone";
  std::string manufacturer = "Velmor";
  std::string uniqueId = "00000000-0000-4000-8000-000000000001";
  std::string operatingSystem = "Android OS 13";
  std::string systemLanguage = "en-US";
  int memoryMegabytes = 6144;
  int processorCount = 8;

  // ---- The app
  std::string appVersion = "1.0.0";
  std::string buildNumber = "1";
  std::string packageId = "com.velmor.game";
  std::string installerName = "";

  // ---- What changes by itself
  std::string timeZone = "Etc/UTC";
  float batteryLevel = 1;  // -1: unknown
  BatteryStatus batteryStatus = BatteryStatus::Full;
  std::int64_t usedMemoryBytes = 200'000'000;  // by the app
  Reachability reachability = Reachability::LocalNetwork;
};
BOOST_DESCRIBE_STRUCT(DeviceFacts, (),
                      (dpi, pixelSize, safeArea, orientation, autorotatesToPortrait, autorotatesToPortraitUpsideDown,
                       autorotatesToLandscapeLeft, autorotatesToLandscapeRight, refreshRateNumerator,
                       refreshRateDenominator, model, manufacturer, uniqueId, operatingSystem, systemLanguage, timeZone,
                       memoryMegabytes, processorCount, appVersion, packageId, installerName, batteryLevel,
                       batteryStatus, usedMemoryBytes, reachability, buildNumber))

// The device as the program sees it. This one is simulated: all of it can be set.
class Device {
 public:
  Device() = default;
  virtual ~Device() = default;
  Device(const Device&) = delete;
  Device& operator=(const Device&) = delete;

  // What changes by itself is a second or two old.
  virtual DeviceFacts& Facts() { return facts_; }

  virtual std::string Clipboard() const { return clipboard_; }
  virtual void SetClipboard(std::string text) { clipboard_ = std::move(text); }

  // Shows a page in the user's browser. False, and nothing happens, for anything but http and https.
  bool OpenUrl(std::string_view url);
  // What would have been shown, if there is no browser.
  const std::vector<std::string>& OpenedUrls() const { return openedUrls_; }

  // The link that started the program; empty without one.
  std::string launchUrl;
  // A link that was opened while the program runs.
  base::Event<const std::string&> deepLinkActivated;

  // For services that measure how the app is used: they may not recognise the player until somebody has allowed it.
  bool limitsUserTracking = true;

 protected:
  virtual void Show(const std::string& url) { openedUrls_.push_back(url); }

  DeviceFacts facts_;

 private:
  std::string clipboard_;
  std::vector<std::string> openedUrls_;
};

}  // namespace engine
